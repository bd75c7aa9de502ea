#include "social/rules/profile/ProfileBadges.h"

#include "engine/base/Log.h"

namespace game::ProfileBadges {

const std::vector<Row>& Table() {
    static const std::vector<Row> table = [] {
        std::vector<Row> rows;
        for (std::string event :
             {"webb", "fungi",  "philo", "money",   "extinct", "pollen", "ocean",  "tea",   "music", "human",   "art",
              "cat",  "plague", "rock",  "cryptid", "math",    "ai",     "cheese", "atmos", "fetus", "computer"}) {
            Row& row = rows.emplace_back(Row{"bdg_" + event, {}});
            for (const char* tier : {"", "_2", "_3"}) {
                row.items.push_back(fmt::format("ach_badge_{}{}{}", event == "webb" ? "telvorn" : event, tier,
                                                event == "cat" ? "_fix" : ""));
            }
            if (event == "cryptid") row.items.resize(1);
        }
        return rows;
    }();
    return table;
}

int Count(int value) {
    if (value < 0) engine::LogError("num<0: {}", value);
    if (value >= 1'000'000) engine::LogError("input too big: {}", value);
    int count = 0;
    for (int place : {10'000, 100, 1}) count += std::max(value / place % 100 - 1, 0);
    return count;
}

}   // namespace game::ProfileBadges
