#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"

namespace game {

class Cry;

enum class ASSISTANT_MODE : int { BUYER, EARNER };
enum class AI_MODE : int { OFF, ON };

// The assistants came before the nanobots, and still have the timer in a simulation without a fleet. All of them earn,
// or all of them buy. For tuning they can play the game alone, as the virtual player.
class AssistantGroup {
public:
    // There are two generations of assistants.
    struct Variant {
        // The assistants go along to every view, and the virtual player starts with all that it needs.
        bool followsViews;
        bool forgetsTargets;      // the assistants choose anew every two seconds
        bool scoresItems;         // otherwise an assistant picks an item at random
        bool buysBeforeSwitch;    // the nanobots have one pass before the assistants turn to buying
        bool hasToggle;           // the debug menu can switch the virtual player
        bool advancesDinoRanks;   // the virtual player is given the ranks that a player would have by then
    };
    static const Variant& InService();
    inline static engine::Lasting<bool> useLegacyNanobots = true;

    inline static engine::Lasting<ASSISTANT_MODE> managerMode = ASSISTANT_MODE::EARNER;
    static bool AreBuying() { return *managerMode == ASSISTANT_MODE::BUYER; }
    static bool SwitchBotMode();   // false until they have learnt to buy

    // --- The virtual player

    inline static engine::Lasting<AI_MODE> aiMode = AI_MODE::OFF;
    inline static engine::Lasting<bool> triggingReboot = false;   // assistants stand still
    static bool IsVirtualPlayerOn() { return *aiMode == AI_MODE::ON; }
    static void Toggle();
    static void RestartAITesters();   // gives the virtual player what it needs, and a timer that is ready
    // Missions don't count the time that the virtual player spends on tapping or rebooting.
    static bool HoldsMissionTimers() { return IsVirtualPlayerOn() && (!AreBuying() || triggingReboot); }
    static void FeedIdeas();          // gives ideas for the first research, which nothing else can pay
    static void AdvanceDinoRanks();   // gives ranks for the time that the main simulation has run

    // --- For tests and tools

    static void TurnOnAIMode() { aiMode = AI_MODE::ON; }
};

// Taps three times a second for as long as the assistants earn, with or without any of them in sight.
class AutoTapper {
public:
    void Step(double seconds);   // `seconds` are of real time
    inline static engine::Event<const Cry&> OnTap;

private:
    double timer = -6;   // below 0, so that a scene has time to settle
};

}   // namespace game
