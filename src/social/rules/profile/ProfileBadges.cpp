#include "social/rules/profile/ProfileBadges.h"

#include "engine/base/Log.h"
#include "items/Badge_Info.h"

namespace game::ProfileBadges {

const std::vector<Row>& Table() {
    static const std::vector<Row> table = [] {
        std::vector<Row> rows;
        for (const Badge_Info::Badge& badge : Badge_Info::LoadedDatabase().badgeInfos) {
            if (rows.empty() || rows.back().statistic != badge.statistic) rows.push_back({badge.statistic, {}});
            rows.back().items.push_back(badge.itemId);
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
