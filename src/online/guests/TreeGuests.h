#pragma once

#include "core/SimulationOrigin.h"
#include "engine/canvas/Pointers.h"
#include "ui/navigation/IUINode.h"

namespace engine {
class TextRenderer;
}

namespace game {

// Adds to a tree what isn't one of its items: contests, votes and the portal. All but the portal are hidden until a
// global variable calls for them.
void AddTreeGuests(engine::SceneObject& tree, SimulationOrigin simulation);

// -- Parts of these guests. Sizes are in units of the tree, in which a tile has a radius of 1.

// Answers a tap, or a controller's press.
class GuestButton final : public engine::Component, public IUINode, public engine::PointerClickHandler {
public:
    // Gets the pointer's event, or null from a controller.
    std::function<void(const engine::PointerEvent*)> action;

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override { return IsActive(); }
    void OnPointerClick(engine::PointerEvent& event) override;
};

// Takes taps within this radius of the object's origin.
GuestButton& MakeTappable(engine::SceneObject& object, float radius,
                          std::function<void(const engine::PointerEvent*)> action);
// Fits a figure into a size, with its middle at its parent's origin, and turns it to the player.
engine::SceneObject& Present(engine::SceneObject& figure, float size, float turn = 0);
engine::TextRenderer& AddCaption(engine::SceneObject& parent, engine::Vector2 place, float size,
                                 const engine::Color& color);
engine::SceneObject& AddAt(engine::SceneObject& parent, std::string name, engine::Vector2 place);

}   // namespace game
