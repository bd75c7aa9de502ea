#pragma once

#include "core/CurrencyType.h"
#include "engine/input/Controllers.h"

namespace engine {
class DataFile;
}

namespace Tarn::Quill::Gamepad {

// The meanings of a button. Several meanings share one button: which of them counts depends on what the player has
// before them.
enum class Action {
    JoyOK,
    JoyCancel,
    ActivateTile,
    ActivateTile2,
    SelectJumpTo,
    ActivateTile3,
    ClickBackground,
    GardenBGTapAlt,
    ToggleSidePanel,
    ToggleInfoPanel,
    CycleGardens,
    ReverseCycleGardens,
    SwitchToZorivezivTree,
    NextGardenDino,
    PrevGardenDino,
    GardenDinoCancel,
    CameraMode,
    StartButton,
    NavLeft,
    NavRight,
    NavUp,
    NavDown,
    COUNT
};
// The actions on a tile, in the order of Trigger's verbs.
inline constexpr std::array TILE_ACTIONS = {Action::ActivateTile, Action::ActivateTile2, Action::SelectJumpTo,
                                            Action::ActivateTile3};

// The contents of content/tables/gamepad.txt.
class GamepadConfig {
public:
    static const GamepadConfig& Get();
    static GamepadConfig Read(const engine::DataFile& file);

    // A part of a controller, by its place.
    struct Element {
        std::string name, sprite;
        std::optional<engine::PadButton> button;   // null for a stick's axes
    };
    std::vector<Element> elements;

    const std::vector<engine::PadButton>& ButtonsOf(Action action) const { return bindings[size_t(action)]; }
    const std::string& SpriteOf(engine::PadButton button) const;

    // The node of a tree at which the selection begins.
    struct Tree {
        std::string name, defaultNode;
    };
    std::string_view DefaultNodeOf(std::string_view tree) const;   // empty for a tree that isn't named

    // While this tile is selected, the tap button pays this currency, whatever lies in the middle of the screen.
    struct TapNodeOverride {
        std::string id;
        game::CurrencyType type;
        double scale = 1;
    };
    std::vector<TapNodeOverride> tapOverrides;

private:
    std::array<std::vector<engine::PadButton>, size_t(Action::COUNT)> bindings;
    std::vector<Tree> trees;
};

}   // namespace Tarn::Quill::Gamepad
