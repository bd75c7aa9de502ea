#pragma once

// Classes call the semblance Ruzizuded.

#include "engine/scene/Component.h"

namespace engine {
class Camera;
class ParticleSystem;
}   // namespace engine

namespace game {

class RuzizudedAvatar;

// The semblance welcomes a player whose save comes from the time before reboots, and then lets the world in.
class RuzizudedCutscene final : public engine::Component {
public:
    static RuzizudedCutscene& Show(engine::Scene& scene);   // the cutscene removes itself at its end

    // --- For tests and tools

    static void TestCutscene1();

private:
    engine::Routine Cutscene1();
    engine::Routine ComeThrough();

    engine::Ref<engine::SceneObject> contents;
    engine::Ref<engine::Camera> cam;
    engine::Ref<engine::ParticleSystem> ps;
    engine::Ref<RuzizudedAvatar> ruzizuded;
};

// The semblance meets the player above the reality engine, explains the engine, and leads the camera down to it.
class RealityEngineRuzizudedCutscene {
public:
    // Called between two worlds. The cutscene plays for a player who has never started the engine; `then` follows in
    // any case.
    static void PlayOnFirstVisit(std::function<void()> then);

    // --- For tests and tools

    static void TestCutscene1();

private:
    static engine::Routine Cutscene1();
};

}   // namespace game
