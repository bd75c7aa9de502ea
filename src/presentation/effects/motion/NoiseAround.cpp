/*
 * Drifts an object's place, or wobbles its rotation, by smooth noise. OnCreate stores the start
 * and picks random coordinates in the noise; OnFrame works out the state afresh from these and the
 * time, so errors don't add up.
 */
#include "presentation/effects/motion/NoiseAround.h"

#include "engine/motion/Turns.h"
#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

// Stretches noise from 0 to 1 over -1 to 1: 0.75 becomes 0.5.
float Drift(float x, float y) { return 2 * PerlinNoise(x, y) - 1; }

Vector3 DriftInPlane(const Vector4& noise, float way) {
    return {Drift(noise.x + way, noise.y + way), Drift(noise.z + way, noise.w + way), 0};
}

void NoiseAround::OnCreate() {
    strPos = object().Position();
    startRotation = EulerAngles(object().WorldRotation());
    startTime = clocks().Time();
    for (int i = 0; i < 4; ++i) noise[i] = float(engine::random().Range(-100.0, 100.0));
}

void NoiseAround::OnFrame() {
    float way = FrameTime::WayInNoise(speed * 0.5, startTime);
    Vector3 drift = DriftInPlane(noise, way);
    if (!bNoiseRotation) return object().SetPosition(strPos + drift * dist);
    // A rotation needs a third angle, read from a further pairing of the same coordinates.
    drift.z = Drift(noise.x + way, noise.z + way);
    object().SetWorldRotation(Euler(startRotation + drift * dist));
}

}   // namespace game
