#pragma once

#include "engine/base/Event.h"

namespace game {

// The way to the first reboot: it shows with the flatworm's mission, and opens with the mission that asks for entropy.
class FirstRebootGate {
public:
    enum class State { Hidden, Waiting, Open };
    static void Start();   // reports if the gate can never show, since its mission is missing
    static State CurrentState();
    static double Hurdle();    // the entropy that the gate's mission asks for
    static float Progress();   // the progress of that mission, from 0 to 1

    // Opens the gate as soon as the mission is collected. The mission's own prize is all that the gate has to give.
    static void Step();
    inline static engine::Event<> OnCollected;
};

}   // namespace game
