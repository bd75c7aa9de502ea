#pragma once

#include "engine/scene/Component.h"

namespace game {

// The earth as life has made it by now: a young crust that glows, the first seas, green land, the lamps of cities.
class EarthController final : public engine::Component {
public:
    static constexpr float RADIUS = 10;

    // Makes it look as it should; purchases do so by themselves.
    void SetMap();

    void OnCreate() override;
    void OnFrame() override;
};

}   // namespace game
