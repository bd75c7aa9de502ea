/*
 * Spreads the taps of the nanobots evenly over the tap interval and pays for them as game time
 * passes. UpdateCount lays out the schedule, and Step pays each tap that has fallen due in a
 * currency drawn for it. Nothing here depends on frames: a long step pays as many taps as several
 * short ones.
 */
#include "nanobots/rules/NanobotTapController.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/TapIncome.h"
#include "engine/base/Random.h"
#include "events/rules/EventRun.h"
#include "events/rules/EventSchedule.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionInteractionProgress.h"
#include "nanobots/rules/NanobotUpgradeStats.h"

namespace game {

using enum CurrencyType;

void NanobotTapController::UpdateCount(int tapCount) {
    // The schedule is built anew only for another count, so repeated calls with the same one don't
    // disturb the turns. A negative count is taken as 0.
    if (size_t count = size_t(std::max(tapCount, 0)); count != nextTapTimes.size()) BuildTapSchedule(count);
}

void NanobotTapController::BuildTapSchedule(size_t count) {
    elapsedTime = 0;
    tapInterval = NanobotUpgradeStats::GetTapInterval();
    nextTapTimes.resize(count);
    // With an interval of 2 s and four tappers, the first taps are due at 0, 0.5, 1 and 1.5 s.
    for (size_t i = 0; i < count; ++i) nextTapTimes[i] = tapInterval * double(i) / double(count);
}

Cry NanobotTapController::Step(double seconds) {
    // A tap on the very end of a step belongs to the next one, however the sums are rounded.
    constexpr double A_HAIR = 1e-7;
    if (nextTapTimes.empty()) return {};
    // The planned times rest on the old interval, so after an upgrade the turns begin again from
    // zero.
    if (NanobotUpgradeStats::GetTapInterval() != tapInterval) BuildTapSchedule(nextTapTimes.size());
    elapsedTime += seconds;

    double power = NanobotUpgradeStats::GetNanobotTapPowerScale();
    int taps = 0;
    Cry paid;
    for (size_t i = 0; i < nextTapTimes.size(); ++i) {
        // Catches up on everything that is due. With an interval of 2 s and a first step of 5 s,
        // the first tapper is paid for 0, 2 and 4 s, and its next tap is at 6 s. Taps are paid
        // tapper by tapper, not in the order of their times.
        for (; nextTapTimes[i] < elapsedTime - A_HAIR; nextTapTimes[i] += tapInterval, ++taps) {
            CurrencyType currency = ResolveTapCurrency();
            paid += TapIncome::Pay(currency, power).amount;
            OnTap.Raise(int(i), currency);
        }
    }
    // Credited in one sum after the loop, not tap by tap.
    PrimaryMissionInteractionProgress::CreditActiveMission("stat_tap_count", taps);
    return paid;
}

CurrencyType NanobotTapController::ResolveTapCurrency() {
    switch (GameScene::Simulation()) {
        case SimulationOrigin::MainSimulation: {
            const ItemInfo* brain = "item_brain_50"_item.OrNull();
            return brain && brain->OwnsAnyAmountOf() && engine::random().Chance(0.5) ? IDEA : ZEZ;
        }
        case SimulationOrigin::Dinosaurs: return DINO;
        case SimulationOrigin::Event: {
            const LTEData* event = LteServer::loadedData();
            // Without a loaded event, two currencies are assumed.
            return ResolveEventTapCurrency(event ? event->currencyCount : 2);
        }
        default: return ZEZ;
    }
}

// The currencies share the taps evenly, and the first has what is left over. The share of a currency that the player
// doesn't earn yet goes to the first, too.
CurrencyType NanobotTapController::ResolveEventTapCurrency(int currencyCount) {
    if (currencyCount < 2 || currencyCount > 4) return ZEZ;
    double share = currencyCount == 3 ? 0.33 : 1.0 / currencyCount;
    // Counts down from the last currency. With three of them, a draw of 0.2 gives place 2, 0.5
    // gives place 1 and 0.7 gives place 0. A draw of 0.995 would give -1, since three shares of
    // 0.33 don't fill the whole, and the maximum turns that into 0.
    int place = std::max(0, currencyCount - 1 - int(engine::random().Value() / share));
    CurrencyType drawn = EventRun::Currencies()[size_t(place)].type;
    bool isEarned =
        Calculator::bank().GetField(SlotOf(drawn)) > 0 && Calculator::IncomePerSecond().GetField(SlotOf(drawn)) > 0;
    return isEarned ? drawn : ZEZ;
}

}   // namespace game
