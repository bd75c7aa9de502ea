#pragma once

#include "story/screens/DialogueScreen.h"

// What the semblance says between two universes, over the whole screen. Each routine ends when its screen is gone.

namespace game {

// The dialogue of the player's rank, and then its objective.
class TransitionUIBeyond final : public DialogueScreen {
public:
    static engine::RoutineHandle Load();
};

class TransitionUIBeyondCheckPoint final : public DialogueScreen {
public:
    static engine::RoutineHandle Load(int checkPointIndex);
};

// The old universe is put away, in five lines. The game stands still meanwhile.
class TransitionUIBeyondShutDown final : public engine::Component {
public:
    static engine::RoutineHandle Load();

private:
    engine::Routine Run();
};

}   // namespace game
