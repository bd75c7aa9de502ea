#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/scene/SceneObject.h"

// Small things that objects of a scene do.
namespace game {

// Calls somebody back at every fixed step, and once when it is enabled.
class FixedUpdateCallback final : public engine::Component {
public:
    std::function<void(FixedUpdateCallback&)> updateCallback;

    void OnEnable() override { OnFixedStep(); }
    void OnFixedStep() override {
        if (updateCallback) updateCallback(*this);
    }
};

// How fast time goes for one object: its movements and animations ask for it.
class PerObjectTimeScale final : public engine::Component {
public:
    void SetTimeScalar(float scalar) { timeScalar = scalar; }
    float TimeScalar() const { return timeScalar; }

    // 1 for an object without one.
    static float Of(const engine::SceneObject& object) {
        auto* scale = object.Get<PerObjectTimeScale>();
        return scale ? scale->TimeScalar() : 1;
    }

private:
    float timeScalar = 1;
};

// Stays where another object is, once all others have moved.
class PlaceAtObjectLate final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> target;

    void OnAfterFrame() override {
        if (target) object().SetWorldPosition(target->WorldPosition());
    }
};

// Keeps its distance to another object, or takes its place and rotation. While that one is hidden it does what it does
// by itself, such as bobbing up and down.
class TransformFollowTarget final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> targetObj;
    engine::Ref<engine::Component> sinMove;
    bool matchRotation = false;

    void OnStart() override;
    void OnFrame() override;

private:
    glm::vec3 offset{0};
};

// A click shows or hides another object.
class ToggleGameObject final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<engine::SceneObject> target;

    void OnPointerClick(engine::PointerEvent&) override {
        if (target) target->SetActive(!target->IsActive());
    }
};

}   // namespace game
