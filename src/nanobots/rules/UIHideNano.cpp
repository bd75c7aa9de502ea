/*
 * Decides whether the HUD may show the nanobots, from ownership of the first one, the current
 * simulation and a tutorial that may still be due.
 */
#include "nanobots/rules/UIHideNano.h"

#include "core/GameScene.h"
#include "items/ItemLiterals.h"
#include "missions/rules/MissionController.h"
#include "nanobots/rules/AutomationManager.h"

namespace game {

bool UIHideNano::ShouldShow() {
    const ItemInfo* first = AutomationManager::GetNanobotItem(0);
    return first && first->OwnsAnyAmountOf() && AutomationManager::UsesSharedBoostTimerForCurrentSimulation() &&
           !IsHeldBackByTutorial();
}

// The dinosaurs teach through the whole of their very first rank.
bool UIHideNano::IsHeldBackByTutorial() {
    if (GameScene::IsBeyond()) return isBeyondTutorialDue;
    const MissionController* ranks = MissionController::GetMissionController();
    // Rank 1 holds them back only while no prestige is owned; without a controller nothing is held
    // back.
    return GameScene::IsDinosaurSim() && ranks && int(ranks->rankLevel) == 1 &&
           !"stat_dino_prestige"_item->OwnsAnyAmountOf();
}

}   // namespace game
