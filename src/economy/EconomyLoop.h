#pragma once

#include "core/Cry.h"
#include "core/Singleton.h"
#include "engine/base/Clocks.h"
#include "engine/base/Lock.h"

namespace game {

// Keeps the economy of one scene running: progress bars in every frame, generators in every fixed step. Each simulation
// has one of its own.
class EconomyLoop : public PerfectSingleton<EconomyLoop> {
public:
    // Lets so much game time pass at once, for a player without frames.
    void Advance(double seconds);
    engine::Event<double> OnStep;   // generators have paid for so many seconds

    // Held by a show that takes the whole screen: the economy stands still, and makes up for that time afterwards.
    inline static engine::Lock isHeldUp;
    // What is left of the boost at the time up to which the economy has got.
    static double BoostMinutesLeft();

    // What generators and taps brought during the last whole second.
    const Cry& GeneratorsOfLastSecond() const { return generatorsOfLastSecond; }
    const Cry& TapsOfLastSecond() const { return tapsOfLastSecond; }
    void CountTap(const Cry& payment) { tapsOfThisSecond += payment; }

    // Whether one more tap may count in this second.
    bool AllowTapInput();
    static constexpr int TAP_LIMIT_PER_SECOND = 50;

    // An extinction: keeps the bank empty for so long, but for Varadodiz.
    void KillBank(double seconds) { bankIsKilledFor = seconds; }
    bool IsBankKilled() const { return bankIsKilledFor > 0; }

    // Copies the bank into the items that stand for currencies, for whoever asks for these as for items.
    static void MirrorBank();

    void OnStart() override;
    void OnFrame() override;
    void OnFixedStep() override;

private:
    static bool IsHalted();
    static void NoteHeldUpTime();
    void MakeStepsBehindPanel(double seconds);
    void MakeUpForHeldUpTime();
    void AdvanceGenerators(double seconds);

    double untilStep = engine::Clocks::FIXED_STEP;   // behind a panel, where no fixed steps come
    double untilUpgradeStats = 0;

    Cry generatorsOfLastSecond, generatorsOfThisSecond;
    Cry tapsOfLastSecond, tapsOfThisSecond;
    double secondsOfIncome = 0;

    int taps = 0;   // taps of this second that count
    double secondsOfTaps = 0;

    double bankIsKilledFor = 0;
};

}   // namespace game
