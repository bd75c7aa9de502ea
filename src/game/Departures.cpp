// The way from one scene to another, or out of the game, whoever asks for it.

#include "core/GameScene.h"
#include "core/Room.h"
#include "engine/scene/Scene.h"
#include "engine/system/Application.h"
#include "game/GameControllerBase.h"
#include "game/TransitionUI.h"
#include "presentation/audio/AmbientController.h"
#include "presentation/audio/AudioController.h"
#include "save/SaveFileIO.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

namespace {

void Depart(const UIManager::Departure& way) {
    // The next simulation begins with what is on the disk: while that isn't up to date, the player stays.
    if (way.savesFirst && !SaveSystem::SaveBeforeLeaving()) {
        UIBasePanel::CloseAllPanels();   // the notice comes once none is open
        return SaveFileIO::TellThatSavingFails();
    }
    // Where the tree stands is kept for the way back, and so not when a simulation is loaded anew.
    bool leavesSimulation = way.savesFirst && way.scene != world().Active().Name();
    if (auto* controller = GameController::instance(); controller && leavesSimulation) controller->RememberTreeCamera();
    TransitionUI::Options options{
        .subTextStr = way.text, .waitForComplete = way.waitForComplete, .heading = way.heading};
    if (!TransitionUI::Load(way.scene, options)) return;
    if (way.blocksInput) ui().DisableUIInput();
    // The Beyond's ambience fades while the screen changes, not only once the next scene is there.
    if (GameScene::IsBeyond()) AudioController::getSingleton().ambientController->FadeOutMaster();
}

void AskToLeave() {
    static Ref<UIDecisionPanel> open;
    if (open && !open->IsClosing()) return;
    open = ui().ShowDecisionPanel(
        {.headerText = "w_exit_game",
         .bodyText = "w_exit_msg",
         .spriteURL = "sprites/altsheet/goodbye",
         .buttonParams =
             {{.color = Look::BAD, .text = "w_exit", .onButtonDown = [] { application().Leave(); }, .placeInRow = true},
              DismissButton()},
         .showCloseButton = true,
         .dismissOnBackgroundTouch = true});
}

const RegisterRoom departures("departures", {.open = [](const Mortal& run) {
                                  UIManager::OnDeparture.Connect(&run, Depart);
                                  GameController::OnExitWanted.Connect(&run, AskToLeave);
                              }});

}   // namespace

}   // namespace game
