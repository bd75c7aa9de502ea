#pragma once

#include "engine/canvas/Image.h"

namespace game {

class Hud;
class ItemInfo;

// An arrow at the edge of the world that points to what the player should buy next, while that is out of sight. A press
// leads there. The arrow is green once the player can pay, and goes for good when all missions are complete.
class PurchasePointer final : public engine::Component {
public:
    static PurchasePointer& AddTo(Hud& hud);

    // Where the arrow stands for a target outside the area: on the way from its middle, within its border and beside
    // the obstacles.
    static engine::Vector2 PlaceFor(engine::Vector2 target, const engine::Rect& area,
                                    std::span<const engine::Rect> obstacles, float padding);

    engine::Ref<ItemInfo> pointTo;
    void Show() { isWanted = true; }   // as it is from the start
    void Hide() { isWanted = false; }
    bool IsShown() const { return arrow->object().IsActive(); }

    void OnStart() override;
    void OnAfterFrame() override;

private:
    engine::Ref<Hud> hud;
    engine::Image* arrow = nullptr;
    bool isWanted = true;
};

}   // namespace game
