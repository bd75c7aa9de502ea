/*
 * Works out how long automated play has to wait for its time chambers. The owned chambers that
 * count are searched for the largest tick limit, and the current chamber ticks are compared with
 * it.
 */
#include "tuning/rules/OwnedChambers.h"

#include "economy/TimeChambers.h"
#include "economy/TimeTokens.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"

namespace game {

namespace {

// The two bit chambers depend on owning the first limit increase of their kind; chambers of other
// types count as soon as they are owned.
bool Counts(const ItemInfo& chamber) {
    if (chamber.type.starts_with("a_entrobit_")) return "a_metabit_timechamber_max_increase_0"_item->OwnsAnyAmountOf();
    if (chamber.type.starts_with("a_ideabit_")) return "a_knowledge_timechamber_max_increase_0"_item->OwnsAnyAmountOf();
    return true;
}

void WarnOnce(const ItemInfo& chamber) {
    static engine::Lasting<std::set<std::string>> reported;
    // Insertion succeeds only the first time, so each type is reported once however often the
    // chambers are searched.
    if (reported->insert(chamber.type).second)
        engine::LogWarning("[Tuning Full Auto] Ignoring time chamber with no max-tick definition: {}", chamber.type);
}

}   // namespace

std::optional<double> LongestOwnedTimeChamberTicks() {
    static const ItemInfoMatcher chambers([](const ItemInfo& item) {
        constexpr std::array PREFIXES = {"a_entropy_boost_by_time_", "a_idea_boost_by_time_",
                                         "a_entrobit_boost_by_time_", "a_ideabit_boost_by_time_"};
        return std::ranges::any_of(PREFIXES, [&](const char* prefix) { return item.type.starts_with(prefix); });
    });
    std::optional<double> longest;
    for (const ItemInfo* item : chambers) {
        if (!item->OwnsAnyAmountOf() || !Counts(*item)) continue;
        double ticks = TimeChamber::MaxTicks(item->type);
        // Limits of 300 and 900 give 900. A limit of NEVER or above is left out, because waiting
        // for it would have no end.
        if (ticks < TimeChamber::NEVER) longest = std::max(longest.value_or(0), ticks);
        else WarnOnce(*item);
    }
    return longest;
}

bool AreLongestOwnedTimeChambersMaxed() {
    std::optional<double> ticks = LongestOwnedTimeChamberTicks();
    // An empty result gives false, so without a counting chamber nothing is reported as full.
    return ticks && ChronosUpgradeSystem::ChamberTicks() >= *ticks;
}

}   // namespace game
