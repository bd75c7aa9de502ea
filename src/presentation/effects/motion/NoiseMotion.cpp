/*
 * Moves, turns and stretches objects by smooth noise, and in RotationNoise by waves with random
 * phases. NoiseAround and the crystal tree both feed DriftInPlane with the time since their start,
 * while NoiseBillboard sums up its own way through the noise.
 */
#include "presentation/effects/motion/NoiseMotion.h"

#include "engine/motion/Turns.h"
#include "engine/render/Renderer.h"
#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

// From -1 to 1.
static float Drift(float x, float y) { return 2 * PerlinNoise(x, y) - 1; }

static Vector3 DriftInPlane(const Vector4& noise, float way) {
    // Both coordinates of a pair grow together, so the noise is read along a diagonal. The two
    // pairs must differ, or x and y would move alike.
    return {Drift(noise.x + way, noise.y + way), Drift(noise.z + way, noise.w + way), 0};
}

void NoiseBillboard::OnFrame() {
    // Summing up the way lets the intensity change without a jump, since only later steps feel it.
    perlinSample += intensity * FrameTime::Scaled();
    object().SetRotation(Euler(Vector3(Drift(perlinSample, 0) * xMult, Drift(0, perlinSample) * yMult, 0) * moveRange));
}

void NoiseAround::OnCreate() {
    strPos = object().Position();
    startRotation = EulerAngles(object().WorldRotation());
    startTime = clocks().Time();
    // Random coordinates keep objects that are created together from drifting in step.
    for (int i = 0; i < 4; ++i) noise[i] = float(engine::random().Range(-100.0, 100.0));
}

void NoiseAround::OnFrame() {
    float way = speed * float(clocks().Time() - startTime) * 0.5f;
    Vector3 drift = DriftInPlane(noise, way);
    if (!bNoiseRotation) return object().SetPosition(strPos + drift * dist);
    drift.z = Drift(noise.x + way, noise.z + way);
    object().SetWorldRotation(Euler(startRotation + drift * dist));
}

// Only the height follows the noise, from about 0 up to the intensity; x and z are set to 1 each
// frame.
void NoiseScale::OnFrame() { object().SetScale({1, PerlinNoise(float(clocks().Time() * speed)) * intensity, 1}); }

void RotationNoise::OnStart() {
    // The same seed gives the same phases on each run.
    Random dice{uint64_t(seed)};
    for (int axis = 0; axis < 3; ++axis) randomVec[axis] = float(dice.Value());
}

void RotationNoise::OnFrame() {
    Vector3 phase{randomVec.x * scaleRandom.x, randomVec.y + scaleRandom.y, randomVec.z + scaleRandom.z}, swing;
    for (int axis = 0; axis < 3; ++axis)
        swing[axis] = FrameTime::Wave(uniformScaleTime * scaleTimeRate[axis], phase[axis]);
    // A swing of 0.5 with a scaleVec of 10 and an amplitude of 2 turns that axis by 10 degrees
    // from the offset.
    object().SetRotation(Euler(swing * scaleVec * uniformScaleAmplitude + offset));
}

std::vector<SpriteRenderer*> LegacyProtocolCrystalTreeBehavior::FindSprites(const SceneObject& holder,
                                                                            std::span<const std::string> childNames) {
    std::vector<SpriteRenderer*> sprites;
    for (const std::string& name : childNames) {
        // A missing child, or one without a sprite renderer, is logged and left out, so the result
        // can be shorter than the list of names and positions in the two may not match.
        SceneObject* child = holder.FindChild(name);
        if (auto* sprite = child ? child->Get<SpriteRenderer>() : nullptr) sprites.push_back(sprite);
        else LogError("{}: did not attach to child: '{}';", holder.name, name);
    }
    return sprites;
}

void LegacyProtocolCrystalTreeBehavior::OnStart() {
    // The object that moves is the grandparent; if there is none, OnFrame does nothing.
    if (object().Parent()) tHolder = object().Parent()->Parent();
    startTime = clocks().Time();
}

void LegacyProtocolCrystalTreeBehavior::OnFrame() {
    // The drift replaces the holder's position, so it moves around its parent's origin and not
    // around where it stood.
    if (tHolder) tHolder->SetPosition(DriftInPlane(noiseVec, float(clocks().Time() - startTime) * 0.5f) * noiseMag);
}

}   // namespace game
