#pragma once

#include "core/Cry.h"

namespace game {

// The way to the first reboot: it shows with the flatworm's mission, and opens with the mission that asks for entropy.
class FirstRebootGate {
public:
    static constexpr double PRIZE = 5;   // Varadodiz, once for a save

    enum class State { Hidden, Waiting, Open };
    static State CurrentState();
    static double Hurdle();    // the entropy that the gate's mission asks for
    static float Progress();   // the progress of that mission, from 0 to 1

    // Pays the prize as soon as the mission is collected. A player who has rebooted without it gets none.
    static void Step();
    inline static engine::Event<> OnCollected;
};

}   // namespace game
