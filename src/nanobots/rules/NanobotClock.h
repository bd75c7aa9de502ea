#pragma once

#include "engine/base/Event.h"
#include "engine/base/Time.h"

namespace game {

class ItemInfo;

enum class BoostTimerStates : int { ACTIVE, COOLDOWN, READY };

// The one clock of all automation: the player starts it, the fleet works, sleeps, and is ready again. It runs on game
// time and outlives every scene; between two runs of the program it lies in the preferences.
class BoostTimerManager {
public:
    static constexpr int TotalCharges = 4;

    BoostTimerStates state = BoostTimerStates::READY;
    double timer = 0;        // seconds left of the run or of the cooldown
    double boostTime = 30;   // how long the run is in all
    int remainingCharges = TotalCharges;

    bool IsRunning() const { return state == BoostTimerStates::ACTIVE && timer > 0; }

    // --- The player's button: starts a run, lets a running fleet change its work, or asks for the recharge.

    void Trigger();
    inline static engine::Event<> OnStarted, OnModeSwitched, OnRechargeWanted;
    // A run that began by itself is over, and there was no cooldown to go back to.
    inline static engine::Event<> OnReadyAtOnce;

    // Ends whatever is under way and leaves the fleet ready. With `autoStart` it sets out in a moment.
    void ResetTimerToActive(bool autoStart);
    void EndRun();   // ends a run early, with the usual cooldown; does nothing without a run

    // --- Cutting the cooldown short (NanobotRecharge.cpp). Outside the cooldown nothing is paid and nothing changes.

    bool DoPlayerNeedRecharge() const { return state == BoostTimerStates::COOLDOWN; }
    // The fleet spends a charge on each recharge. Assistants have two free slots instead, each busy for a while
    // afterwards.
    bool CanRecharge() const;
    engine::Duration UntilNextRecharge() const;   // zero if a recharge is possible now
    static ItemInfo& PremiumRechargeItem();

    enum class Payment { Paid, TooDear, NotNeeded };
    Payment PayForRecharge();     // only takes the Varadodiz
    Payment OnPressedPremium();   // pays, recharges and starts the fleet
    bool OnPressedWatchAd();      // false when no ad began. However it ends, the fleet is ready afterwards.
    void RewardSucess(bool autoStart);
    void SetRemainingCharges(int amount);

    // --- For the room

    void Setup();   // to be called when a simulation starts
    void Step(double seconds);
    void Store() const;   // writes into the preferences

private:
    void SetState(BoostTimerStates next, double seconds);
    void Load();
    void LoadCharges();
    void CountSleep();
    void CountDown(double seconds);
    void ResumeAfterAutoStart();
    void TriggerPrimarySimRebootNanobots();
    void TriggerAssistants();
    void StartRun();

    bool isLoaded = false;
    double prevTimer = 0;                 // the cooldown that an automatic start has interrupted
    std::optional<double> untilTrigger;   // seconds
    engine::TimePoint lastUtc;            // both clocks at the last step
    double lastRealTime = 0;
};

BoostTimerManager& boostTimer();

// The named timer after which the charges are full again.
inline constexpr const char* NanobotChargeCooldownKey = "nanobot_charge_cooldown";

}   // namespace game
