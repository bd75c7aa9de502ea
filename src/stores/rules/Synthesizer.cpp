/*
 * Runs the synthesizer on one countdown that ends when it is full. What has been made is not
 * counted up but derived from the time left, and then written to the item that holds what waits.
 * Capacity and speed are copied from the upgrade statistics, so they have to be read before the
 * timer is judged. Claiming puts time back on the countdown, empties the item, pays and saves.
 */
#include "stores/rules/Synthesizer.h"

#include "economy/UpgradeStatsManager.h"
#include "items/ItemLiterals.h"
#include "online/rules/telemetry/Analytics.h"
#include "rewards/rules/Grants.h"
#include "save/SaveSystem.h"
#include "save/TimerManager.h"

using namespace engine;

namespace game {

namespace {

constexpr const char* dripTimerKey = "RiduviDrip";

Lasting<int> charges = 1, secondsPerCharge = 86400;

int Capacity() { return charges * FreeRiduviInit::riduviPerTick; }
Duration FullTime() { return Duration::Seconds(double(secondsPerCharge) * charges); }
Duration Remaining() { return std::max(TimerManager::GetRemainingTime(dripTimerKey), Duration()); }

// Both are kept at 1 or more, because the code divides by the seconds, and by the capacity to show
// how full the synthesizer is.
void ReadStats() {
    charges = std::max(int(upgradeStats().Number(Stat::VaradodizDripCapacity)), 1);
    secondsPerCharge = std::max(int(upgradeStats().Number(Stat::VaradodizDripCooldown)), 1);
}

}   // namespace

bool FreeRiduviInit::IsUnlocked() { return "a_varadodiz_drip_unlock"_item->OwnsAnyAmountOf(); }
int FreeRiduviInit::riduviMaxTicks() { return charges; }
int FreeRiduviInit::timePerCharge() { return secondsPerCharge; }

int FreeRiduviInit::Waiting() { return std::clamp("idle_riduvi"_item->OwnedInt(), 0, Capacity()); }

int FreeRiduviInit::GetRiduviEarned() {
    if (!TimerManager::TimerExists(dripTimerKey)) return 0;
    // A charge that has begun still counts as missing. With 3 charges of 86400 seconds and 100000
    // seconds left, 1.16 rounds up to 2 missing, so 1 is earned.
    double missing = std::ceil(std::min(Remaining(), FullTime()).Seconds() / secondsPerCharge);
    return Capacity() - riduviPerTick * int(missing);
}

int FreeRiduviInit::TimeTillMax() { return int(std::min(Remaining(), FullTime()).Seconds()); }

double FreeRiduviInit::TimeTillNextCharge() {
    double part = std::fmod(Remaining().Seconds(), double(secondsPerCharge));
    // At an exact multiple the remainder is 0 though a whole charge is still to come: 172800
    // seconds left give 86400, not 0. Only a finished timer gives 0.
    return part == 0 && Remaining() > Duration() ? double(secondsPerCharge) : part;
}

void FreeRiduviInit::Init() {
    ReadStats();
    if (!TimerManager::TimerExists(dripTimerKey)) {
        // A new player finds a full synthesizer.
        ResetTimer();
        DebugSkipTime(0, true);
    } else if (Remaining() > FullTime()) {
        TimerManager::StartTimer(dripTimerKey, FullTime());   // a full synthesizer stays full
    }
    "idle_riduvi"_item->SetOwned(Waiting());
    UpdateTimer();
    OnRiduviStatsUpdated.Raise();
}

void FreeRiduviInit::UpdateTimer() {
    // At capacity the item is left alone, so the timer can't lower a full stock.
    if (Waiting() < Capacity()) "idle_riduvi"_item->SetOwned(GetRiduviEarned());
}

void FreeRiduviInit::CheckForUpgradeBought(const ItemInfo& item) {
    using enum EffectMetaType;
    if (item.ContainsEffect(VARADODIZ_DRIP_CAPACITY) || item.ContainsEffect(VARADODIZ_DRIP_TIME)) UpdateRiduviStats();
}

void FreeRiduviInit::UpdateRiduviStats() {
    int before = secondsPerCharge;
    ReadStats();
    // A change of capacity alone leaves the timer as it is. The missing charges stay the same, so
    // the added ones count as made.
    if (before != secondsPerCharge && TimerManager::TimerExists(dripTimerKey)) {
        // A synthesizer whose speed has changed begins with one charge already made.
        GameTimer& timer = TimerManager::GetGameTimer(dripTimerKey);
        // Time that has already passed goes on counting. With 2 charges of now 43200 seconds and a
        // start 10000 seconds ago, 33200 seconds remain, which makes 1 earned.
        timer = {timer.startTime - Duration::Seconds(secondsPerCharge), FullTime()};
    }
    UpdateTimer();
    OnRiduviStatsUpdated.Raise();
    if (IsUnlocked() && TimeTillMax() > 0) OnFullIn.Raise(TimeTillMax());
}

void FreeRiduviInit::RedeemCubes(int numCubes) {
    Duration refill = Duration::Seconds(secondsPerCharge) * (numCubes / riduviPerTick);
    // Time is added to what remains instead of starting afresh, so a charge in the making keeps
    // its progress. With 3 charges of 86400 seconds, 100000 left and 1 claimed, 186400 remain:
    // nothing is earned, and the next charge is still 13600 seconds away.
    TimerManager::StartTimer(dripTimerKey, std::min(Remaining() + refill, FullTime()));
    "idle_riduvi"_item->SetOwned(0);
}

int FreeRiduviInit::Claim(bool isDoubled) {
    if (!IsReady()) return 0;
    // Worked out before the item is emptied. The doubling touches the payment alone; the timer
    // gets the single amount.
    int paid = Waiting() * (isDoubled ? 2 : 1);
    RedeemCubes(Waiting());
    Grants::Give({.amount = paid, .reason = Grant::Reason::Unseen, .source = Analytics::CUBE_SYNTHESIZER});
    // Saved after both the emptying and the payment, so that the save holds the two together.
    SaveSystem::SaveGame();

    isDoubled ? Analytics::LogCubeDripRedeem2X(paid) : Analytics::LogCubeDripRedeem(paid);
    if (TimeTillMax() > 0) OnFullIn.Raise(TimeTillMax());
    return paid;
}

void FreeRiduviInit::ResetTimer() {
    TimerManager::StartTimer(dripTimerKey, FullTime());
    "idle_riduvi"_item->SetOwned(0);
}

void FreeRiduviInit::DebugSkipTime(int hours, bool full) {
    if (!TimerManager::TimerExists(dripTimerKey)) return;
    GameTimer& timer = TimerManager::GetGameTimer(dripTimerKey);
    // A start that lies the full time back leaves nothing remaining, and the synthesizer is full
    // at the next update.
    timer.startTime = full ? clocks().Utc() - FullTime() : timer.startTime - 3600_s * hours;
}

}   // namespace game
