#pragma once

#include "engine/base/Vector.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace game {

// Lets its object tremble around its place: a camera when the ground shakes.
class CamShake final : public engine::Component {
public:
    float intensity = 0;   // how fast; 0 stands still
    float moveRange = 0;   // how far, in units
    float xMult = 1, yMult = 1;
    bool useXZAxis = false;   // to the front instead of up

    // Goes over to these values. A new change ends the one before where it is.
    engine::Tween LerpValues(float targetIntensity, float targetMoveRange, engine::Duration duration);
    void StopLerp() { changing.Cancel(); }

    void OnCreate() override;
    void OnFrame() override;

private:
    float perlinSample = 0;   // where on the noise it is
    engine::Tween changing;
};

}   // namespace game
