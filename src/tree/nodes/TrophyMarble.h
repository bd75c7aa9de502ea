#pragma once

#include "engine/scene/Component.h"

namespace game {

class RealityMarble_SpriteLoader;
class TileFace;

// Turns a trophy's lens into a marble once the trophy is for sale: grey until the player can pay. The component belongs
// on the object of the tile's face.
class TrophyMarble : public engine::Component {
public:
    void OnCreate() override;
    void OnAfterFrame() override;

protected:
    bool shinesOnceAffordable = true;

private:
    engine::Ref<TileFace> face;
    engine::Ref<RealityMarble_SpriteLoader> marble;
};

// In an event, the marble stays grey until the trophy is bought.
struct Trophy_Node_Pollen final : TrophyMarble {
    Trophy_Node_Pollen() { shinesOnceAffordable = false; }
};

}   // namespace game
