#pragma once

#include "engine/canvas/Pointers.h"

namespace game {

// One of the five things that the guest narrator has left in the gardens. It floats in a ring of light, with a small
// moon around it. A tap bursts it and lets the narrator speak. Who hears him out earns its achievement, and then the
// thing is gone.
class NarratedObject final : public engine::Component, public engine::PointerClickHandler {
public:
    // `key` is "ach_halvard_1" to "ach_halvard_5"; content/tables/narrator.txt has their figures, voices and links.
    static engine::SceneObject& Add(engine::SceneObject& garden, const std::string& key, engine::Vector3 place);
    static void ShowReplayPopup(const std::string& key);

    void OnCreate() override { OnFixedStep(); }
    void OnFixedStep() override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnDisable() override;

private:
    engine::Routine Unlock();

    std::string objectID;
    engine::Ref<engine::SceneObject> looks, burst;
    engine::RoutineHandle unlocking;
};

// Leads its `orbiter` in a circle around its own place.
class Orbit final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> orbiter;
    float orbitRadius = 1.25f, degreesPerSecond = 90, startAngle = 0;
    bool faceTravelDirection = true, useUnscaledTime = true;
    engine::Vector3 modelRotationOffset{0};

    void OnEnable() override;
    void OnAfterFrame() override;

private:
    void Place();
    float angle = 0;
};

}   // namespace game
