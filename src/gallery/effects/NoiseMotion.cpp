/*
 * Turns noise or waves into a rotation, scale or position each frame. The result replaces the old
 * value instead of adding to it, so another component that sets the same value would compete with
 * these.
 */
#include "gallery/effects/NoiseMotion.h"

#include "engine/motion/Turns.h"
#include "engine/render/Renderer.h"
#include "presentation/effects/FrameTime.h"
#include "presentation/effects/motion/NoiseAround.h"

using namespace engine;

namespace game {

void NoiseBillboard::OnFrame() {
    // Adding up the sample lets intensity change while running without a jump in the motion.
    perlinSample += intensity * FrameTime::Scaled();
    object().SetRotation(Euler(Vector3(Drift(perlinSample, 0) * xMult, Drift(0, perlinSample) * yMult, 0) * moveRange));
}

void NoiseScale::OnFrame() { object().SetScale({1, PerlinNoise(FrameTime::WayInNoise(speed)) * intensity, 1}); }

void RotationNoise::OnStart() {
    // A generator of its own, started from the seed, gives the same three numbers each time.
    Random dice{uint64_t(seed)};
    for (int axis = 0; axis < 3; ++axis) randomVec[axis] = float(dice.Value());
}

void RotationNoise::OnFrame() {
    Vector3 phase{randomVec.x * scaleRandom.x, randomVec.y + scaleRandom.y, randomVec.z + scaleRandom.z}, swing;
    for (int axis = 0; axis < 3; ++axis)
        swing[axis] = FrameTime::Wave(uniformScaleTime * scaleTimeRate[axis], phase[axis]);
    // The offset is added after scaling, so the amplitude does not affect it: a swing of 0.5 with
    // amplitude 10 and offset 30 gives 35 degrees.
    object().SetRotation(Euler(swing * scaleVec * uniformScaleAmplitude + offset));
}

std::vector<SpriteRenderer*> LegacyProtocolCrystalTreeBehavior::FindSprites(const SceneObject& holder,
                                                                            std::span<const std::string> childNames) {
    std::vector<SpriteRenderer*> sprites;
    for (const std::string& name : childNames) {
        SceneObject* child = holder.FindChild(name);
        // A child without a sprite is treated like a missing one. The result can be shorter than
        // childNames, so their indices need not match.
        if (auto* sprite = child ? child->Get<SpriteRenderer>() : nullptr) sprites.push_back(sprite);
        else LogError("{}: did not attach to child: '{}';", holder.name, name);
    }
    return sprites;
}

void LegacyProtocolCrystalTreeBehavior::OnStart() {
    // Without a grandparent the holder stays null, and nothing drifts.
    if (object().Parent()) tHolder = object().Parent()->Parent();
    startTime = clocks().Time();
}

void LegacyProtocolCrystalTreeBehavior::OnFrame() {
    if (tHolder) tHolder->SetPosition(DriftInPlane(noiseVec, FrameTime::WayInNoise(0.5, startTime)) * noiseMag);
}

}   // namespace game
