#pragma once

#include "tree/cinema/IntroScript.h"

namespace game {

// The semblance tells what the skull from the rock holds. This story has the scene "Cut_Dino_Intro" to itself.
class DinoIntroScript final : public IntroScript {
public:
    void Skip() override;
    void OnCreate() override;
    void OnStart() override { talking = StartRoutine(Talk()); }

private:
    void Boot() override;
    engine::Routine Talk();

    engine::RoutineHandle talking;
};

// When the garden has come apart, the semblance rises in its place and says what has become of the dinosaurs. Then the
// simulation is loaded anew.
class CutSceneDinoEndingController final : public IntroScript {
public:
    static engine::SceneObject& Make(engine::SceneObject& world);

    void OnStart() override { StartRoutine(Talk()); }

private:
    void Boot() override;
    engine::Routine Talk();
};

}   // namespace game
