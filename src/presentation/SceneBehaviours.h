#pragma once

#include "engine/scene/SceneObject.h"

// Small components for the objects of a scene.
namespace game {

// Calls a function at every fixed step, and once when this component is enabled.
class FixedUpdateCallback final : public engine::Component {
public:
    std::function<void(FixedUpdateCallback&)> updateCallback;

    void OnEnable() override { OnFixedStep(); }
    void OnFixedStep() override {
        if (updateCallback) updateCallback(*this);
    }
};

// The speed of time for one object, which the object's movements and animations ask for.
class PerObjectTimeScale final : public engine::Component {
public:
    void SetTimeScalar(float scalar) { timeScalar = scalar; }
    float TimeScalar() const { return timeScalar; }

    // The time scale of an object; 1 for an object without this component.
    static float Of(const engine::SceneObject& object) {
        auto* scale = object.Get<PerObjectTimeScale>();
        return scale ? scale->TimeScalar() : 1;
    }

private:
    float timeScalar = 1;
};

}   // namespace game
