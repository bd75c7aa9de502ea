#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Pointers.h"

// Components that hide what no player shall see, or let it fade.
namespace game {

// Hide their own object: two at its first frame, the others as it is made.
class HideOnAwake : public engine::Component {
public:
    void OnStart() override { object().SetActive(false); }
};
class HideOnMobile final : public HideOnAwake {};
class ShowOnlyInEditor : public engine::Component {
public:
    void OnCreate() override { object().SetActive(false); }
};
class DeactivateOnMobile final : public ShowOnlyInEditor {};

// Hides all that stands on its object.
class HideAllChild final : public engine::Component {
public:
    void OnCreate() override {
        for (auto& child : object().Children()) child->SetActive(false);
    }
};

// Hides another object at a click.
class HideEventStoreBtn final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<engine::SceneObject> go;

    void OnPointerClick(engine::PointerEvent&) override {
        if (go) go->SetActive(false);
    }
};

// Fades a group between two strengths for ever.
class CanvasGroupTweener final : public engine::Component {
public:
    engine::Ref<engine::CanvasGroup> canvasGroup;
    float alphaFrom = 1, alphaTo = 0.3f;
    engine::Duration duration = engine::Duration::Seconds(1);

    void OnStart() override { StartTween(); }
    void StartTween() {
        if (!canvasGroup) return;
        canvasGroup->SetAlpha(alphaFrom);
        currentTween = engine::FadeTo(*canvasGroup, alphaTo, duration).PingPong();
    }
    void UpdateTweenValues(float newFrom, float newTo, engine::Duration newDuration) {
        alphaFrom = newFrom;
        alphaTo = newTo;
        duration = newDuration;
        StartTween();
    }

private:
    engine::Tween currentTween;
};

}   // namespace game
