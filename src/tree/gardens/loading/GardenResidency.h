#pragma once

#include "core/GameViewID.h"

namespace engine {
class Mortal;
}

namespace game {

class GameView;

// On a machine with little memory, only the gardens that were visited last keep their creatures. The others make
// theirs again when they are shown.
class GardenResidency {
public:
    static constexpr size_t ResidentGardenCap = 3;
    static constexpr double SweepDelaySeconds = 2, MinSecondsBetweenSweeps = 30, LoadCompleteTimeoutSeconds = 60;

    static void Install(const engine::Mortal& run);
    static void NotifyViewLoaded(GameView& view);
    static void NotifyGardenBackgroundLoaded(GameViewID id);

    static bool Evict(GameView& view);   // false if the garden had nothing to let go
    // Works on any machine; returns how many creatures were let go.
    static int EvictAllExceptCurrentView(bool queueSweep);
    static void QueueSweep(std::string reason);   // does nothing while a sweep waits
};

}   // namespace game
