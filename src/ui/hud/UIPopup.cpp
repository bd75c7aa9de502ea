#include "ui/hud/UIPopup.h"

#include "core/ConstantColors.h"
#include "engine/base/Random.h"
#include "presentation/audio/AudioController.h"

using namespace engine;

namespace game {

namespace {

// The place of a target, as the popups' layer measures it.
Vector2 PlaceOn(const CanvasRect& layer, const CanvasRect& target) {
    return layer.ToLocal(target.ToScreen(target.Area().Center())) - layer.Area().min;
}

float Somewhere(float reach) { return float(engine::random().Range(-reach, reach)); }

// How far the way is bent at this part of its length: not at all at both ends.
Vector2 Bend(Vector2 arc, float way) { return arc * std::sin(way * std::numbers::pi_v<float>); }

void Turn(SceneObject& object, float degrees) {
    object.SetRotation(glm::angleAxis(glm::radians(degrees), Vector3(0, 0, 1)));
}

}   // namespace

void UIPopup::ShowText(const std::string& shown, const Color& color) {
    text->SetText(shown);
    text->SetColor(color);
    text->object().SetActive(true);
    rewardIcon->object().SetActive(false);
}

void UIPopup::ShowPicture(const Sprite* sprite) {
    rewardIcon->SetSprite(sprite);
    rewardIcon->object().SetActive(true);
    text->object().SetActive(false);
}

void UIPopup::Rise(Duration duration, float distance, bool isExcited) {
    Vector2 start = Rect().AnchoredPosition();
    if (isExcited) text->SetColor(Constants::COLOR_HIGHLIGHT);
    float tilt = isExcited ? Somewhere(8) : 0, shift = isExcited ? Somewhere(15) : 0;
    Drive(*this, duration,
          [=, this](float t) {
              Rect().SetAnchoredPosition(start +
                                         Vector2(Bend({shift, 0}, std::min(t * 2, 1.0f)).x, distance * OutSine(t)));
              Group().SetAlpha(std::min({t / 0.3f, 1.0f, (1 - t) / 0.3f}));
              if (!isExcited) return;
              object().SetScale(t < 0.15f  ? 1 + 0.4f * OutBack(t / 0.15f)
                                : t < 0.4f ? 1.4f - 0.4f * InOutSine((t - 0.15f) / 0.25f)
                                           : 1);
              Turn(object(), tilt * std::sin(std::min(t / 0.3f, 1.0f) * std::numbers::pi_v<float>));
          })
        .InRealTime()
        .Then([this] { Free(); });
}

void UIPopup::FlyTo(CanvasRect& destination, const Flight& flight) {
    CanvasRect& layer = *Rect().Parent();
    Vector2 start = Rect().AnchoredPosition(), end = PlaceOn(layer, destination);
    // The icon hesitates a little where it came out, somewhere around its origin, and then falls towards its goal.
    Vector2 arc{Somewhere(flight.arc), Somewhere(flight.arc)};
    float tilt = Somewhere(30), size = flight.scale * float(engine::random().Range(0.75, 1.15));
    Drive(*this, flight.duration,
          [=, this, &layer, goal = Ref(destination)](float t) mutable {
              if (goal && goal->canvas()) end = PlaceOn(layer, *goal);
              Vector2 origin = start + arc * OutCubic(std::min(t * 1.6f, 1.0f));
              Rect().SetAnchoredPosition(glm::mix(origin, end, InOutCubic(t)));
              Turn(object(), tilt * (1 - t));
              object().SetScale(size * (1 - 0.3f * InCubic(t)));
              Group().SetAlpha(std::min(t * 6, 1.0f));
          })
        .InRealTime()
        .Then([this, flight, goal = Ref(destination)] {
            if (goal) Arrive(*goal, flight);
            Free();
        });
}

void UIPopup::ShowMovingPopup(const std::string& setText, Vector2 targetPos) {
    ShowText(setText);
    constexpr float SECONDS = 2, FADE = 0.3f, GONE_AT = 1.9f;
    Drive(*this, Duration::Seconds(SECONDS),
          [=, this, start = Rect().AnchoredPosition()](float t) {
              Rect().SetAnchoredPosition(glm::mix(start, targetPos, t));
              Group().SetAlpha(std::clamp(std::min(t * SECONDS, GONE_AT - t * SECONDS) / FADE, 0.0f, 1.0f));
          })
        .InRealTime()
        .Then([this] { Free(); });
}

void UIPopup::FlyTo(Vector2 end, Duration duration, float reach) {
    Vector2 start = Rect().AnchoredPosition(), arc{Somewhere(reach), Somewhere(reach)};
    Group().SetAlpha(1);
    Drive(*this, duration,
          [=, this](float t) {
              Rect().SetAnchoredPosition(glm::mix(start, end, t) + Bend(arc, t));
              Group().SetAlpha(std::min(1.0f, (1 - t) / 0.15f));
          })
        .InRealTime()
        .Then([this] { Free(); });
}

void UIPopup::RiseAndFlyTo(CanvasRect& destination, std::string icon, Duration duration, float scale, float height,
                           float drift) {
    Vector2 start = Rect().AnchoredPosition();
    float aside = Somewhere(drift);
    object().SetScale(scale);
    Drive(*this, duration * 1.5,
          [=, this](float t) {
              Rect().SetAnchoredPosition(start + Vector2(aside * OutQuad(t), height * OutSine(t)));
              Group().SetAlpha(std::min(t * 3, 1.0f));
          })
        .InRealTime()
        .Then([this, duration, scale, icon = std::move(icon), goal = Ref(destination)] {
            text->SetText(icon);
            if (!goal || icon.empty()) return Free();
            FlyTo(*goal, {.duration = duration * 0.5, .arc = 50, .scale = scale, .hasSound = true});
        });
}

void UIPopup::Arrive(CanvasRect& destination, const Flight& flight) {
    if (flight.hasSound) AudioController::getSingleton().PlayOneOfMany(flight.sound);
    SceneObject& goal = destination.object();
    if (IsTweening(goal)) return;
    goal.SetScale(flight.bump);
    ScaleTo(goal, 1, 0.2_s).InRealTime();
}

void UIPopup::Free() {
    CancelTweens(object());
    object().SetActive(false);
}

}   // namespace game
