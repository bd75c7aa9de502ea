/*
 * Animates an icon from the time within a shared cycle. The static functions read the real clock,
 * so all icons scan in step, and PredictionMatrixHeaderParticles can follow them without knowing
 * one. OnFrame sets the streak and the echoes anew from that time, while the turn after a new
 * level is a tween of its own that runs beside them.
 */
#include "research/card/PredictionMatrixIconAnimator.h"

#include "engine/base/Clocks.h"
#include "research/card/MatrixLook.h"
#include "research/rules/PredictionMatrixPalette.h"

using namespace engine;

namespace game {

using Animator = PredictionMatrixIconAnimator;

namespace {

constexpr float CYCLE = 2.8f, PI = std::numbers::pi_v<float>;

float Window(float start, float duration) { return std::clamp((Animator::CycleTime() - start) / duration, 0.f, 1.f); }
void Turn(SceneObject& object, float degrees) {
    object.SetRotation(glm::angleAxis(glm::radians(degrees), Vector3(0, 0, 1)));
}

}   // namespace

Animator& Animator::AddTo(SceneObject& parent, const Sprite* sprite, float size) {
    SceneObject& object = AddRect(parent, "icon").PlaceAt(CENTER, {0, 0}, Vector2(size)).object();
    return object.Add<Animator>([&](Animator& animator) {
        animator.size = size;
        for (auto& echo : animator.futureEchoes) echo = Look::AddIcon(object, sprite, size);
        animator.sourceImage = Look::AddIcon(object, sprite, size);
        SceneObject& mask = AddRect(object, "scan mask").object();
        mask.Add<Clip>().SetRadius(size);
        animator.scanStreak = MatrixLook::AddPatch(mask, "streak", {size * 0.14f, size}, size);
    });
}

// The remainder is taken in double and only then made a float, so the motion stays smooth however
// long the clock has run.
float Animator::CycleTime() { return float(std::fmod(clocks().RealTime(), CYCLE)); }
float Animator::CyclePhase() { return CycleTime() / CYCLE; }
// The sine can come out a hair below 0 at the end of the window, hence the lower bound.
float Animator::EchoStrength() { return std::max(std::sin(PI * Window(1.2f, 0.8f)), 0.f); }

void Animator::SetScanning(bool shouldScan) {
    // OnFrame stops drawing once scanning is off, so a streak or an echo caught halfway has to be
    // cleared here.
    if (std::exchange(isScanning, shouldScan) != shouldScan) Reset();
}

void Animator::PlayResearchLevelUp() {
    if (turning.IsRunning()) return;
    auto turn = [this](float t) {
        float left = t - 1;
        // The curve goes from 0 to 1 and overshoots: halfway it is at 1.025, which is 369 degrees,
        // and it peaks near 379 before it settles. The end is set to exactly 0 degrees.
        Turn(object(), t < 1 ? 360 * (1 + 2.2f * left * left * left + 1.2f * left * left) : 0);
    };
    turning = Drive(*this, 0.65_s, turn).InRealTime();
}

void Animator::Reset() {
    turning.Finish();
    ShowStreak(0);
    ShowEchoes(0);
}

void Animator::OnFrame() {
    if (!isScanning) return;
    ShowStreak(Window(1.1f, 0.65f));
    ShowEchoes(EchoStrength());
}

void Animator::ShowStreak(float way) {
    constexpr float PADDING = 14;
    scanStreak->SetEnabled(way > 0 && way < 1);
    // The streak starts and ends 14 beyond the icon's edge: for a size of 40 it goes from -34 to
    // 34.
    scanStreak->rect().SetAnchoredPosition({(size / 2 + PADDING) * (2 * glm::smoothstep(0.f, 1.f, way) - 1), 0});
    scanStreak->SetColor(matrixPalette().scanColor.Faded(std::sin(PI * way)));
}

void Animator::ShowEchoes(float strength) {
    constexpr float DISTANCE = 4, DEGREES = 6, OPACITY = 0.28f, SWELL = 0.045f;
    float side = -strength;
    for (auto& echo : futureEchoes) {
        echo->SetEnabled(strength > 0.001f);
        // Sprite and colour are copied each time, so the echoes follow whatever the source image
        // has been given since.
        echo->SetSprite(sourceImage->GetSprite());
        echo->SetColor(sourceImage->GetColor().Faded(OPACITY * strength));
        echo->rect().SetAnchoredPosition(Vector2(1, -0.35f) * DISTANCE * side);
        Turn(echo->object(), DEGREES * side);
        // The second echo mirrors the first: at full strength they stand at (-4, 1.4) and (4,
        // -1.4), turned by 6 degrees in opposite directions.
        side = -side;
    }
    object().SetScale(1 + SWELL * strength);
}

}   // namespace game
