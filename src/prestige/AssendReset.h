#pragma once

#include "engine/base/Event.h"

namespace game {

// The reboot of reality: the main simulation begins again from nothing, and what is permanent goes with the player.
class AssendReset {
public:
    // The first reboot comes with the flat worm and the entropy of a whole evolution; the others with full canisters.
    static bool CanReboot();

    // All of it in one step, without a show. Between this and StartUniverse::RebootUniverse there is no world: the
    // scene that showed the old one is to be left, and the reality engine is open.
    static void BigResetWithoutTransition();

    // The items are new, and still as if nobody had ever played.
    inline static engine::Event<> OnReset;

private:
    static void ArchivePrimarySimGenerators();
};

}   // namespace game
