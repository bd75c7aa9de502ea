/*
 * Carries out what the doors between simulations do and fills in the signs beside them. The exit
 * door chooses between the list and its base class's way out. A tap on the weak spot passes to the
 * rock it refers to, then shows the next item's card, a burst and two sounds.
 */
#include "gallery/widgets/SpareDoors.h"

#include "chamber/view/ChamberEntry.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "dinosaurs/rules/Dinosaurs.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "save/TimerManager.h"
#include "simulations/hub/Doors.h"
#include "simulations/hub/Hub.h"
#include "simulations/hub/TappedRock.h"
#include "simulations/rules/Worlds.h"
#include "text/LocalizedUiText.h"
#include "tree/nodes/NodeLabels.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void UIExitSceneBtn::Open() {
    if (bShowPopup) UI_Bubble_Select::Show();
    else UIExitLteButton::OnPressedJoin();
}

void DinoClickerFinalClicks::OnPointerClick(PointerEvent& event) {
    if (!event.IsPrimary() || !mass) return;
    mass->TryToCrack();
    GameViewTechTree::SetCurrentInfo("item_the_rock_after"_item.OrNull());
    // The burst's place is relative to the rock's parent: a tap at (5, 2) with the parent at (3,
    // 1) gives (2, 1).
    BurstAt(mass->object(), Look::LIFE, 8, 0.8f, event.worldPosition - mass->object().Parent()->WorldPosition());
    AudioController::getSingleton().PlaySfx("rockHit1"_sound);
    AudioController::getSingleton().PlaySfx("AchievementThud"_sound, 0.3f);
}

// Runs again at every fixed step, so rank, prestige and dot follow changes without a notice.
void UIDinoShowRank::Setup() {
    holder->SetActive(!GameScene::IsDinosaurSim());
    txtRank->SetText(fmt::to_string(RankIn(SimulationOrigin::Dinosaurs)));
    txtPrestige->SetText(fmt::to_string(ItemInfo::GetPrestigeRank()));
    goPrestige->SetActive(ItemInfo::GetPrestigeRank() > 0);
    imgHouse->SetColor(Dinosaurs::GetRankColor());
    // The dot shows once no time remains.
    if (dot) dot->object().SetActive(TimerManager::GetRemainingTime("FreeLootbox") <= Duration());
}

void BtnViewSimulation::ButtonPress() { ChamberEntry::ShowTerminusChamberWithoutState(); }

}   // namespace game
