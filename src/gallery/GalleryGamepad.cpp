// The scene "gallery gamepad": the picture of every part of a controller, and the buttons that each slot's hints name.

#include "engine/base/EnumNames.h"
#include "engine/scene/Scene.h"
#include "input/GamepadUIManager.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;
using namespace Tarn::Quill::Gamepad;

namespace game {

namespace {

void GamepadUITester(Scene& scene) {
    const GamepadConfig& config = GamepadConfig::Get();
    Panel panel(BuildUI(scene).GetPanelContainer(), "gamepad", 1000);
    SceneObject& grid = AddRect(panel.object(), "parts").object();
    grid.Add<GridLayout>().SetCellSize({230, 36});
    // One row for each part that the configuration lists, so a new part there appears here by
    // itself.
    for (const GamepadConfig::Element& element : config.elements) {
        SceneObject& row = Look::AddRow(grid, element.name);
        GamepadUIManager::AddPicture(row, element.sprite);
        Look::AddNote(row, element.name);
    }
    // Slot 0 is left out, and COUNT marks the end and is not a slot itself.
    for (int slot = 1; slot < int(GamepadWidgetId::COUNT); ++slot) {
        SceneObject& row = Look::AddRow(panel.object(), "slot");
        for (Action action : GamepadUIManager::ActionsOf(GamepadWidgetId(slot))) {
            // An action can have several buttons, and their pictures all stand before its name. An
            // action without a button shows its name alone, so a missing binding can be seen.
            for (PadButton button : config.ButtonsOf(action))
                GamepadUIManager::AddPicture(row, config.SpriteOf(button));
            Look::AddNote(row, std::string(NameOf(action)));
        }
    }
}

const RegisterScene gamepad("gallery gamepad", GamepadUITester);

}   // namespace

}   // namespace game
