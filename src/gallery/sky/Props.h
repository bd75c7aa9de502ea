#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/motion/Curve.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

// Small things for the scenes of the Beyond. Each works by itself.

namespace game {

class DissolveController;
class NodeLabels;

// At a tap, takes the camera to another place of the same view. For a second the player can do nothing else.
class PanCamera final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Vector2 targetPos{0};
    engine::Ref<engine::SceneObject> camEffect;   // shown on the way

    void OnPointerClick(engine::PointerEvent& event) override;

private:
    engine::Routine Pan();

    engine::RoutineHandle panning;
};

// A sign for a part of the Beyond that isn't there yet.
class BeyondComingSoonText final : public engine::Component {
public:
    void OnCreate() override;

private:
    void Write() const;

    NodeLabels* msg = nullptr;
};

// Shows its objects only while the solar garden's camera is far enough away.
class Beyond_Garden_Show_Object_Distance final : public engine::Component {
public:
    // Between the two distances, the dissolve value goes from `minVal` to `maxVal`.
    struct BeyondDissolveParams {
        engine::Ref<DissolveController> dissolve;
        double minDist = 0, maxDist = 1;
        float minVal = 0, maxVal = 1;
    };

    double showDist = 0;
    std::vector<engine::Ref<engine::SceneObject>> objects;
    std::vector<BeyondDissolveParams> dissolves;

    void OnFrame() override;
};

// How much harder later universes would be. Nothing reads this component yet.
class Beyond_Prestige_Manager final : public engine::Component {
public:
    engine::Curve diffCurve;
    engine::Vector2 prestige1Range{0}, prestige2Range{0}, prestige3Range{0};
};

// Marks the place of a supercluster, whose nodes nobody has written down yet.
class Spawn_Supercluster final : public engine::Component {
public:
    struct SuperClusterNode {
        engine::Vector3 pos{0}, scale{0};
    };
};

// Marks an object that belongs on the ground of a planet.
class LteSpawnOnPlanet final : public engine::Component {};

}   // namespace game
