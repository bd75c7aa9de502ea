#pragma once

#include "engine/scene/Component.h"

namespace game {

// Stands beside a view that has more to offer a photographer, as the solar system has: orbits and labels that can be
// hidden, and a time of its own.
class PhotoStage : public engine::Component {
public:
    // Both functions are called with true when photo mode closes.
    virtual void ShowOrbits(bool areShown) = 0;
    virtual void ShowOverlays(bool areShown) = 0;
    // Stops the view's own time while a photo is looked at. The game's time scale is left alone then.
    virtual void HoldTime(bool isHeld) = 0;
    // Adds the controls of the view's own time to a rectangle at the top of the screen. Called each time photo mode
    // opens.
    virtual void AddSpaceTimeControls(engine::SceneObject&) {}
};

}   // namespace game
