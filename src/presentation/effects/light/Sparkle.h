#pragma once

#include "engine/motion/Tween.h"

namespace game {

// A light that twinkles now here, now there, around the origin of its parent.
class Sparkle final : public engine::Component {
public:
    static constexpr float MinWaitTime = 1, MaxWaitTime = 3, MinScale = 0.5f, MaxScale = 1.5f, ScaleTime = 0.3f;

    float radius = 50;

    void OnEnable() override { StartRoutine(RoutineCR()); }
    void OnDisable() override;

private:
    engine::Routine RoutineCR();
    engine::Tween twinkling;
};

}   // namespace game
