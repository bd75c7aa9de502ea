/*
 * Runs one unit's research at a time on saved timers, so levels that fell due unnoticed are
 * completed afterwards as if on time. The item keeps the level and the work stored before the
 * present run; work done since is derived from the timer and written back only by Pause. IsReady
 * binds the manager to the save when the main simulation becomes ready, and ReconcileResearchState
 * then completes what is due or clears a state that cannot run. A change of speed pauses the
 * running unit and runs it again, and needs reconciling first, so that due levels end at the old
 * speed.
 */
#include "research/rules/PredictionMatrixResearchManager.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/TimeTokens.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/Clocks.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "items/ItemInfo.h"
#include "items/ItemMatchers.h"
#include "prestige/rules/AscensionCanisters.h"
#include "research/rules/PredictionMatrix.h"
#include "save/SaveSystem.h"
#include "save/TimerManager.h"

using namespace engine;

namespace game {

using Definitions = PredictionMatrixResearchDefinitions;
using Manager = PredictionMatrixResearchManager;
using Unit = PredictionMatrixUnitType;

namespace {

GameTimer* Timer(std::string_view key = Manager::ResearchTimerKey) { return TimerManager::timers().Find(key); }

int StoredResearch() {
    const int32_t* stored = SaveSystem::statesDictionary().Find(std::string_view(Manager::ActiveResearchStateKey));
    return stored ? *stored : 0;
}

// The number is checked before it is shifted down: 0 and negatives give none, 3 gives the unit
// numbered 2, and a number without a definition gives none as well.
std::optional<Unit> Decode(int stored) {
    if (stored < 1 || !Definitions::TryGet(Unit(stored - 1))) return {};
    return Unit(stored - 1);
}

// The item's progress is left alone, so whoever wants to keep the work of the present run must
// store it before calling this.
void ClearActiveResearch() {
    SaveSystem::statesDictionary().Remove(std::string_view(Manager::ActiveResearchStateKey));
    for (std::string_view key : {Manager::ResearchTimerKey, Manager::CompletionTimerKey})
        TimerManager::timers().Remove(key);
}

// Work is counted in seconds before any speed is applied. An unknown unit has none, which callers
// read as nothing to do.
double WorkOfNextLevel(Unit unit) {
    const auto* definition = Definitions::TryGet(unit);
    return definition ? definition->GetResearchWorkSeconds(Manager::GetLevel(unit), Manager::GetMaximumLevel(unit)) : 0;
}

// Progress comes from the save, so it is not taken as it stands: std::clamp would let NaN through,
// hence the test for finiteness, and 90 stored for a level of 60 counts as 60.
double StoredWork(Unit unit) {
    const ItemInfo* item = Manager::GetItemInfo(unit);
    return item && std::isfinite(item->progress) ? std::clamp(item->progress, 0.0, WorkOfNextLevel(unit)) : 0;
}

// A running level goes evenly from what was stored to all of its work, at whatever speed its timer was started.
double AccumulatedWork(Unit unit) {
    double stored = StoredWork(unit);
    const GameTimer* timer = Decode(StoredResearch()) == unit ? Timer() : nullptr;
    if (!timer) return stored;
    // The fraction of the run that is left. With 100 to do, 20 stored and 40 of 80 seconds left it
    // is 0.5, which makes 60 done. An overdue timer or one without duration gives 0, so all the
    // work counts as done.
    double left = timer->duration > Duration() ? std::max(timer->GetRemainingTime() / timer->duration, 0.0) : 0;
    return std::lerp(WorkOfNextLevel(unit), stored, left);
}

// Multiplies one factor for each owned item with the effect: a production of 0.5 owned twice gives
// 0.5 * 2 + 1 = 2. The matrix units' own items are left out here, because SpeedOf brings in the
// research multiplier separately.
double GetPurchasedPredictionSpeed() {
    double speed = 1;
    for (auto [item, effect] : ItemInfoCacher::GetEffects(EffectMetaType::PREDICTION_MATRIX_RESEARCH_SPEED))
        if (item->OwnsAnyAmountOf() && !Definitions::TryGet(item->type))
            speed *= effect->production * item->owned() + 1;
    return speed;
}

// An earlier start shortens what remains but keeps the duration, on which AccumulatedWork relies
// for its fraction. The start never goes below the zero time point.
void MoveBack(GameTimer* timer, double seconds) {
    if (timer && seconds > 0) timer->startTime = std::max(timer->startTime - Duration::Seconds(seconds), TimePoint());
}

void RefreshUpgradeStats() {
    upgradeStats().MarkStale();
    AscensionCanisters::UpdateBankTotals();
    Calculator::CallOnUpdate();
}

void SaveAndTell() {
    SaveSystem::QueueSaveAtEndOfFrame();
    Manager::ResearchStateChanged.Raise();
}

}   // namespace

Manager& Manager::Instance() {
    static Lasting<Manager> manager;
    return manager;
}

// -- Time

bool Manager::IsReady() {
    if (!GameScene::IsMainSim() || !(playsWithoutFrames || TickController::IsClockReady())) {
        predictionSpeed = 1;
        return saveIsBound = false;
    }
    if (!saveIsBound || boundStart != GameScene::StartCount()) Bind();
    return true;
}

void Manager::Bind() {
    // Set before anything else, because the calls below come back to IsReady and would otherwise
    // bind again without end.
    saveIsBound = true;
    // The unit reported as completed is forgotten only for another start of the simulation, not
    // when the same one becomes ready again.
    if (std::exchange(boundStart, GameScene::StartCount()) != GameScene::StartCount()) completedResearch.reset();
    // Must precede reconciling: levels completed there start their successors with durations
    // computed from this speed.
    predictionSpeed = GetPurchasedPredictionSpeed();
    {
        // Lowers the flag when the block is left, even by an exception, so that only levels
        // completed by this one call pass for those of the absence.
        struct Restoring {
            bool& flag;
            ~Restoring() { flag = false; }
        } restoring{restoringSave = true};
        ReconcileResearchState();
    }
    // The saved timer may have been started at another speed. One that wasn't keeps its start.
    std::optional<Unit> running = ActiveResearch();
    // GetDurationOfRun starts from the work stored before the run, just as the timer did, so an
    // unchanged speed gives an equal duration. The timer exists here, since reconciling clears an
    // active unit that has none. The empty change makes ChangeSpeed merely restart the rest at the
    // present speed.
    if (running && Timer()->duration != GetDurationOfRun(*running)) ChangeSpeed([] {});
    ResearchStateChanged.Raise();
}

// The speed is compared in every frame, but completion is looked for only four times a second.
// Levels are dated by their timers, so the delay does not shift them.
void Manager::Update() {
    constexpr double CompletionPollInterval = 0.25;
    if (!IsReady()) return;
    RefreshPredictionSpeed();
    AdvanceActiveResearchForDebugSpeed();
    if (clocks().RealTime() < nextCompletionPoll) return;
    nextCompletionPoll = clocks().RealTime() + CompletionPollInterval;
    ReconcileResearchState();
}

void Manager::SynchronizeTickResearch() {
    if (IsReady()) ReconcileResearchState();
}

void Manager::RefreshPredictionSpeed() {
    if (!IsReady() || GetPurchasedPredictionSpeed() == predictionSpeed) return;
    // Completes due levels while the old speed is still set. After the change, those that follow
    // in the same pass would get durations of the new speed although they began before it.
    ReconcileResearchState();
    ChangeSpeed([this] { predictionSpeed = GetPurchasedPredictionSpeed(); });
    ResearchStateChanged.Raise();
}

void Manager::RefreshAfterBetaTimeJump() {
    completedResearch.reset();
    RefreshPredictionSpeed();
    TickController::AfterResearchChange();
    RefreshUpgradeStats();
    if (IsReady()) RefreshCompletionTimer();
    ResearchStateChanged.Raise();
}

// The clock already moves the timers by the real frame, so only the surplus is added: at scale 4 a
// frame of 0.02 seconds moves both starts back by 0.06. Moving both keeps the level and the whole
// tier in step.
void Manager::AdvanceActiveResearchForDebugSpeed() {
    if (*Constants::DEBUG_TIME_SCALE <= 1) return;
    double gained =
        (Min(Constants::DEBUG_TIME_SCALE, Constants::MAX_DEBUG_TIME_SCALE).ToDouble() - 1) * clocks().RealDeltaTime();
    for (const char* key : {ResearchTimerKey, CompletionTimerKey}) MoveBack(Timer(key), gained);
}

int Manager::AdvanceActiveResearch(double seconds) {
    // Due levels are completed first, so they are neither counted in the answer nor dated within
    // the advance.
    SynchronizeTickResearch();
    if (!ActiveResearch()) return 0;
    // Ends the time advance after the return value is computed, whichever way the function is
    // left, so the levels completed below fall within it.
    struct Advance {
        explicit Advance(double seconds) { TickController::BeginTimeAdvance(seconds); }
        ~Advance() { TickController::EndTimeAdvance(); }
    } advance(seconds);
    MoveBack(Timer(), seconds);
    int levels = ReconcileResearchState();
    // Needed even when no level was completed: only the level's timer was moved, and the estimate
    // for the tier has to be taken again from it.
    RefreshCompletionTimer();
    SaveSystem::QueueSaveAtEndOfFrame();
    return levels;
}

// Answers how many levels were completed. With a valid unit below its maximum and a timer, it
// waits or completes; remaining time of exactly zero is due. Everything else ends in clearing: a
// missing timer, an invalid number, a unit at its maximum, or a timer without a unit.
int Manager::ReconcileResearchState() {
    int stored = StoredResearch();
    const GameTimer* timer = Timer();
    if (stored == 0 && !timer) return 0;
    std::optional<Unit> unit = Decode(stored);
    if (unit && !IsAtMaximumLevel(*unit)) {
        if (timer) return timer->GetRemainingTime() > Duration() ? 0 : CompleteResearch(*unit);
        LogWarning("Pausing {} Prediction Matrix research because its timer is missing.", NameOf(*unit));
    } else if (!unit && stored != 0) {
        LogWarning("Clearing invalid Prediction Matrix research state value {}.", stored);
    }
    ClearActiveResearch();
    SaveAndTell();
    return 0;
}

// Each level begins at the instant at which the one before it ended, however long ago that is.
int Manager::CompleteResearch(Unit unit) {
    ItemInfo* item = GetItemInfo(unit);
    if (!item) {
        LogError("Cannot complete {} Prediction Matrix research because its ItemInfo is missing.", NameOf(unit));
        ClearActiveResearch();
        SaveAndTell();
        return 0;
    }
    int levels = 0;
    // One pass can complete several levels. If the timer began 30 seconds ago, the level takes 10
    // and the next one 15, they end 20 and 5 seconds ago, and the third is left running with 5
    // seconds behind it.
    for (GameTimer& timer = *Timer(); !IsAtMaximumLevel(unit) && timer.GetRemainingTime() <= Duration(); ++levels) {
        TimePoint instant = timer.startTime + std::max(timer.duration, Duration());
        // Told the instant at which the level ended and called before the item changes, so that
        // the ticks up to then can still see the old level.
        TickController::BeforeResearchChange(instant);
        // The stored work belonged to the level just finished and would otherwise count towards
        // the next.
        item->progress = 0;
        item->SetOwned(GetLevel(unit) + 1);
        TickController::AfterResearchChange();
        // Computed after the level was raised, so it is the whole next level. If the maximum is
        // reached, this timer is removed below.
        timer = {instant, GetCurrentResearchDuration(unit)};
    }
    completedResearch = IsAtMaximumLevel(unit) ? std::optional(unit) : std::nullopt;
    // Clearing comes before RefreshCompletionTimer, which removes the tier's timer only when it
    // finds no active unit.
    if (completedResearch) ClearActiveResearch();
    RefreshUpgradeStats();
    RefreshCompletionTimer();
    SaveAndTell();
    ActiveResearchLeveledUp.Raise();
    return levels;
}

// Goes on from the work that the unit has stored, at the present speed.
void Manager::Run(Unit unit) {
    // The state and the level's timer must both be set before RefreshCompletionTimer, which finds
    // the unit by the one and its remaining time by the other.
    SaveSystem::statesDictionary().Set(ActiveResearchStateKey, int(unit) + 1);
    TimerManager::StartTimer(ResearchTimerKey, GetDurationOfRun(unit));
    RefreshCompletionTimer();
}

// With all work stored the duration is truly zero; the usual computation would give at least a
// millisecond, and the level would not be due at once.
Duration Manager::GetDurationOfRun(Unit unit) const {
    double workLeft = WorkOfNextLevel(unit) - StoredWork(unit);
    return workLeft > 0 ? GetCurrentEffectiveResearchDuration(unit, workLeft) : 0_s;
}

// The work must be read before the state is cleared, because AccumulatedWork looks at the timer
// only for the active unit.
void Manager::Pause(Unit unit) {
    if (ItemInfo* item = GetItemInfo(unit)) item->progress = AccumulatedWork(unit);
    ClearActiveResearch();
}

// The running unit keeps the work that is done, and does the rest at the speed after the change.
void Manager::ChangeSpeed(const std::function<void()>& change) {
    std::optional<Unit> running = ActiveResearch();
    if (running) Pause(*running);
    change();
    if (running) Run(*running);
}

void Manager::RefreshCompletionTimer() {
    if (auto unit = ActiveResearch()) TimerManager::StartTimer(CompletionTimerKey, GetEstimatedTimeToMaximum(*unit));
    else TimerManager::timers().Remove(std::string_view(CompletionTimerKey));
}

// -- What the player does

bool Manager::TryStartResearch(Unit unit) {
    if (!IsReady() || !Definitions::TryGet(unit)) return false;
    // Levels that are due count first, for they may bring this unit to its maximum or end the run
    // of another.
    ReconcileResearchState();
    if (IsAtMaximumLevel(unit)) return false;
    if (!GetItemInfo(unit)) {
        LogError("Cannot start {} Prediction Matrix research because its ItemInfo is missing.", NameOf(unit));
        return false;
    }
    std::optional<Unit> running = ActiveResearch();
    if (running == unit) return true;
    if (running) Pause(*running);
    completedResearch.reset();
    Run(unit);
    // A level whose work is all stored ends at once.
    if (ReconcileResearchState() == 0) ResearchStateChanged.Raise();
    return true;
}

// A level that is overdue at this moment is stored with all its work, and completes as soon as the
// unit is started again.
bool Manager::CancelResearch() {
    std::optional<Unit> running = ActiveResearch();
    if (!running) return false;
    Pause(*running);
    SaveAndTell();
    return true;
}

bool Manager::TryPromote(Unit unit) {
    SynchronizeTickResearch();
    if (!IsReady() || !IsPromotionReady(unit)) return false;
    if (completedResearch == unit) completedResearch.reset();
    // After synchronizing, a unit at its maximum no longer runs, so the one paused here is
    // another, whose speed may depend on the change. Promoting from level 10 of 10 leaves nothing
    // owned under a maximum of 20. The item cannot be null, since a missing one counts as level 0
    // and is never ready.
    ChangeSpeed([unit] {
        TickController::BeforeResearchChange();
        SaveSystem::statesDictionary().Set(GetPromotionStateKey(unit), GetPromotionCount(unit) + 1);
        GetItemInfo(unit)->SetOwned(0);
        GetItemInfo(unit)->progress = 0;
        TickController::AfterResearchChange();
    });
    RefreshUpgradeStats();
    SaveAndTell();
    return true;
}

bool Manager::TryStartNextResearch(Unit currentUnit) {
    std::set<Unit> maxed;
    for (const auto& definition : Definitions::All())
        if (IsAtMaximumLevel(definition.UnitType)) maxed.insert(definition.UnitType);
    std::optional<Unit> next = PredictionMatrix::TryGetNextResearchUnit(currentUnit, maxed);
    return next && TryStartResearch(*next);
}

// -- The state of research

std::optional<Unit> Manager::ActiveResearch() { return IsReady() ? Decode(StoredResearch()) : std::nullopt; }

double Manager::SpeedOf(Unit unit) const {
    return predictionSpeed *
           Definitions::GetApplicableResearchSpeedMultiplier(unit, Definitions::GetCurrentResearchSpeedMultiplier());
}

Duration Manager::GetCurrentEffectiveResearchDuration(Unit unit, double work) const {
    return GetPromotionAdjustedResearchDuration(work, SpeedOf(unit), GetPromotionCount(unit));
}

Duration Manager::GetCurrentResearchDuration(Unit unit) const {
    return Definitions::TryGet(unit) ? GetCurrentEffectiveResearchDuration(unit, WorkOfNextLevel(unit)) : Duration();
}

double Manager::GetCurrentResearchWorkTarget(Unit unit) { return IsReady() ? WorkOfNextLevel(unit) : 0; }

double Manager::GetCurrentCompletedResearchWork(Unit unit) { return IsReady() ? AccumulatedWork(unit) : 0; }

float Manager::GetProgress(Unit unit) {
    double target = GetCurrentResearchWorkTarget(unit);
    return target > 0 ? float(AccumulatedWork(unit) / target) : 0;
}

// Adds the work of the levels behind to that of the present one. With levels of 10, 20 and 30, one
// completed and 5 done on the second, it is 15 / 60 = 0.25.
float Manager::GetProgressToMaximum(Unit unit) {
    const auto* definition = Definitions::TryGet(unit);
    if (!IsReady() || !definition) return 0;
    if (IsAtMaximumLevel(unit)) return 1;
    double done = AccumulatedWork(unit), all = 0;
    for (int level = 0, reached = GetLevel(unit), maximum = GetMaximumLevel(unit); level < maximum; ++level) {
        double work = definition->GetResearchWorkSeconds(level, maximum);
        all += work;
        if (level < reached) done += work;
    }
    return float(done / all);
}

Duration Manager::GetRemainingTime(Unit unit) {
    if (!IsReady() || !Definitions::TryGet(unit)) return {};
    // Only the running unit has a timer to ask; for others the time is computed from the stored
    // work at the present speed.
    if (ActiveResearch() == unit && Timer()) return std::max(Timer()->GetRemainingTime(), Duration());
    return GetCurrentEffectiveResearchDuration(unit, WorkOfNextLevel(unit) - StoredWork(unit));
}

Duration Manager::GetEstimatedTimeToMaximum(Unit unit, Duration remainingTime) {
    const auto* definition = Definitions::TryGet(unit);
    if (!IsReady() || !definition || IsAtMaximumLevel(unit)) return {};
    double speed = CombineResearchSpeedMultipliers(SpeedOf(unit), GetPromotionCount(unit));
    // The time passed in covers the present level, so the sum begins one later: at level 7 of 10
    // it adds the work at levels 8 and 9.
    for (int level = GetLevel(unit) + 1, maximum = GetMaximumLevel(unit); level < maximum; ++level)
        remainingTime += GetEffectiveResearchDuration(definition->GetResearchWorkSeconds(level, maximum), speed);
    return remainingTime;
}

// The unit must have an item. The refinements are written as given and are limited only when
// GetPromotionCount reads them.
void Manager::SetLevel(Unit unit, int level, int refinements) {
    GetItemInfo(unit)->SetOwned(level);
    SaveSystem::statesDictionary().Set(GetPromotionStateKey(unit), refinements);
    SaveSystem::statesDictionary().Set(PredictionMatrix::GetHolderDefinition(unit).claimKey, 1);
}

// Outside the main simulation the timer answers as it was saved.
Duration Manager::GetActiveResearchTimeToMaximum() {
    RefreshPredictionSpeed();
    SynchronizeTickResearch();
    if (IsReady()) RefreshCompletionTimer();
    // Reads the save directly, because ActiveResearch would answer none while the manager is not
    // ready.
    if (!Decode(StoredResearch())) return {};
    return std::max(TimerManager::GetRemainingTime(CompletionTimerKey), Duration());
}

}   // namespace game
