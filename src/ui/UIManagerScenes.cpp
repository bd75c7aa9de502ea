// The ways from one scene to another.

#include "game/GameControllerBase.h"
#include "game/TransitionUI.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "ui/UIManager.h"

namespace game {

// The next simulation begins with what is on the disk: while that isn't up to date, the player stays.
static bool LeaveFor(const std::string& scene, const TransitionUI::Options& options = {}) {
    // Saving comes before anything else here: when it fails, the player is told, the function
    // returns false, and neither the camera's place nor the scene is touched.
    if (!SaveSystem::SaveBeforeLeaving()) {
        SaveFileIO::TellThatSavingFails();
        return false;
    }
    // A scene may have no controller, and then there is no tree camera to remember. This has to
    // happen before the load is asked for, while the controller of the old scene is still in
    // place.
    if (auto* controller = GameController::instance()) controller->RememberTreeCamera();
    return TransitionUI::Load(scene, options);
}

void UIManager::EnterLteScene() { LeaveFor("lte_template"); }
void UIManager::EnterBeyond() { LeaveFor("lte_beyond"); }
void UIManager::EnterExplore() { LeaveFor("EventGame"); }
void UIManager::ExitCurrentSceneAndLoadMain() {
    // Input is blocked only when LeaveFor returns true. After a failed save the player stays in
    // this scene and must still be able to act in it.
    if (LeaveFor("main", {.waitForComplete = true})) ui().DisableUIInput();
}
void UIManager::ExitLoadingTesting() {
    if (LeaveFor("mainloadtest")) ui().DisableUIInput();
}
void UIManager::EnterLoungeScene() { LeaveFor("lte_architects_lounge_vip"); }

// Goes straight to TransitionUI, past LeaveFor, so a failing save can't hold it up.
void UIManager::RebootWorld() { TransitionUI::Load("Ascension"); }

void UIManager::StartupWorld(const std::string& subTextStr) {
    TransitionUI::Load("reality", {.subTextStr = subTextStr, .waitForComplete = true});
}

void UIManager::ShowLegacyProtocolTransition(const std::string& headerString, const std::string& subTextStr) {
    TransitionUI::Load("legacy_protocol", {.subTextStr = subTextStr, .waitForComplete = true, .heading = headerString});
}

void UIManager::LoadSceneGeneric(const std::string& sceneName) { TransitionUI::Load(sceneName); }

}   // namespace game
