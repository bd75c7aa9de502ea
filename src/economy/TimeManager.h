#pragma once

#include "core/Cry.h"
#include "core/Singleton.h"
#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "engine/base/OrderedMap.h"
#include "items/ItemTypes.h"

namespace game {

// Income of an absence that was worked out and not yet paid. It is saved, so that nothing that was earned is lost.
struct PendingOfflineIncome {
    double seconds = 0;   // how much of the present absence it covers; 0 when that is over
    Cry amount;
    double boostSecondsLeft = 0;   // what is left of the boost after those seconds
    double offeredSeconds = 0;     // earlier absences whose income waits, too
    double boostedSeconds = 0;     // how many of those were boosted
};

// Time in which a show kept the economy still. The economy makes up for it once the show has ended, also if the game
// was closed meanwhile.
struct HeldUpTime {
    double seconds = 0;
    double boostSecondsLeft = 0;   // what was left of the boost when that time began
};

// When the player was last seen in a simulation.
struct TimeManagerKeys {
    SimulationOrigin world;
    std::optional<engine::TimePoint> idleAway{};   // when the player left, in UTC; none before the first time
    // The latest instant that was played or paid for. A clock that jumps back and forth passes the same hours again.
    std::optional<engine::TimePoint> paidUntil{};
    double boostAway = 0;   // minutes of the ad boost that were left at idleAway
    std::optional<PendingOfflineIncome> pendingIncome{};
    HeldUpTime heldUp{};

    double BoostSecondsLeft() const;
};

// The game's clock. There is one for the whole run of the program: it counts play time, ticks for others, notices when
// the player was away, and keeps what was earned meanwhile until the player takes it.
class TimeManager : public PerfectSingleton<TimeManager> {
public:
    static constexpr double TIME_NEEDED_FOR_IDLE = 140;       // seconds away before anything is paid for them
    static constexpr double CAP_BACKGROUND_IDLE = 31536000;   // a year: the longest absence that is paid
    static constexpr double MAXDAYS = 9670190;                // where play time stops growing

    // --- Time played, and time away while the main simulation was the last one open. "CurSim": since the last reboot.

    engine::Duration totalTimePlayed, totalTimeCurSim, offlineTime, offlineTimeCurSim;
    engine::Duration totalTime() const { return totalTimePlayed + offlineTime; }
    engine::Duration totalCurSim() const { return totalTimeCurSim + offlineTimeCurSim; }
    inline static engine::Lasting<bool> pauseSimTimer = false;   // play time stands still, as during a reboot
    void ResetSimTimer();                                        // a new run of the main simulation begins

    engine::Duration statFastestTime2Sing;   // the fastest run to the singularity; zero before the first
    // A run has reached the singularity. Tells how long the run took, and the record before it (zero for none).
    engine::Event<engine::Duration, engine::Duration> OnSingularityReached;

    // --- Ticks

    engine::Event<> perSecond, perSecondRealtime;
    inline static engine::Lasting<float> speedFactor = 1;   // perSecond comes this much more often

    // --- Absences of the player

    // Notes that the player is here now.
    void ResetIdleTimer();
    // How long the player has been away; less than zero when the computer's clock was set back.
    double AbsentSeconds();
    // How much of the absence hasn't been paid for.
    double UnpaidSeconds();
    // The player has just come back: the next check works out what the absence has earned.
    bool IsAbsenceDue() { return UnpaidSeconds() > TIME_NEEDED_FOR_IDLE; }
    engine::Event<double> OnIdleCheck;   // raised every two seconds, with AbsentSeconds
    // An absence of so many seconds ends; its income is worked out next.
    engine::Event<double> OnReturnFromIdle;
    // The income of an absence of so many seconds waits to be taken. With 0 it has waited since the game was closed.
    engine::Event<double> OnWelcomeBack;
    // What the player can take: null when there is nothing.
    const PendingOfflineIncome* OfferedIncome() const;
    int BoostedPercent() const;   // how much of the absences that it is for was boosted
    // Pays what waits, several times over if the player doubled it. A second call has nothing left to pay.
    void TakeOfflineIncome(double times = 1);
    // The player has taken the income, or nothing waits for them at the start. Its listeners are called once.
    static inline engine::Event<> OnIdleIncomeCollected;
    inline static engine::Lasting<bool> initIncomeCheckOver = false;

    // The income of an absence. While the player is away only a part of the main simulation's income goes on, and
    // boosted seconds count twice.
    Cry CalculateOfflineIncome(double seconds, double boostSecondsLeft) const;
    static float offlineProdRate();

    // --- Ads that fill the screen: nothing is produced meanwhile, and up to five minutes of it are paid afterwards

    static constexpr double MaxAdIncomeSeconds = 300;
    void BeginAdIncome();
    void EndAdIncome();
    bool IsAdIncomeActive() const { return ad.has_value(); }
    static double AdProductionSeconds(double seconds, double boostSecondsLeft);

    // --- Each simulation has keys of its own

    TimeManagerKeys mainKeys{SimulationOrigin::MainSimulation}, dinoKeys{SimulationOrigin::Dinosaurs};
    TimeManagerKeys beyondKeys{SimulationOrigin::Beyond}, eventKeys{SimulationOrigin::Event};
    TimeManagerKeys& currentKeys();   // those of the running simulation
    const TimeManagerKeys& currentKeys() const { return const_cast<TimeManager*>(this)->currentKeys(); }

    using SaveTexts = engine::OrderedMap<std::string, std::string>;
    void StoreTo(SaveTexts& customVars) const;
    // A value that the save lacks starts over: the player counts as here.
    void LoadFrom(const SaveTexts& customVars);

    void OnCreate() override { object().KeepAcrossScenes(); }
    void OnFrame() override;

private:
    template <class Self>
    static auto AllKeys(Self& self) {
        return std::array{&self.mainKeys, &self.dinoKeys, &self.beyondKeys, &self.eventKeys};
    }
    void Tick(double seconds);
    void CountPlayTime(double seconds);
    void CheckTime2Singularity();
    void UpdateIdleStatus();
    void WelcomeBack(double seconds);
    void CoverAbsence(double seconds);
    void Offer(double seconds);
    static void EndIdleIncome();

    double internalTimer = 0, internalTimerReal = 0;   // time towards the next tick of each event
    double untilIdleCheck = 0;
    bool isOffered = false;   // the waiting income was offered since it was earned or loaded
    enum class SingularityRun { Unknown, UnderWay, Over } singularityRun = SingularityRun::Unknown;

    struct AdWindow {
        int64_t simulation;   // GameScene::StartCount when the ad began: another simulation is paid nothing for it
        double startedAt;     // on a clock that nobody can set
        engine::TimePoint startedUtc;
        double awaySeconds;   // how long the player had been away before the ad
        double boostSecondsLeft;
        Cry baseIncomePerSecond;   // without the boost
    };
    std::optional<AdWindow> ad;
};

}   // namespace game
