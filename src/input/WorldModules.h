#pragma once

#include "ui/navigation/rules/GamepadRules.h"

namespace game {
class GameView;
class ItemInfo;
}   // namespace game

namespace Tarn::Quill::Gamepad {

// What a controller does to the world itself. The driver calls each in the frames in which it is allowed.
class WorldModules {
public:
    // Taps the middle of the picture. Among the dinosaurs the button first collects what is finished.
    void BackgroundTapModule(const game::ItemInfo* selectedTile, bool isHudVisible, bool takesAlternate);

    // The sticks turn and zoom a garden; with `selects`, the cross goes from one of its objects to the next.
    static void GardenSpinModule(game::GameView& view, bool isSidePanelOpen, bool selects);

    static void CycleGardensModule();

private:
    bool TryFinishDinosaurMission();

    TapRepeat tapRepeat;
    double geodeReadyAt = 0;   // game time
};

}   // namespace Tarn::Quill::Gamepad
