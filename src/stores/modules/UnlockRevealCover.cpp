#include "stores/modules/UnlockRevealCover.h"

#include <numbers>

#include "engine/motion/Curve.h"
#include "presentation/audio/AudioController.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr Color BRIGHT{1, 0.94f, 1, 1};

// How far a phase of this length has come; a phase without a length is over.
float PartOf(float elapsed, float duration) { return duration > 0 ? std::clamp(elapsed / duration, 0.0f, 1.0f) : 1; }

}   // namespace

UnlockRevealCover& UnlockRevealCover::Add(SceneObject& card) {
    SceneObject& object = Look::AddColumn(card, "cover", 8);
    object.Add<LayoutElement>().SetIgnored(true);
    object.Add<CanvasGroup>();
    object.Add<Button>();   // keys and controllers stop here, so that the player can read what is needed
    object.Add<Image>().SetStyle(
        {.top = Look::NIGHT.WithAlpha(0.93f), .bottom = Look::NIGHT.WithAlpha(0.97f), .radius = Look::BUTTON_RADIUS});
    object.Get<VerticalLayout>()->SetAlignment(CENTER);
    object.Get<VerticalLayout>()->SetPadding(Margins::All(12));
    auto& cover = object.Add<UnlockRevealCover>();
    cover.padlock = Look::AddIcon(object, FindSprite("ui/icons/locked"), 36, Look::NOTE);
    cover.requirementText = Look::AddNote(object, "");
    Look::Align(*cover.requirementText, TextAlign::Center);
    return cover;
}

void UnlockRevealCover::ShowShake(float t) {
    float degrees = std::sin(t * std::numbers::pi_v<float> * 2) * 7 * std::pow(1 - t, 1.4f);
    padlock->SetColor(Mix(Look::NOTE, BRIGHT, Smooth(t)));
    padlock->object().SetRotation(glm::angleAxis(glm::radians(degrees), Vector3(0, 0, 1)));
}

Routine UnlockRevealCover::Play(RevealTiming timing, std::function<bool()> skipRequested) {
    bool isSkipped = false;
    for (float elapsed = 0; elapsed < timing.brighten; elapsed += float(clocks().RealDeltaTime())) {
        if ((isSkipped = skipRequested())) break;
        ShowShake(elapsed / timing.brighten);
        co_await NextFrame();
    }
    StartBurst(timing);
    while (IsBursting() && !isSkipped) {
        co_await NextFrame();
        isSkipped = skipRequested();
    }
}

void UnlockRevealCover::StartBurst(RevealTiming timing) {
    constexpr float UPRIGHT = 0.1f;   // seconds until a shaken padlock stands straight
    float delay = std::max(timing.fadeDelay, 0.0f), total = std::max(timing.burst, delay + timing.fade);
    auto show = [=, this, color = padlock->GetColor(), turn = padlock->object().Rotation()](float t) {
        float elapsed = t * total, burst = PartOf(elapsed, timing.burst);
        padlock->SetColor(Mix(color, BRIGHT.WithAlpha(0), burst));
        padlock->object().SetScale(1 + 2 * OutCubic(burst));
        padlock->object().SetRotation(glm::slerp(turn, Quaternion(1, 0, 0, 0), OutQuad(PartOf(elapsed, UPRIGHT))));
        Get<CanvasGroup>()->SetAlpha(elapsed < delay ? 1 : 1 - Smooth(PartOf(elapsed - delay, timing.fade)));
    };
    burst = Drive(*this, Duration::Seconds(total), show).InRealTime().Then([this] { onBurstFinished.Raise(); });
    AudioController::getSingleton().PlaySfx("unlockedRare"_sound, 0.6f);
    onBurstStart.Raise();
}

void UnlockRevealCover::Restore() {
    burst.Cancel();
    ShowShake(0);
    padlock->object().SetScale(1);
    Get<CanvasGroup>()->SetAlpha(1);
}

}   // namespace game
