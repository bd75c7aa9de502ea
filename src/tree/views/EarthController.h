#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Material;
class ShapeRenderer;
}   // namespace engine

namespace game {

// The earth as life has made it by now: a young crust that glows, the first seas, green land, the lamps of cities. A
// new age comes while the player looks, so that they see it come.
class EarthController final : public engine::Component {
public:
    static constexpr float RADIUS = 10, TURNS_A_SECOND = 1.f / 240;

    // Whether there is an age that the player has never looked at, in this run or an earlier one.
    static bool HasNewAge();

    void OnCreate() override;
    void OnFrame() override;
    void OnAfterFrame() override;

private:
    static int Latest();
    void ShowNextAge(float seconds);
    void Paint();

    inline static engine::Ref<EarthController> live;
    int before = 0, now = 0;   // the two ages between which the earth changes
    float come = 1;            // how far the change has come, from 0 to 1
    std::shared_ptr<engine::Material> ground, sky;
    engine::ShapeRenderer* halo = nullptr;
};

}   // namespace game
