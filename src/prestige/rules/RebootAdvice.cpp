/*
 * Sums up for the interface how a reboot stands: which look its button has, how many upgrades are
 * within reach, whether a notice is due and whether a new world may start. It keeps no figures
 * itself but asks the canisters, the calculator and the items at each call.
 */
#include "prestige/rules/RebootAdvice.h"

#include "economy/RealityEngineAdvice.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "items/ItemTiles.h"
#include "prestige/rules/AscensionCanisters.h"

namespace game {

RebootAdvice::Look RebootAdvice::CurrentLook() {
    if (!AscensionCanisters::HaveEnoughToReboot()) return Look::Locked;
    if (AscensionCanisters::AlertPlayerToReboot()) return Look::Recommended;
    return IsBeginner() ? Look::Early : Look::Unrecommended;
}

// True for counts from 0 to 3.
bool RebootAdvice::IsBeginner() { return Calculator::GetMainSimPrestigeCount() < 4; }

int RebootAdvice::GetAvailableUpgrades() {
    static const ItemInfoMatcher upgrades([](const ItemInfo& item) {
        constexpr const char* GIVEN[] = {"rebirth_entropy"_id, "rebirth_idea"_id, "sim_score_ideas"_id,
                                         "sim_score_entropy"_id};
        return item.category == CategoryType::ASCENSION && HasTile(item) && std::ranges::count(GIVEN, item.type) == 0;
    });
    int count = 0;
    for (const ItemInfo* item : upgrades) {
        // A stack size below 1 is taken as 1, so such an item is done after a single purchase.
        if (item->owned() >= std::max(item->StackSize(), 1.0) || item->locked()) continue;
        // The price after a reboot matters only while a world is running. Once isAscending is set,
        // the present balance decides alone.
        bool isInReach = Calculator::CanPlayerAffordItem(*item) ||
                         (!Calculator::isAscending && Calculator::CanPlayerAffordPriceAfterReboot(item->cost()));
        count += isInReach;
    }
    return count;
}

bool RebootAdvice::IsNoticeDue() {
    return !dismissedForSession && !isTaught && "re_second_reboot_nudge"_item->OwnsAnyAmountOf() &&
           AscensionCanisters::HaveEnoughToReboot() && AscensionCanisters::AlertPlayerToReboot();
}

bool RebootAdvice::MayStartUniverse() {
    return Calculator::isAscending &&
           ("a_life_tap"_item->OwnsAnyAmountOf() || !RealityEngineAdvisor().GetPotentialPurchase({}));
}

}   // namespace game
