#pragma once

#include "engine/canvas/Image.h"
#include "ui/navigation/rules/GamepadConfig.h"

namespace Tarn::Quill::Gamepad {

enum class GamepadWidgetId {
    WidgetNone,
    WidgetSidebarEdge,
    WidgetBackgroundTap,
    WidgetDialogOK,
    WidgetDialogCancel,
    WigetTileActions,
    WidgetCycleGardens,
    WidgetHudButtons,
    WidgetTutorialButton,
    WidgetCamera,
    WidgetAim,
    COUNT
};

// The small pictures that say which button does what. Whoever has a use for a button says so in every frame; a hint
// that nobody asks for is gone, and so are all while the controller wasn't used last.
class GamepadUIManager {
public:
    struct WidgetInfo {
        int64_t shownInFrame = -1;
        engine::Ref<engine::SceneObject> tracked;   // on a canvas, or in the world
        int mask = -1;                              // a bit for each action of the widget

        bool Visible() const;
    };
    static const WidgetInfo& GetWidget(GamepadWidgetId id);
    static std::span<const Action> ActionsOf(GamepadWidgetId id);

    static void Show(GamepadWidgetId id);                                                // in the legend
    static void Show(GamepadWidgetId id, engine::SceneObject* tracked, int mask = -1);   // at `tracked`, if any
    static void ShowAim(engine::Vector2 screenPoint);   // a small mark where a tap would fall

    // The hints that stand at something, above all else of a UI.
    static void AddHints(engine::SceneObject& root);
    // The legend: hints that belong to nothing on the screen, each with a word, as rows of a column.
    static void AddLegend(engine::SceneObject& column);
    // A dark disc with a picture of a button, or of any element of a controller.
    static engine::SceneObject& AddPicture(engine::SceneObject& parent, const std::string& sprite);
    static void AddPictures(engine::SceneObject& parent, Action action);   // one for each button of the action
};

}   // namespace Tarn::Quill::Gamepad
