/*
 * Puts a canvas a given number of steps above the UI's own order and adds two components that
 * check it in every frame. One keeps its units equal to the UI's, the other holds a tap listener
 * as long as some child is active. The key check stands apart and polls the input each time it is
 * asked.
 */
#include "ui/panels/CutsceneCanvas.h"

#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "ui/UIManager.h"
#include "ui/navigation/GamepadNavExperiment.h"
#include "ui/navigation/rules/GamepadNavUtil.h"

using namespace engine;
using namespace Tarn::Quill::Gamepad;

namespace game {

namespace {

struct ScaledLikeUI final : Component {
    void OnEnable() override { OnFrame(); }
    void OnFrame() override {
        // A screen 1920 wide at a UI scale of 1.5 gives a reference width of 1280. It is set anew
        // each frame, so a resized window is followed.
        Get<Canvas>()->SetReference(Vector2(screen().width, screen().height) / ui().Canvas().ScaleFactor(), 1);
    }
};

// The cutscene reads the controller itself, so the driver must not press it a second time. Once all is hidden here, the
// world has the controller again.
struct TakesController final : Component {
    std::unique_ptr<GamepadNavExperiment::CustomBackgroundTap> listener;

    void OnFrame() override {
        // Without children this is false, so an empty canvas holds no listener.
        bool shows = std::ranges::any_of(object().Children(), [](const auto& part) { return part->IsActive(); });
        if (!shows) listener = nullptr;
        else if (!listener) listener = GamepadNavExperiment::RegisterCustomBackgroundTap({}, true);
    }
    void OnDisable() override { listener = nullptr; }
};

}   // namespace

SceneObject& AddCutsceneCanvas(Scene& scene, std::string name, int above) {
    SceneObject& canvas = AddCanvas(scene, std::move(name), ui().Canvas().Order() + above).object();
    canvas.Add<TakesController>();
    return canvas.Add<ScaledLikeUI>().object();
}

bool WasConfirmedByKey() {
    return input().WasPressed(Key::Enter) || input().WasPressed(Key::Space) ||
           GamepadNavUtil::GetJoystickButtonDown(Action::JoyOK) ||
           GamepadNavUtil::GetJoystickButtonDown(Action::ClickBackground);
}

}   // namespace game
