// The way from one scene to another, whoever asks for it.

#include "core/Room.h"
#include "game/GameControllerBase.h"
#include "game/TransitionUI.h"
#include "save/SaveFileIO.h"
#include "ui/UIManager.h"

namespace game {

namespace {

void Depart(const UIManager::Departure& way) {
    // The next simulation begins with what is on the disk: while that isn't up to date, the player stays.
    if (way.savesFirst && !SaveSystem::SaveBeforeLeaving()) return SaveFileIO::TellThatSavingFails();
    if (auto* controller = GameController::instance(); controller && way.savesFirst) controller->RememberTreeCamera();
    TransitionUI::Options options{
        .subTextStr = way.text, .waitForComplete = way.waitForComplete, .heading = way.heading};
    if (TransitionUI::Load(way.scene, options) && way.blocksInput) ui().DisableUIInput();
}

const RegisterRoom departures("departures", {.open = [](const engine::Mortal& run) {
                                  UIManager::OnDeparture.Connect(&run, Depart);
                              }});

}   // namespace

}   // namespace game
