/*
 * Finds the level that the present run is worth, buys the unlocks up to it with their
 * requirements, and then splits the chips for the same level.
 */
#include "prestige/rules/LevelUnlocks.h"

#include "core/Constants.h"
#include "economy/Calculator.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemMatchers.h"
#include "level/rules/PlayerLevel.h"
#include "prestige/rules/ResearchChips.h"

namespace game {

// Works down through the requirements of an item. One that is already owned ends its branch, and
// what it requires in turn is not looked at.
static void BuyOrForce(ItemInfo& info) {
    if (info.OwnsAnyAmountOf() || info.IsErrorItem()) return;
    if (Calculator::BuyItem({.item = &info, .sound = false, .inBackground = true})) info.SetOwned(1);
    for (const RequiredInfoParam& req : info.reqInfos()) BuyOrForce(*req.reqInfo);
}

void UnlockUpToEstimatedLevel() {
    static const ItemInfoMatcher unlocks([](const ItemInfo& item) {
        bool isOfTree = item.IsSoldInTree() && item.category != CategoryType::TROPHY;
        return (isOfTree || item.category == CategoryType::GLITCH) && item.HasSimLevelReq();
    });
    // All at once, these would be a long row of reveals.
    bool skipsCutscenes = std::exchange(*Constants::SkipCutscenes, true);
    upgradeStats().MarkStale();
    ItemInfo::InvalidateCaches();
    int projected = PlayerLevel::CalculateEstimatedLevelIn(1);
    for (ItemInfo* item : unlocks) {
        // An item that asks for exactly the projected level is included: at 12, level 12 is bought
        // and 13 is not.
        if (item->GetRequiredSimScore() > projected || item->locked()) continue;
        if (!item->MetDinoRankRequirement() || !item->MetBeyondRankRequirement()) continue;
        BuyOrForce(*item);
        item->PassSimLevelGate();
    }
    // Puts back the earlier value, not simply false, so a player who skips cutscenes anyway keeps
    // that setting.
    Constants::SkipCutscenes = skipsCutscenes;
    ResearchChips::AllocatePlayerLevelPoints(projected);
}

}   // namespace game
