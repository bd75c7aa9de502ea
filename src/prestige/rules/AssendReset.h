#pragma once

#include "engine/base/Event.h"

namespace game {

// The reboot of reality: the main simulation begins again from nothing, and what is permanent goes with the player.
class AssendReset {
public:
    // The first reboot comes with the flat worm and the entropy of a whole evolution; the others with full canisters.
    static constexpr double ENTROPY_OF_THE_FIRST_REBOOT = 15'000'000;
    static bool CanReboot();
    // The player can reboot, and had better: the first reboot is always worth it, the others for what their canisters
    // pay.
    static bool IsRecommended();

    // All of it in one step, without a show. Between this and StartUniverse::RebootUniverse there is no world: the
    // scene that showed the old one is to be left, and the reality engine is open.
    static void BigResetWithoutTransition();

    // The items are new, and still as if nobody had ever played.
    inline static engine::Event<> OnReset;

    // -- For the player to see (RebootShow.cpp)

    // Asks whether to reboot, and tells what that pays, takes and leaves. Once at a time, and not before it can be
    // done.
    static void PressRebootButton();
    static void ShowRebootSequence(const std::string& header, const std::string& body, const std::string& picture = "");
    // The world goes out, and the reality engine comes.
    static void TriggerAscensionReboot();

private:
    static void ArchivePrimarySimGenerators();
};

}   // namespace game
