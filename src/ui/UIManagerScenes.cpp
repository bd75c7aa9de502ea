// The ways from one scene to another.

#include "game/GameControllerBase.h"
#include "game/TransitionUI.h"
#include "ui/UIManager.h"

namespace game {

static void Leave() {
    if (auto* controller = GameControllerBase::Instance()) controller->RememberTreeCamera();
}

void UIManager::EnterLteScene() {
    Leave();
    TransitionUI::Load("lte_template");
}

void UIManager::EnterBeyond() {
    Leave();
    TransitionUI::Load("lte_beyond");
}

void UIManager::EnterExplore() {
    Leave();
    TransitionUI::Load("EventGame");
}

void UIManager::ExitCurrentSceneAndLoadMain() {
    ui().DisableUIInput();
    Leave();
    TransitionUI::Load("main", {.waitForComplete = true});
}

void UIManager::EnterLoungeScene() { TransitionUI::Load("lte_architects_lounge_vip"); }

void UIManager::RebootWorld() { TransitionUI::Load("Ascension"); }

void UIManager::StartupWorld(const std::string& subTextStr) {
    TransitionUI::Load("reality", {.subTextStr = subTextStr, .waitForComplete = true});
}

void UIManager::ShowLegacyProtocolTransition(const std::string& headerString, const std::string& subTextStr) {
    TransitionUI::Load("legacy_protocol", {.subTextStr = subTextStr, .waitForComplete = true, .heading = headerString});
}

void UIManager::LoadSceneGeneric(const std::string& sceneName) { TransitionUI::Load(sceneName); }

}   // namespace game
