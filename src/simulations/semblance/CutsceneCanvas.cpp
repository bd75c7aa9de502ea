/*
 * Puts a cutscene on a canvas of its own, a given number of orders above the UI's canvas and at
 * the same scale.
 */
#include "simulations/semblance/CutsceneCanvas.h"

#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

struct ScaledLikeUI final : Component {
    void OnEnable() override { OnFrame(); }
    void OnFrame() override {
        // A screen of 1920 by 1080 at a UI factor of 2 gives a reference of 960 by 540.
        Get<Canvas>()->SetReference(Vector2(screen().width, screen().height) / ui().Canvas().ScaleFactor(), 1);
    }
};

}   // namespace

SceneObject& AddCutsceneCanvas(Scene& scene, std::string name, int above) {
    return AddCanvas(scene, std::move(name), ui().Canvas().Order() + above).object().Add<ScaledLikeUI>().object();
}

bool WasConfirmedByKey() { return input().WasPressed(Key::Enter) || input().WasPressed(Key::Space); }

}   // namespace game
