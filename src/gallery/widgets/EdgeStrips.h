#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "ui/hud/HudState.h"

// Strips that cover the edges of a screen with rounded corners, which the HUD leaves free. A window needs none.
namespace game {

// A strip that slides in and out with the HUD, and is never there in the intro.
class EdgeStrip : public engine::Component {
public:
    static constexpr float DEPTH = 100;   // how far the strip goes out of sight

    void OnStart() override;

protected:
    explicit EdgeStrip(int axis) : axis(axis) {}
    virtual void Refresh() = 0;
    void Slide(bool isWanted);
    void UnloadImmediate();

    HudState hudState = HudState::Unloaded;

private:
    engine::Vector2 Place(bool isShown) const;

    int axis;   // along which the strip slides: 0 to the left, 1 downwards
    bool isLoaded = false;
    engine::Tween sliding;
};

// Lies below the HUD or the reality engine, and has the same colour.
class BottomEdgeStrip final : public EdgeStrip {
public:
    BottomEdgeStrip() : EdgeStrip(1) {}
    static engine::Color ResolveColor();

private:
    void Refresh() override;
};

// Lies left of the HUD, unless the HUD's panel fills the screen.
class LeftEdgeStrip final : public EdgeStrip {
public:
    LeftEdgeStrip() : EdgeStrip(0) {}

private:
    void Refresh() override;
};

}   // namespace game
