#pragma once

#include "engine/scene/Routine.h"

namespace game {

// What the player sees of a reboot: the question, how a world ends, and the way to the next scene. What counts happens
// in AssendReset, in one step; a player who leaves before that finds the run unchanged.
class RebootSequence {
public:
    // Asks whether to reboot, and tells what that pays, takes and leaves. Nothing happens with too few fills.
    static void PressRebootButton();

    // Lets `ending` play, unless a world is ending already or the game can't be saved. True if it does.
    static bool EndWorldWith(engine::Routine (*ending)());
    static bool IsUnderWay();
    // Glitches tear the picture more and more, until it is black.
    static engine::Routine GoOut(engine::Duration duration);

    // Resets, and then leaves the scene. The flags say whether the transition is skipped, and whether the reboot's
    // screen comes first.
    static void AscensionSaveCommand(bool skipReboot, bool playAscensionCutscene);
    // What AscensionSaveCommand does after the reset.
    static void LeaveScene(bool skipReboot, bool playAscensionCutscene);
    static std::string GetRebootGeneratorString();
};

}   // namespace game
