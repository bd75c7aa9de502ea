#pragma once

#include "engine/base/Vector.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace game {

// Lets its object tremble around its place, such as a camera when the ground shakes.
class CamShake final : public engine::Component {
public:
    float intensity = 0;   // how fast the object shakes; 0 stands still
    float moveRange = 0;   // how far the object moves, in units
    float xMult = 1, yMult = 1;
    bool useXZAxis = false;   // shakes along z in place of y

    // Glides to the given values. A new change starts from wherever the last one has got to.
    engine::Tween LerpValues(float targetIntensity, float targetMoveRange, engine::Duration duration);
    void StopLerp() { changing.Cancel(); }

    void OnCreate() override;
    void OnFrame() override;

private:
    float perlinSample = 0;   // the place at which the noise is read
    engine::Tween changing;
};

}   // namespace game
