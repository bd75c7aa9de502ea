#pragma once

#include "engine/scene/Template.h"

namespace engine {
class Animator;
class MeshRenderer;
class ParticleSystem;
class SpriteRenderer;
}   // namespace engine

namespace game {

class CameraHandlerTarget;
class ChamberFleet;
class LightData;
class RuzizudedAvatar;

// The parts of the terminus chamber, which ChamberScenery.cpp builds and the sequences in the chamber move.
struct ChamberParts {
    using Object = engine::Ref<engine::SceneObject>;

    // Before the breach: two rows of old panels, close by.
    std::vector<Object> phase1PanelsUpper, phase1PanelsLower;
    // After the breach: a wall that is one mesh of separate pieces, and its frame.
    Object phase2Panels, phase2Frame;

    // The hardware that holds the sphere, and the clip that unfolds the hardware.
    Object topHardware, botHardware;
    engine::Ref<engine::MeshRenderer> beam, topCone, botCone, holosphere;
    engine::Ref<engine::SpriteRenderer> beamOpeningT, beamOpeningB;
    engine::Ref<engine::ParticleSystem> beamParticles;
    engine::Ref<engine::Animator> hardwareUpgradeClip;

    Object glassContainer;   // holds nodes and lines
    Object story;            // the words about the chamber, above all nodes

    // The middle of the chamber: the ball, and the spinning parent of the heads that take its place.
    Object ruzizudedHolder, ruzizudedPhaseRotator;
    engine::Ref<RuzizudedAvatar> ruzizuded;
    engine::Template crashRuzizuded;   // the head as the crash leaves it
    engine::Ref<ChamberFleet> fleet;   // the fleet is hidden at first

    engine::Ref<LightData> lighting;
    engine::Ref<CameraHandlerTarget> overview;   // the target for the whole room, which a tap on empty space selects

    void Build(engine::SceneObject& room);
};

}   // namespace game
