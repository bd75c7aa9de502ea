#pragma once

#include "engine/base/Vector.h"
#include "ui/navigation/rules/GamepadRules.h"

namespace game {
class GameView;
class ItemInfo;
}   // namespace game

namespace Tarn::Quill::Gamepad {

// What a controller does to the world itself. The driver calls each in the frames in which it is allowed.
class WorldModules {
public:
    // Taps the middle of the picture or, in a garden, where a mark stands that the left stick moves: whatever hides or
    // flies there can be caught. Among the dinosaurs the button first collects what is finished.
    void BackgroundTapModule(const game::ItemInfo* selectedTile, bool isHudVisible, bool isInGarden);

    // The sticks turn and zoom a garden; with `selects`, the cross goes from one of its objects to the next.
    static void GardenSpinModule(game::GameView& view, bool isSidePanelOpen, bool selects);

    static void CycleGardensModule();

private:
    engine::Vector2 Aim(const game::GameView& view);
    bool TryFinishDinosaurMission();

    TapRepeat tapRepeat;
    engine::Vector2 aim{0};   // from the middle of the picture, in parts of its height
    game::GameViewID aimedIn = game::GameViewID::NONE;
    double geodeReadyAt = 0;   // game time
};

}   // namespace Tarn::Quill::Gamepad
