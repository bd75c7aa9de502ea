#pragma once

#include "engine/scene/Component.h"

namespace game {

class RealityMarble_SpriteLoader;
class TileFace;

// A trophy's lens is a marble, from when the trophy can be had: grey until it can be paid. It stands beside the face.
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

// That of an event stays grey until it is bought.
struct Trophy_Node_Pollen final : TrophyMarble {
    Trophy_Node_Pollen() { shinesOnceAffordable = false; }
};

}   // namespace game
