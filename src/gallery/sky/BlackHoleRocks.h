#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"

namespace game {

class TappedRock;

// A plainer way into the Beyond, for a scene that wants one: a rock that breaks after two hundred taps.
class BeyondRock {
public:
    static TappedRock& AddTo(engine::SceneObject& tree);
};

// Takes the player to the black hole on the main tree with a tap.
class TakeMeToBeyondPosition final : public engine::Component, public engine::PointerClickHandler {
public:
    static void MoveToBeyondPosition();
    void OnPointerClick(engine::PointerEvent&) override { MoveToBeyondPosition(); }
};

// Takes the taps that would otherwise reach the things behind this object.
class TapToUnlockBeyond final : public engine::Component, public engine::PointerClickHandler {
public:
    void OnPointerClick(engine::PointerEvent&) override {}
};

}   // namespace game
