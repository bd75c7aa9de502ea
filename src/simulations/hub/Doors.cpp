/*
 * Turns taps on the door buttons into changes of scene, with or without a question in between. A
 * click passes DoorButton::OnClick, which drops it during a transition, and reaches the subclass's
 * Open. That either shows a decision panel whose answer calls a static function such as
 * OnPressedJoin, or calls the function at once. The static functions can also be called from
 * elsewhere, and then the check for a transition is not made here.
 */
#include "simulations/hub/Doors.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/ShootingStarController.h"
#include "engine/canvas/Layout.h"
#include "game/TransitionUI.h"
#include "items/ItemLiterals.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CameraHandler.h"
#include "tree/nodes/NodeBase.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanelParams.h"

using namespace engine;

namespace game {

namespace {

void AskToGo(const char* world, const char* picture, const char* question, const char* answer, void (*go)()) {
    ui().ShowDecisionPanel({.headerText = LocalizedCase::ToUpperLocalized(LocalizedUiText::Get(world)),
                            .bodyText = question,
                            .spriteURL = picture,
                            .spriteHeight = 140,
                            .buttonParams = {AnswerButton(Look::MAIN, answer, go)},
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

void AskForFirstVisit(const char* text, const char* intro) {
    // The lambda runs when the player answers, long after this function has returned, so it copies
    // the pointer; the text behind it must live on, as a literal does. The intro loads only if
    // saving succeeds. Otherwise the player is told and stays in this scene.
    auto toCutscene = [intro] {
        SaveSystem::SaveBeforeLeaving() ? UIManager::LoadSceneGeneric(intro) : SaveFileIO::TellThatSavingFails();
    };
    ui().ShowDecisionPanel(
        {.headerText = fmt::format("<color=#3bc6e3>{}</color>", LocalizedUiText::Get("d_lte_bubble")),
         .bodyText = text,
         .spriteURL = "sprites/ach/dino/ach_newbranch_square",
         .spriteHeight = 180,
         .buttonParams = {AnswerButton(Look::DISMISS, "w_ok", toCutscene)}});
}

void Say(const char* text, const Color& color, void (*then)()) {
    ui().ShowDecisionPanel(
        {.bodyText = text, .buttonParams = {AnswerButton(color, "w_ok", then)}, .showRuzizudedPopup = true});
}

}   // namespace

void DoorButton::OnClick() {
    if (!TransitionUI::IsUnderWay()) Open();
}

void DoorButton::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary()) OnClick();
}

// -- To the dinosaurs

void UIEnterLteButton::OnCreate() {
    HudBase::OnStateChanged.Connect(this, [this](HudState) { Refresh(); });
    GameController::OnViewChange.Connect(this, [this](GameViewID) { Refresh(); });
}

// In a column the button stays where the column has it.
void UIEnterLteButton::Refresh() {
    constexpr float AWAY = 160;
    auto* rect = Get<CanvasRect>();
    // The signals connected in OnCreate can arrive while there is no HUD, so that is checked
    // before its state is read.
    if (!rect || !ui().hud || object().GetInParents<VerticalLayout>()) return;
    // Only the Unloaded state sends the button 160 units up; every other state brings it back to
    // 0.
    sliding = MoveAnchoredYTo(*rect, ui().hud->GetState() == HudState::Unloaded ? AWAY : 0, 0.15_s).InRealTime();
}

void UIEnterLteButton::Open() {
    GameViewTechTree::SetCurrentInfo("item_the_rock_after"_item.OrNull());
    AskToEnterLte(bShowPopup);
}

void UIEnterLteButton::AskToEnterLte(bool showPopup) {
    // Dismissing the question calls nothing, so the player simply stays.
    if (showPopup) AskToGo("w_mesozoic", "sprites/ach/dino_finish", "w_enter_dino", "w_yes", OnPressedJoin);
    else OnPressedJoin();
}

void UIEnterLteButton::OnPressedJoin() {
    // The boost ends before the scene changes, also when no question was asked.
    ShootingStarController::TurnOffShootingStarBoost();
    UIManager::EnterLteScene();
}

void UIEnterLteButton::AskToEnterLteFirstTime() { AskForFirstVisit("d_lte_button_1", "Cut_Dino_Intro"); }

void UIEnterLteButton::AskToEnterBeyondFirstTime() { AskForFirstVisit("beyond_enter_popup", "Cut_Beyond_intro"); }

void UIEnterLteButton::SecondPartOfMsg() {
    // The first answer opens the second panel, and only the second answer joins. Say takes plain
    // function pointers, so these lambdas must not capture anything.
    Say("d_lte_button_2", Look::DISMISS, [] { Say("d_lte_button_3", Look::MAIN, OnPressedJoin); });
}

// -- To the other simulations

void UIEnterBeyond::EnterBeyond() {
    ShootingStarController::TurnOffShootingStarBoost();
    UIManager::EnterBeyond();
}

void UIExitLteButton::Open() {
    if (bShowPopup) AskToGo("w_primary_sim", "sprites/ui/solar-system", "d_return", "w_ok", OnPressedJoin);
    else OnPressedJoin();
}

void UIExitLteButton::OnPressedJoin() { UIManager::ExitCurrentSceneAndLoadMain(); }

void UIExitLteButton::OnJoinBeyond() { UIManager::EnterBeyond(); }

void UIExitLteButton::SaveCamPos() {
    // In another view or simulation the camera's position would overwrite the place kept for the
    // dinosaurs' tree. Only x and y are kept.
    if (!GameScene::IsDinosaurSim() || GameController::currentViewID != GameViewID::TREE) return;
    Vector3 place = GameController::camHandler->GetRootPosition();
    PlayerPrefsUtil::SetFloat("DinoTreeX", place.x);
    PlayerPrefsUtil::SetFloat("DinoTreeY", place.y);
}

}   // namespace game
