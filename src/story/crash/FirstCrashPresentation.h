#pragma once

#include "engine/scene/Routine.h"
#include "story/crash/CrashCamera.h"
#include "story/crash/CrashSemblance.h"

namespace game {

// The terminus chamber as the stage of the first crash, or of its repair. The chamber is in view when it begins. At its
// end, however early, all is as the chamber would have it by itself, and a camera that it still leads is back where it
// was found.
class FirstCrashPresentation {
public:
    // What the stage lacks, by name; none if it can play there.
    static std::optional<std::string> MissingPiece(const GameViewMapRoom& chamber);

    explicit FirstCrashPresentation(GameViewMapRoom& chamber);
    ~FirstCrashPresentation();
    FirstCrashPresentation(const FirstCrashPresentation&) = delete;

    void ShowWreck();   // how the crash ends and the repair begins
    void Finish();      // the room is rebuilt, and the player's again; only the semblance is still staged

    const engine::Ref<GameViewMapRoom> Chamber;
    // Each part gives back what it took when it is reset.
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
