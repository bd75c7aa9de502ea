#pragma once

#include "engine/scene/Component.h"

namespace game {

class RealityMarble_SpriteLoader;
class TileFace;

// A trophy's lens is a marble, from when the trophy can be had: grey until it can be paid. It stands beside the face.
class TrophyMarble final : public engine::Component {
public:
    void OnCreate() override;
    void OnAfterFrame() override;

private:
    engine::Ref<TileFace> face;
    engine::Ref<RealityMarble_SpriteLoader> marble;
};

}   // namespace game
