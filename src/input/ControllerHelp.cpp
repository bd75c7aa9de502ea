// The controller's buttons, for the page Help of the settings.

#include "engine/scene/Template.h"
#include "input/GamepadUIManager.h"
#include "ui/kit/Look.h"

using namespace engine;
using namespace game;

namespace Tarn::Quill::Gamepad {

static const RegisterTemplate buttons("ui/settings/Controller", [](SceneObject& page) -> SceneObject& {
    // The text above says how to buy and to tap. All lines fit into the page: a controller can't scroll to mere words.
    constexpr std::pair<const char*, Action> USES[] = {{"d_back", Action::JoyCancel},
                                                       {"keys_panel", Action::ToggleSidePanel},
                                                       {"gamepad_places", Action::CycleGardens},
                                                       {"gamepad_buttons", Action::NavUp},
                                                       {"photo_take", Action::CameraMode},
                                                       {"w_settings", Action::StartButton}};
    SceneObject& rows = Look::AddColumn(page, "controller", 2);
    for (auto [meaning, action] : USES) {
        SceneObject& row = *Look::AddFact(rows, meaning, "").object().Parent();
        GamepadUIManager::AddPictures(row, action);
        if (action == Action::CycleGardens) GamepadUIManager::AddPictures(row, Action::ReverseCycleGardens);
    }
    return rows;
});

}   // namespace Tarn::Quill::Gamepad
