#pragma once

#include "chamber/crash/CrashCamera.h"
#include "chamber/crash/CrashEffects.h"
#include "chamber/crash/CrashSemblance.h"
#include "engine/scene/Routine.h"

namespace game {

// The terminus chamber as the stage of the first crash, or of its repair. The chamber is in view when the stage begins.
// When the stage ends, however early, the chamber looks as it does by itself, and the camera is back where it was
// found, unless it has been let go before.
class FirstCrashPresentation {
public:
    // What the stage lacks, by name; none if it can play there.
    static std::optional<std::string> MissingPiece(const GameViewMapRoom& chamber);

    explicit FirstCrashPresentation(GameViewMapRoom& chamber);
    ~FirstCrashPresentation();
    FirstCrashPresentation(const FirstCrashPresentation&) = delete;

    void ShowWreck();   // shows the chamber as the crash leaves it and the repair finds it
    void Finish();      // gives the rebuilt room back to the player; only the semblance is still staged

    const engine::Ref<GameViewMapRoom> Chamber;
    // A part that is reset gives back what it took.
    std::optional<CrashEffects> effects;
    std::optional<CrashCamera> camera;
    std::optional<CrashNodes> nodes;
    std::optional<CrashWalls> walls;
    std::optional<CrashSemblance> semblance;

private:
    void AfterFrame();

    CrashCamera::Pose cameraBefore;
    engine::Ref<engine::Component> follower;
};

// Calls `step` in every frame for so many seconds of real time, with the time that has passed.
engine::Routine EachFrame(float seconds, std::function<void(float)> step);

}   // namespace game
