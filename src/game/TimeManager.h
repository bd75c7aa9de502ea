#pragma once

#include "core/Cry.h"
#include "core/Singleton.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "items/ItemTypes.h"

namespace game {

class ItemInfo;

// Income of an absence that was worked out and not yet paid. It is saved, so that nothing that was earned is lost.
struct PendingOfflineIncome {
    double seconds = 0;            // how much of the present absence it covers
    Cry amount;
    double boostSecondsLeft = 0;   // of the boost, after those seconds
    double offeredSeconds = 0;     // the absences that the player was already shown: the present one isn't among them
};

// When the player was last seen in a simulation.
struct TimeManagerKeys {
    SimulationOrigin world;
    std::string idleDateKey, boostKey, pendingKey;   // their names in the save
    std::optional<engine::TimePoint> idleAway;       // UTC; none before the first time
    double boostAway = 0;                            // minutes of the ad boost that were left then
    std::optional<PendingOfflineIncome> pendingIncome;
};

// The game's clock. There is one for the whole run of the program: it counts play time, ticks for others, and notices
// when the player was away.
class TimeManager : public PerfectSingleton<TimeManager> {
public:
    static constexpr double TIME_NEEDED_FOR_IDLE = 140;       // seconds away before anything is paid for them
    static constexpr double CAP_BACKGROUND_IDLE = 31536000;   // a year: the longest absence that is paid
    static constexpr double MAXDAYS = 9670190;                // where play time stops growing
    static constexpr const char* AstronomyClaimTimer = "BeyondAstronomyClaim";

    // Played, and away while the main simulation was the last one; each in all, and since the last reboot.
    engine::Duration totalTimePlayed, totalTimeCurSim, offlineTime, offlineTimeCurSim;
    engine::Duration statFastestTime2Sing;   // the fastest run to the singularity; zero before the first
    engine::Duration totalTime() const { return totalTimePlayed + offlineTime; }
    engine::Duration totalCurSim() const { return totalTimeCurSim + offlineTimeCurSim; }

    static inline float speedFactor = 1;        // perSecond comes this much more often
    static inline bool pauseSimTimer = false;   // play time stands still, as during a reboot
    engine::Event<> perSecond, perSecondRealtime;

    TimeManagerKeys mainKeys{SimulationOrigin::MainSimulation, "PlayDate", "boostTimeLeft", "pendingIncome", {}, 0, {}};
    TimeManagerKeys dinoKeys{SimulationOrigin::Dinosaurs, "DinoDate", "dinoBoostTimeLeft", "dinoPendingIncome", {}, 0, {}};
    TimeManagerKeys beyondKeys{SimulationOrigin::Beyond, "BeyondDate", "beyondBoostTimeLeft", "beyondPendingIncome", {}, 0, {}};
    TimeManagerKeys eventKeys{SimulationOrigin::Event, "EventDate", "eventBoostTimeLeft", "eventPendingIncome", {}, 0, {}};
    TimeManagerKeys& currentKeys();   // of the running simulation
    template <class Self>
    static auto AllKeys(Self& self) { return std::array{&self.mainKeys, &self.dinoKeys, &self.beyondKeys, &self.eventKeys}; }

    // A new run of the main simulation begins.
    void ResetSimTimer();
    // The player is here, now.
    void ResetIdleTimer();
    // How long the player has been away; less than zero when the computer's clock was set back.
    engine::Duration Absence();

    using SaveTexts = engine::OrderedMap<std::string, std::string>;
    void StoreTo(SaveTexts& customVars) const;
    // What the save lacks starts over: the player counts as here.
    void LoadFrom(const SaveTexts& customVars);

    void OnCreate() override { object().KeepAcrossScenes(); }
    void OnFrame() override;

private:
    void CountPlayTime(double seconds);

    double internalTimer = 0, internalTimerReal = 0;   // towards the next tick of each event
};

}   // namespace game
