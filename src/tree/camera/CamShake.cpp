/*
 * Moves its object about by reading smooth noise along two axes. Intensity sets how fast the
 * reading place advances, moveRange how far the object goes, and LerpValues glides both. The
 * position is overwritten, so the object should have a parent that carries its real place.
 */
#include "tree/camera/CamShake.h"

#include "engine/base/Clocks.h"
#include "engine/base/Random.h"

using namespace engine;

namespace game {

// A random start keeps two shakers from trembling alike.
void CamShake::OnCreate() { perlinSample = float(engine::random().Range(0.0, 100.0)); }

Tween CamShake::LerpValues(float targetIntensity, float targetMoveRange, Duration duration) {
    changing = Drive(*this, duration, [=, this, fromIntensity = intensity, fromRange = moveRange](float t) {
        intensity = std::lerp(fromIntensity, targetIntensity, t);
        moveRange = std::lerp(fromRange, targetMoveRange, t);
    });
    return changing;
}

void CamShake::OnFrame() {
    if (intensity <= 0) return;
    perlinSample += intensity * float(clocks().DeltaTime());
    float x = (PerlinNoise(perlinSample, 0) - 0.5f) * 2 * moveRange * xMult;
    float y = (PerlinNoise(0, perlinSample) - 0.5f) * 2 * moveRange * yMult;
    object().SetPosition(useXZAxis ? Vector3(x, 0, y) : Vector3(x, y, 0));
}

}   // namespace game
