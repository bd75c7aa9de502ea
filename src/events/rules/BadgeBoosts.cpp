#include "events/rules/BadgeBoosts.h"

#include "engine/base/Log.h"
#include "events/rules/EventSchedule.h"
#include "items/ItemLiterals.h"

namespace game {

namespace {

constexpr int CUTOFF = 200;   // percent; above this sum, each badge brings less than the one before

// The first win takes a badge to level 2, and each further win adds one.
int TimesWon(int level) { return level > 1 ? level - 1 : level; }

float Diminished(int boost) {
    constexpr float LOG_MULTIPLIER = 180;
    return boost <= CUTOFF ? float(boost)
                           : CUTOFF + LOG_MULTIPLIER * float(std::log((boost - CUTOFF) / 100.0 + 1) / std::log(8));
}

// Whoever shows the boost asks again and again.
void WarnOnce(const char* fault) {
    static engine::Lasting<std::set<std::string_view>> known;
    if (known->insert(fault).second) engine::LogWarning("{}", fault);
}

int Share(int part, int whole, int of) {
    return whole == 0 ? 0 : int(std::nearbyint(float(part) / float(whole) * float(of)));
}

}   // namespace

BadgeBoostInfo BadgeBoostCalculator::CalculateBoosts(int bronzeLevel, int silverLevel, int goldLevel) {
    BadgeBoostInfo info;
    info.bronzeCount = TimesWon(bronzeLevel);
    info.silverCount = TimesWon(silverLevel);
    info.goldCount = TimesWon(goldLevel);
    info.bronzeBoost = Badge_Info::BOOSTS[0] * info.bronzeCount;
    info.silverBoost = Badge_Info::BOOSTS[1] * info.silverCount;
    info.goldBoost = Badge_Info::BOOSTS[2] * info.goldCount;
    info.undiminishedBoost = info.bronzeBoost + info.silverBoost + info.goldBoost;
    info.totalBoost = int(std::nearbyint(Diminished(info.undiminishedBoost)));
    info.bronzeBoost = Share(info.bronzeBoost, info.undiminishedBoost, info.totalBoost);
    info.silverBoost = Share(info.silverBoost, info.undiminishedBoost, info.totalBoost);
    info.goldBoost = info.totalBoost - info.bronzeBoost - info.silverBoost;
    return info;
}

BadgeBoostInfo BadgeBoostCalculator::GetBadgeBoostForEvent(bool inProgress) {
    const LTEData* event = LteServer::loadedData();
    std::array<int, 4> levels{};   // the levels by tier; the last tier is NONE, and doesn't count
    if (!inProgress && !event)
        WarnOnce("Failed to get rank rule from LteServer, could not calculate badge boost, falling back to item defs");
    if (inProgress || !event) {
        levels = {"stat_event_rerun_badge_1"_item->OwnedInt(), "stat_event_rerun_badge_2"_item->OwnedInt(),
                  "stat_event_rerun_badge_3"_item->OwnedInt()};
    } else {
        if (event->badges.empty()) WarnOnce("Failed to get active badges for event bonus calculation");
        for (const LTEData::Badge& badge : event->badges) {
            int level = ItemInfo::FindItem(badge.itemId).OwnedInt();
            if (level > 0) levels[size_t(badge.tier)] = level;
        }
    }
    // A mini event gives no others than bronze.
    if (event && event->badges.size() == 1) levels[1] = levels[2] = 0;
    return CalculateBoosts(levels[0], levels[1], levels[2]);
}

}   // namespace game
