/*
 * Decides what a tap on a locked tile leads to: a purchase attempt, a popup, a mission group or a
 * move of the map. AnswerLockedTap goes through the kinds of locks in order and returns whether it
 * has dealt with the tap. ShowRequirement builds a panel about the missing needs, and its button
 * hands the next step to ShowOnTree.
 */
#include "tree/nodes/RequirementPopup.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemNeeds.h"
#include "items/ItemSearches.h"
#include "items/ItemUnlocks.h"
#include "missions/glitches/GlitchPopups.h"
#include "missions/ranks/MissionGroupUI.h"
#include "missions/rules/MissionController.h"
#include "stores/artifacts/ArtifactConfirmation.h"
#include "text/LocalizedUiText.h"
#include "tree/nodes/NodeBase.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

void ShowOnTree(ItemInfo& item) {
    if (item.lifeTile) item.lifeTile->Refresh();   // it may have rested
    bool isSeen = item.lifeTile && item.lifeTile->IsKnown();
    // If there is no next step either, the map goes to the item itself.
    ItemInfo* next = isSeen ? nullptr : FindNextOnTheWay(item);
    ItemInfo& shown = next ? *next : item;
    GameController::CenterMapOnItem(&shown, true);
    if (shown.lifeTile) shown.lifeTile->TriggerSonarParticleEffect();
}

void ShowRequirement(ItemInfo& item) {
    // Such an item ends here only if the store could be centered on it. Otherwise it is explained
    // like the rest.
    if (ItemDefs::LogitItemIDs().contains(item.type) && CenterOnStoreItem(item)) return;
    // Missing needs from the store come before those in the tree, and have a popup of their own.
    if (!HasAllStoreReqs(GetStoreReqs(item))) return UnlockPreviewGlitch::Show(item);
    // Some life has no name until the player has understood a glitch.
    bool isUnknown = ItemDefs::RealityEngineItemIDs().contains(item.type);
    UIDecisionPanelParams panel{.headerText = isUnknown ? "w_glitch" : item.DisplayName(),
                                .bodyText = isUnknown ? "needs_research" : GetMissingNeeds(item),
                                .sprite = isUnknown ? FindSprite("ui/icons/locked") : item.icon(),
                                .spriteHeight = 110,
                                .pause = false,
                                .showCloseButton = true,
                                .dismissOnBackgroundTouch = true};
    // The button holds its own reference to the next step, because it is pressed after this
    // function has returned. Without a next step, the panel has no button.
    if (Ref<ItemInfo> next = FindNextOnTheWay(item)) {
        panel.buttonParams.push_back({.color = Look::MAIN,
                                      .text = "needs_show",
                                      .onButtonDown = [next] { ShowOnTree(*next); },
                                      .closePanelOnButtonDown = true});
    }
    ui().ShowDecisionPanel(panel);
}

bool AnswerLockedTap(ItemInfo& item, bool wasSelected) {
    // With the rank, the player can buy the tile like any other. Without the rank, the attempt to buy says what is
    // missing.
    bool hasRank = !item.IsDinoRankLocked() && !item.IsBeyondRankLocked();
    // Items that are owned, locked or not sold in the tree go on to the tests below. If both ranks
    // are missing, the one for the dinosaurs is tried first.
    if (!hasRank && item.IsSoldInTree() && !item.OwnsAnyAmountOf() && !item.locked()) {
        item.IsDinoRankLocked() ? TryDinoRankUnlock(item) : TryBeyondRankUnlock(item);
        return true;
    }
    // Only a tap on a tile that was already selected opens this popup. The first tap goes on to
    // the test for missions.
    if (wasSelected && PreventFutureGateUnlock(item) && !item.locked()) {
        UnlockGlitchDetail::ShowFutureGateDetailPopup(item);
        return true;
    }
    if (!NeedsMissionUnlock(item)) return false;
    AnswerMissionLock(item);
    return true;
}

void AnswerMissionLock(ItemInfo& item) {
    // An item without a group gets a line in the log and no popup, yet AnswerLockedTap still
    // counts the tap as answered.
    if (MissionGroup* group = MissionController::GetUnlockMissionGroupForItem(item)) MissionGroupUI::Press(*group);
    else LogWarning("No mission group for {}", item.type);
}

void ExplainLevel(const ItemInfo& item) {
    // The owned amount of this item serves as the flag. It is set before the panel opens, so a
    // further call returns early even while the panel is up.
    ItemInfo& seen = *"stat_sim_score_lock_seen"_item;
    if (seen.OwnsAnyAmountOf()) return;
    seen.SetOwned(1);
    ui().ShowDecisionPanel({.headerText = "d_locked",
                            .bodyText = LocalizedUiText::Format("sim_popup_6_desc", item.GetRequiredSimScore()),
                            .sprite = FindSprite("ui/icons/locked"),
                            .spriteHeight = 110,
                            .buttonParams = {{.color = Look::DISMISS, .text = "w_gotit"}},
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

}   // namespace game
