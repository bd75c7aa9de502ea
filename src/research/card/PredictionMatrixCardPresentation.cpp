#include "research/card/PredictionMatrixCardPresentation.h"

#include "presentation/effects/light/Pulses.h"
#include "research/card/MatrixLook.h"
#include "research/card/PredictionMatrixChapterImages.h"
#include "research/card/PredictionMatrixCodeEffect.h"
#include "research/rules/PredictionMatrixLocalization.h"
#include "research/rules/PredictionMatrixPalette.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

using Presentation = PredictionMatrixCardPresentation;
namespace Texts = PredictionMatrixLocalization;

namespace {

constexpr float CompletionScaleMultiplier = 1.3f;
constexpr float SLOW_PULSE = 2;   // seconds: of the border, and of rings that are full

float Pulse(float period) {
    period = std::max(period, 0.01f);
    return PulseUIImage::EvaluatePulse(clocks().RealTime(), period, period);
}

void Paint(const auto& graphic, const Color& color) {
    if (graphic) graphic->SetColor(color);
}

void ShowIf(const auto& part, bool isShown) {
    if (part) part->object().SetActive(isShown);
}

}   // namespace

void Presentation::AddRings(SceneObject& parent, float size) {
    rings = PredictionRings::AddTo(parent, size);
    SceneObject& window = AddRect(rings->Middle(), "window").object();
    window.Add<Clip>().SetRadius(size);
    Label& code = AddRect(window, "code").Fill(Margins::All(-size * 0.1f)).object().Add<Label>();
    code.SetStyle({.size = size * 0.125f,
                   .color = WHITE.WithAlpha(0.17f),
                   .align = TextAlign::Center,
                   .anchor = TextAnchor::Middle,
                   .wraps = false});
    code.SetText("000000000\n000000000\n000000000\n000000000\n000000000");
    code.takesPointer = false;
    window.MoveToBack();
    codeEffect = code.object().Add<PredictionMatrixCodeEffect>();
}

void Presentation::OnCreate() {
    PredictionMatrixPalette::OnChanged.Connect(this, [this] { ApplyPalette(); });
    localization().OnLanguageChanged.Connect(this, [this] { ShowTexts(); });
    UIManager::OnOrientationChanged.Connect(this, [this](GameOrientation) { ApplyOrientation(); });
    ApplyOrientation();
}

void Presentation::OnEnable() {
    ResetProgressTracking();
    ShowState();
}

void Presentation::ApplyOrientation() {
    if (!scaleRingsWithOrientation) return;
    bool isPortrait = UIManager::Orientation() == GameOrientation::Portrait;
    RectOf(rings->object()).SetAnchoredPosition(isPortrait ? Vector2(-16, 5) : Vector2(-2, 2));
    rings->object().SetScale(isPortrait ? 1.2f : 1);
}

// -- Taking the unit's state

void Presentation::SetState(bool maximum, bool active, bool canRefine) {
    State wanted = maximum ? (canRefine ? State::Refinable : State::Maxed) : active ? State::Active : State::Inactive;
    if (std::exchange(state, wanted) != wanted) ShowState();
}

void Presentation::SetProgress(float prediction, int completedPredictions, int predictionsToRefine) {
    if (knowsLevels && completedPredictions > ring.completed) {
        if (flashStart != clocks().RealTime()) flashFrom = ring.completed;
        flashStart = clocks().RealTime();
    } else if (completedPredictions < ring.completed) {
        flashStart.reset();
    }
    knowsLevels = true;
    ring.prediction = prediction;
    ring.completed = completedPredictions;
    ring.segments = std::max(predictionsToRefine, 1);
}

void Presentation::SetPredictionImage(std::optional<PredictionMatrixUnitType> unit, float progress,
                                      int completedPredictions, int promotion) {
    ring.picture = unit ? PredictionMatrixChapterImages::GetImage(*unit, completedPredictions, promotion) : nullptr;
    ring.pictureShare = ring.picture ? std::clamp(progress, 0.f, 1.f) : 0;
}

void Presentation::SetCountdowns(Duration remaining, Duration untilMaximum) {
    auto show = [](Label* label, Duration& shown, Duration time) {
        time = Texts::WholeSeconds(time);
        if (std::exchange(shown, time) != time && label) label->SetText(Texts::FormatCountdown(time));
    };
    show(predictionTime.Get(), shownRemaining, remaining);
    show(maximumTime.Get(), shownUntilMaximum, untilMaximum);
}

void Presentation::ResetProgressTracking() {
    knowsLevels = false;
    flashStart.reset();
}

// -- Showing the state

void Presentation::ShowState() {
    bool isActive = state == State::Active;
    codeEffect->SetRunning(isActive);
    ring.showsPrediction = isActive || !background;
    ShowIf(predictionTime, isActive);
    ShowIf(miniPredictionRing, isActive);
    ShowIf(activeBorder, isActive);
    ShowIf(maximumBoostLabel, IsAtMaximum());
    if (countdowns) countdowns->SetActive(!IsAtMaximum());
    ShowTexts();
    ApplyPalette();
}

void Presentation::ShowTexts() {
    if (predictionTime) predictionTime->SetText(Texts::FormatCountdown(shownRemaining));
    if (maximumTime) maximumTime->SetText(Texts::FormatCountdown(shownUntilMaximum));
    if (!maximumBoostLabel) return;
    maximumBoostLabel->SetText(
        LocalizedCase::ToUpperLocalized(LocalizedUiText::Get(state == State::Maxed ? "w_maxed" : "w_max_boost")));
}

void Presentation::ApplyPalette() {
    const PredictionMatrixPalette& palette = matrixPalette();
    auto pick = [this](const Color& maximum, const Color& active, const Color& inactive) {
        return IsAtMaximum() ? maximum : state == State::Active ? active : inactive;
    };
    const Color& idleTime = palette.inactiveTimerColor;
    Paint(background, pick(palette.maxBoostBackground, palette.activeBackground, palette.inactiveBackground));
    Paint(tierLabel, pick(palette.maxBoostTierColor, palette.activeTierColor, palette.inactiveTierColor));
    Paint(predictionTime, pick(idleTime, palette.activePredictionTimeColor, idleTime));
    Paint(maximumTime, pick(idleTime, palette.activeMaximumTimeColor, idleTime));
    Paint(maximumBoostLabel, palette.maximumBoostLabelColor);
    Paint(effectLabel, palette.labelColor);
    ring.iconColor = pick(palette.maxBoostIconColor, palette.activeIconColor, palette.inactiveIconColor);
    ring.trackColor = pick(palette.maxBoostTrackColor, palette.trackColor, palette.inactiveTrackColor);
    ring.centerColor = pick(CLEAR, palette.activeCenterColor.Times(0.6f), CLEAR);
}

void Presentation::OnAfterFrame() {
    const PredictionMatrixPalette& palette = matrixPalette();
    ring.litFrom = ring.litTo = 0;
    if (state == State::Active) {
        ring.predictionColor =
            Mix(palette.activeFillPulseMin, palette.activeFillPulseMax, Pulse(palette.activeFillPulsePeriod));
        ring.refinementColor = palette.activeCenterColor;
        ring.litFrom = std::max(ring.completed - 1, 0);
        ring.litTo = ring.completed;
        if (activeBorder) activeBorder->Get<CanvasGroup>()->SetAlpha(Pulse(SLOW_PULSE));
    } else {
        ring.predictionColor = ring.refinementColor =
            IsAtMaximum() ? Mix(palette.maxBoostPulseFrom, palette.maxBoostPulseTo, Pulse(SLOW_PULSE))
                          : palette.inactiveFill;
    }
    ring.litColor = ring.predictionColor;
    ShowFlash();
    ShowRings();
}

// New levels light up, and the multiplier with them.
void Presentation::ShowFlash() {
    constexpr float RISE = 0.2f;
    const PredictionMatrixPalette& palette = matrixPalette();
    float t =
        flashStart ? float(clocks().RealTime() - *flashStart) / std::max(palette.completionFlashDuration, 0.01f) : 1;
    float light = 1 - glm::smoothstep(RISE, 1.f, t), swell = glm::smoothstep(0.f, RISE, t) * light;
    if (t < 1) {
        ring.litFrom = flashFrom;
        ring.litTo = ring.completed;
        ring.litColor = Mix(ring.litColor, palette.completionFlashColor, light);
    }
    if (!multiplier) return;
    multiplier->SetColor(Mix(palette.multiplierColor, palette.completionFlashColor, light));
    multiplier->object().SetScale(std::lerp(1.f, CompletionScaleMultiplier, swell));
}

void Presentation::ShowRings() {
    rings->Show(ring);
    if (!miniPredictionRing || !miniRefinementRing) return;
    RingState inner = ring, outer = ring;
    inner.showsRefinement = outer.showsPrediction = false;
    if (state == State::Inactive) outer.refinementColor = matrixPalette().inactiveTimerRingColor;
    miniPredictionRing->Show(inner);
    miniRefinementRing->Show(outer);
}

}   // namespace game
