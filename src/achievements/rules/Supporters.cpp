/*
 * Marks the supporters' achievements for which enough ads were watched or enough was spent, and
 * raises OnLevelReached at most once per call.
 */
#include "achievements/rules/Supporters.h"

#include "items/Achievement.h"
#include "items/ItemLiterals.h"

namespace game {

void Supporters::CheckSupporterAchievementStatus(bool instant) {
    struct Level {
        const ItemInCode& achievement;
        double ads, spend;
    };
    const Level LEVELS[] = {
        {"ach_supporter_1"_item, 50, 99}, {"ach_supporter_2"_item, 300, 1900}, {"ach_supporter_3"_item, 1000, 3900}};
    // Nothing is sold here, so no content defines this statistic.
    const ItemInfo* spent = ItemInfo::FindItemOrNull("stat_player_spend");
    int level = 0, reached = 0;
    for (const auto& [achievement, ads, spend] : LEVELS) {
        ++level;
        bool isDue = "stat_supporter_ads"_item->owned() >= ads || (spent && spent->owned() >= spend);
        // With 300 ads and level 1 already owned, level 2 is marked, level 3 isn't due, and
        // listeners hear of level 2 alone.
        if (isDue && achievement->owned() == 0 && Achievement::Mark(achievement.GetId())) reached = level;
    }
    if (reached > 0) OnLevelReached.Raise(reached, instant);
}

}   // namespace game
