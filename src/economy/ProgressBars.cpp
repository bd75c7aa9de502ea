/*
 * Moves the progress bars of the running simulation forward by a span of time and pays for the
 * cycles that they complete. `AdvanceProgressBarSystem` changes the bars, while
 * `CalculateAddedProgIncome` makes the same kind of count as a forecast and leaves their progress
 * alone. Both measure time through `CyclesAfter`, and the income per second is that forecast
 * averaged over a window.
 */
#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "items/ItemIncome.h"
#include "items/ItemMatchers.h"

namespace game {

namespace {

template <class Call>
void ForEachBar(Call call) {
    for (ItemInfo* bar : ItemInfoCacher::GetSimOriginProgressBars(GameScene::Simulation())) call(*bar);
}

// Whether the bar runs on by itself. The others wait for the player after each cycle.
bool IsAutomatic(const ItemInfo& bar) { return bar.readIncomeMultiplier() > 0; }

// How many cycles are done after so many seconds, counted from the begin of the present one.
BigNumber CyclesAfter(const ItemInfo& bar, double seconds) {
    // With a progress of 0.25 and a cycle of 4 seconds, 10 seconds give 2.75: two full cycles, and
    // 0.75 of the next. A clock of 0 gives no cycles instead of a division by zero.
    BigNumber cycle = bar.GetClock();
    return cycle > 0 ? bar.progress + seconds / cycle : 0;
}

double Boost() { return 1 + Constants::BOOST_PRODUCTION; }

}   // namespace

Cry Calculator::AdvanceProgressBarSystem(double time, BarTime kind) {
    if (kind == BarTime::Frame) time *= Boost();
    Cry total;
    ForEachBar([&](ItemInfo& bar) {
        CalScience(bar);   // bars that aren't owned may have levels, too
        if (!bar.OwnsAnyAmountOf()) return;
        ReadSpeed(bar);
        bool isAutomatic = IsAutomatic(bar);
        if (bar.running) {
            BigNumber cycles = CyclesAfter(bar, time), whole = Floor(cycles);
            bar.progress = (cycles - whole).ToDouble();
            if (whole >= 1) {
                // After an ad, a bar that waits for the player is paid for one cycle at most and
                // starts again from 0, however long the time was.
                bool runsOnce = !isAutomatic && kind == BarTime::Ad;
                if (runsOnce) bar.progress = 0;
                total += bar.ProgressBarCompletePayment() * (runsOnce ? BigNumber(1) : whole);
                bar.running = false;
                OnBarComplete.Raise(bar);
            }
        }
        // Comes after the payment, so listeners of OnBarComplete still see the bar stopped. A bar
        // that has just become automatic starts here and moves from the next call on.
        if (isAutomatic) bar.running = true;
    });
    // For an absence the total is only returned, and the caller has to see to the payment.
    if (kind != BarTime::Absence && !total.IsZero()) GivePayment(total);
    return total;
}

Cry Calculator::CalculateAddedProgIncome(double time, bool applyCurrentBoost) {
    if (applyCurrentBoost) time *= Boost();
    Cry total;
    ForEachBar([&](const ItemInfo& bar) {
        if (!bar.OwnsAnyAmountOf()) return;
        ReadSpeed(bar);
        if (!bar.running && !IsAutomatic(bar)) return;
        BigNumber whole = Floor(CyclesAfter(bar, time));
        if (whole >= 1) total += bar.ProgressBarCompletePaymentForAmount(bar.owned()) * whole;
    });
    return total;
}

Cry Calculator::ProgIncomePerSecond() {
    // Only whole cycles count, so a longer window smooths out the jumps of slow bars.
    double window = RunningTraits().bars.window;
    return CalculateAddedProgIncome(window, true) / window;
}

void Calculator::CalScience(ItemInfo& bar) {
    // Levels that were reached before the scene began were paid then.
    if (bar.scienceStartSlot == -1) bar.scienceStartSlot = bar.GetScienceStartIndex();
    // The lists may differ in length, and the shorter one limits the loop. It also stops at the
    // first level not reached, so levels must rise: with 10, 25 and 50, owning 30 covers the first
    // two.
    size_t count = std::min(bar.hasCollected.size(), bar.levels.size());
    for (size_t level = size_t(bar.scienceStartSlot); level < count && bar.owned() >= bar.levels[level]; ++level) {
        if (bar.hasCollected[level] != 0) continue;
        // The mark keeps a level from being awarded again on the next frame.
        bar.hasCollected[level] = -1;
        if (RunningTraits().bars.haveRanks) bar.AddRankUps(1);
        else if (level < bar.collectionAward.size()) bar.AddScience(bar.collectionAward[level]);
    }
}

}   // namespace game
