#pragma once

#include "engine/base/Event.h"
#include "save/SavedValue.h"

namespace game {

// The reboot of reality: the main simulation begins again from nothing, and what is permanent goes with the player.
class AssendReset {
public:
    // The first reboot has a gate; the others come with enough fills.
    static bool CanReboot();
    // Whether a reboot is possible and recommended. The first reboot always is; a later one is if it pays for a
    // suggestion.
    static bool IsRecommended();

    // Resets in one step, without a show. From here until RebootUniverse there is no world: the scene that showed the
    // old one is to be left, and the reality engine is open.
    static void BigResetWithoutTransition();
    // Starts the new world's clocks, gives the world what upgrades let it begin with, and saves.
    static void RebootUniverse();

    // Raised when the items are new, and still as for a new player.
    inline static engine::Event<> OnReset;

    // What the recovery has yet to show after the first crash. Both flags are set before the reset, and saved with it.
    inline static SavedValue<bool> pendingBrokenChamber{"pendingBrokenChamber"};
    inline static SavedValue<bool> pendingNanobotTutorial{"pendingNanobotTutorial"};
    static void LeaveBrokenChamber();          // the chamber is repaired: the first nanobot is next
    static void HandOverToNanobotTutorial();   // does nothing if the player has a nanobot already

private:
    static void ArchivePrimarySimGenerators();
};

}   // namespace game
