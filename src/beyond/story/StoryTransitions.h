#pragma once

#include "chamber/semblance/DialogueScreen.h"

// Full screens on which the semblance speaks between two universes. Each routine ends when its screen is gone.

namespace game {

// The dialogue of the player's rank, and then its objective.
class TransitionUIBeyond final : public DialogueScreen {
public:
    static engine::RoutineHandle Load();

private:
    void OnClosed() override;
};

class TransitionUIBeyondCheckPoint final : public DialogueScreen {
public:
    static engine::RoutineHandle Load(int checkPointIndex);

private:
    void OnFadingOut() override { sceneComplete = true; }
};

// Tells in five lines how the old universe is shut down. The game stands still meanwhile.
class TransitionUIBeyondShutDown final : public engine::Component {
public:
    static engine::RoutineHandle Load();

private:
    engine::Routine Run();
};

}   // namespace game
