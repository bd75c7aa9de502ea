#pragma once

#include "core/Cry.h"
#include "engine/base/Event.h"
#include "engine/base/Lock.h"

// Bursts and time warps, which Varadodiz buy. Each purchase pays, credits and saves in one step.
namespace game {

// Twenty minutes of entropy or of ideas at once.
class CurrencyBurst {
public:
    static constexpr double PRICE = 4;

    // The amount is cut to its two leading digits, and is 100 at least.
    static BigNumber CurrentPayOut(CurrencyType currency);
    // Before anything earns the currency, a burst is worth less than a few clicks.
    static bool BringsSomething(CurrencyType currency);
    // What was paid out; none when it brings nothing or the player has too few Varadodiz.
    static std::optional<BigNumber> Buy(CurrencyType currency);
};

// A jump forward in time, which pays the income of the time that was skipped. The texts call it the time flux.
class TimeWarp {
public:
    static constexpr double PRICE = 10;
    static constexpr int CHARGES = 4;   // each comes back in a quarter of an hour

    struct Result {
        Cry earned;
        double hours = 0;
        int predictions = 0;   // how many predictions the prediction matrix has finished in that time
    };
    // Everything is paid and saved.
    inline static engine::Event<const Result&> OnWarped;
    // Held from the start of a warp's show to its end. Meanwhile the HUD doesn't move and assistants buy nothing.
    inline static engine::Lock timeWarpInProgress;

    static bool AreLimited();   // in an event a warp skips an hour, and needs a charge
    static double Hours();
    static bool BringsSomething();   // an income, or progress of a prediction
    static bool IsAvailable();       // a warp brings something, and there is a charge
    static int ChargesLeft();
    static engine::Duration UntilNextCharge();   // zero while there is a charge

    // False, and nothing happens, when no warp is available or the player has too few Varadodiz.
    static bool Buy();
    static void FreeClaim(double hours = 1);
};

}   // namespace game
