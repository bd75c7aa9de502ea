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

void Turn(SceneObject& object, float degrees) {
    object.SetRotation(glm::angleAxis(glm::radians(degrees), Vector3(0, 0, 1)));
}

// Goes from 0 to 1 in a part of the time, and back to 0 in an equal part.
float ThereAndBack(float t, float part, float (*ease)(float)) {
    float way = t / part;
    return ease(std::clamp(std::min(way, 2 - way), 0.0f, 1.0f));
}

// How an icon strays while it flies: off its straight way and back, and from its size to another and back.
struct Straying {
    float size, sizeMidway;
    Vector2 arc;
    float tilt = 0;   // in degrees, when it starts

    Vector2 MoveTo(float t, SceneObject& icon) const {
        float away = ThereAndBack(t, 0.5f, OutQuad);
        icon.SetScale(glm::mix(size, sizeMidway, away));
        Turn(icon, tilt * (1 - t));
        return arc * away;
    }
};

float AnySize() { return float(engine::random().Range(0.5, 1.5)); }

Straying AnyStraying(float arc, float scale) {
    return {scale == 1 ? AnySize() : scale, scale * AnySize(), {Somewhere(arc), Somewhere(arc)}, Somewhere(30)};
}

// An icon comes out a little beside its origin.
Vector2 AnyStart(const CanvasRect& icon) {
    constexpr float ORIGIN_RADIUS = 20;
    return icon.AnchoredPosition() + Vector2(Somewhere(ORIGIN_RADIUS), Somewhere(ORIGIN_RADIUS));
}

Tween Fly(CanvasRect& icon, CanvasRect& destination, Duration duration, Vector2 start, const Straying& straying) {
    CanvasRect& layer = *icon.Parent();
    return Drive(icon, duration,
                 [=, &icon, &layer, end = PlaceOn(layer, destination), goal = Ref(destination)](float t) mutable {
                     if (goal && goal->canvas()) end = PlaceOn(layer, *goal);
                     icon.SetAnchoredPosition(glm::mix(start, end, t) + straying.MoveTo(t, icon.object()));
                 })
        .InRealTime();
}

// What an icon arrives at jumps.
void Bump(CanvasRect& goal, float size) {
    goal.object().SetScale(size);
    ScaleTo(goal.object(), 1, 0.2_s).InRealTime();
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
    constexpr Duration LONGEST = 6_s;
    Vector2 start = Rect().AnchoredPosition();
    if (isExcited) text->SetColor(Constants::COLOR_HIGHLIGHT);
    float tilt = isExcited ? Somewhere(8) : 0, shift = isExcited ? Somewhere(15) : 0;
    Drive(*this, duration,
          [=, this](float t) {
              float aside = shift * ThereAndBack(t, 0.5f, OutSine);
              Rect().SetAnchoredPosition(start + Vector2(aside, distance * OutSine(t)));
              Group().SetAlpha(std::clamp(std::min(t / 0.3f, (0.9f - t) / 0.2f), 0.0f, 1.0f));
              if (!isExcited) return;
              object().SetScale(t < 0.15f  ? 1 + 0.4f * OutBack(t / 0.15f)
                                : t < 0.4f ? 1.4f - 0.4f * InOutSine((t - 0.15f) / 0.25f)
                                           : 1);
              Turn(object(), tilt * ThereAndBack(t, 0.3f, OutSine));
          })
        .InRealTime()
        .Then([this] { Free(); });
    CallLater(*this, std::max(duration, LONGEST), [this] { Free(); }).InRealTime();
}

void UIPopup::FlyTo(CanvasRect& destination, const Flight& flight) {
    Group().SetAlpha(1);
    Fly(Rect(), destination, flight.duration, AnyStart(Rect()), AnyStraying(flight.arc, flight.scale))
        .Then([this, flight, goal = Ref(destination)] {
            if (goal && !IsTweening(goal->object())) Bump(*goal, flight.bump);
            if (goal && flight.hasSound) AudioController::getSingleton().PlayOneOfMany(flight.sound);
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

void UIPopup::FlyTo(Vector2 end, Duration duration, float arc) {
    Group().SetAlpha(1);
    Drive(*this, duration,
          [=, this, start = AnyStart(Rect()), straying = AnyStraying(arc, 1)](float t) {
              Rect().SetAnchoredPosition(glm::mix(start, end, t) + straying.MoveTo(t, object()));
          })
        .InRealTime()
        .Then([this] { Free(); });
}

void UIPopup::RiseAndFlyTo(std::function<CanvasRect*()> destination, std::string icon, float height,
                           const Rising& rising) {
    constexpr float SHRUNK = 0.2f, ARC = 50, BUMP = 2;
    Vector2 start = Rect().AnchoredPosition();
    Duration duration = rising.duration;
    float aside = Somewhere(rising.drift), scale = rising.scale;
    object().SetScale(scale);
    auto fly = [=, this, icon = std::move(icon), destination = std::move(destination)] {
        text->SetText(icon);
        Ref goal = destination();
        if (!goal || !goal->canvas()) return Free();   // its bank is gone or hidden meanwhile
        Straying straying{scale * SHRUNK, scale * AnySize(), {Somewhere(ARC), Somewhere(ARC)}};
        Fly(Rect(), *goal, duration * 0.5, Rect().AnchoredPosition(), straying).Then([this, goal] {
            if (goal) Bump(*goal, BUMP);
            AudioController::getSingleton().PlayOneOfMany("addToBank"_sound);
            Free();
        });
    };
    FadeTo(Group(), 1, duration * 0.5).InRealTime().Then([this, fadeOut = rising.fadeOut] {
        if (fadeOut > Duration()) FadeTo(Group(), 0, fadeOut).InRealTime();
    });
    Drive(*this, duration * 1.5,
          [=, this](float t) { Rect().SetAnchoredPosition(start + Vector2(aside * OutQuad(t), height * OutSine(t))); })
        .InRealTime()
        .Then([=, this] { ScaleTo(object(), scale * SHRUNK, 0.1_s).InRealTime().Then(fly); });
}

void UIPopup::Free() {
    CancelTweens(object());
    object().SetActive(false);
}

}   // namespace game
