#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/scene/SceneObject.h"

namespace game {

// Keeps its object where another object is, once all others have moved.
class PlaceAtObjectLate final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> target;

    void OnStart() override;
    void OnAfterFrame() override {
        if (target) object().SetWorldPosition(target->WorldPosition());
    }
};

// Keeps its object's distance to another object, or takes over the other's place and direction. While the other object
// is hidden, this one moves by itself, for example up and down.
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
