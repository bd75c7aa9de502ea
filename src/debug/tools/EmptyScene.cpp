/*
 * Leads from the present scene to an almost empty one and back. DoEmptyScene() saves the game,
 * notes the scene's name and loads the empty scene, where the component waits for the key and
 * loads the noted scene.
 */
#include "debug/tools/EmptyScene.h"

#include "debug/menu/DebugWidgets.h"
#include "engine/render/Camera.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"

using namespace engine;

namespace game {

static constexpr const char* HOW_TO_RETURN = "press F6 to return to prior scene";

static const RegisterScene emptyScene(PressKeyToReturnToPriorScene::kEmptySceneName, [](Scene& scene) {
    scene.Add("camera").Add<Camera>();
    SceneObject& screen = AddCanvas(scene, "note").object();
    screen.Add<PressKeyToReturnToPriorScene>();
    Label& note = DebugLook::AddLine(screen);
    note.rect().Fill(Margins::All(20));
    note.SetText(HOW_TO_RETURN);
});

void PressKeyToReturnToPriorScene::DoEmptyScene() {
    const std::string& active = world().Active().Name();
    // Otherwise the empty scene would be noted as the prior one, and the key would lead back to
    // it.
    if (ToLower(active) == ToLower(kEmptySceneName)) return LogWarning("DoEmptyScene: already in Empty Scene!");
    // Leaving is given up if the game can't be saved.
    if (!SaveSystem::SaveBeforeLeaving()) return SaveFileIO::TellThatSavingFails();
    priorScene = active;
    LogInfo("DoEmptyScene; prior='{}'", active);
    world().Load(kEmptySceneName);
}

void PressKeyToReturnToPriorScene::OnEnable() { LogInfo("Scene: {}", HOW_TO_RETURN); }

void PressKeyToReturnToPriorScene::OnFrame() {
    if (!input().WasReleased(returnToPriorSceneKey)) return;
    LogInfo("load prior scene: '{}'", *priorScene);
    world().Load(*priorScene);
    // Ends the polling, so that releasing the key again doesn't ask for a second load.
    SetEnabled(false);
}

}   // namespace game
