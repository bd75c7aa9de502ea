#pragma once

#include "engine/scene/Routine.h"

namespace game::AITreeGen {

// The routines of a class that is no component. They are stopped together, at the latest when their owner goes.
class Errands {
public:
    Errands() = default;
    Errands(const Errands&) = delete;
    ~Errands() { StopAll(); }

    void Start(engine::Routine routine) {
        engine::RoutineHandle started = engine::StartRoutine(std::move(routine));
        std::erase_if(running, [](const engine::RoutineHandle& each) { return !each.IsRunning(); });
        running.push_back(started);
    }
    void StopAll() {
        for (engine::RoutineHandle& each : std::exchange(running, {})) each.Stop();
    }

private:
    std::vector<engine::RoutineHandle> running;
};

}   // namespace game::AITreeGen
