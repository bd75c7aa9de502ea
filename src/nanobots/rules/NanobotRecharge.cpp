/*
 * Cuts the cooldown short, either for a payment or for an advertisement. Both ways end in
 * RewardSucess, which uses up a slot or a charge and then has ResetTimerToActive make the fleet
 * ready. For the assistants the limit lies in two named timers, for the fleet in the count of
 * charges.
 */
#include "boosts/rules/ADController.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/NanobotClock.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/TimerManager.h"

namespace game {

using engine::Duration;

namespace {

constexpr const char* FREE_SLOTS[] = {"nanobot_first_free", "nanobot_second_free"};
constexpr Duration FreeNanobotCooldown = Duration::Seconds(900);

// A timer that has run out counts as exactly zero, which is the value that the search for an idle
// slot compares with.
Duration BusyFor(const char* timer) { return std::max(TimerManager::GetRemainingTime(timer), Duration()); }

void ApplyAdWatchTimer() {
    if (AutomationManager::UsesSharedBoostTimerForCurrentSimulation()) return;
    // Takes the first idle slot. If the first still has 300 s to go and the second is idle, the
    // second becomes busy for 900 s. If both are busy, as can happen with a paid recharge, no
    // timer is touched.
    auto idle = std::ranges::find(FREE_SLOTS, Duration(), BusyFor);
    if (idle != std::end(FREE_SLOTS)) TimerManager::StartTimer(*idle, FreeNanobotCooldown);
}

}   // namespace

bool BoostTimerManager::CanRecharge() const {
    if (AutomationManager::UsesSharedBoostTimerForCurrentSimulation()) return remainingCharges > 0;
    return UntilNextRecharge() == Duration();
}

Duration BoostTimerManager::UntilNextRecharge() const {
    // The slot that is free first decides: with 300 s and 700 s left, the answer is 300 s.
    if (!AutomationManager::UsesSharedBoostTimerForCurrentSimulation())
        return std::min(BusyFor(FREE_SLOTS[0]), BusyFor(FREE_SLOTS[1]));
    return remainingCharges > 0 ? Duration() : BusyFor(NanobotChargeCooldownKey);
}

ItemInfo& BoostTimerManager::PremiumRechargeItem() { return **RunningTraits().nanobotRecharge; }

BoostTimerManager::Payment BoostTimerManager::PayForRecharge() {
    if (!DoPlayerNeedRecharge()) return Payment::NotNeeded;
    if (!Calculator::BuyItem({.item = &PremiumRechargeItem(), .increment = false})) return Payment::TooDear;
    Analytics::LogADShow(Analytics::OFFER_RECHARGE_PREMIUM);
    return Payment::Paid;
}

BoostTimerManager::Payment BoostTimerManager::OnPressedPremium() {
    Payment payment = PayForRecharge();
    if (payment != Payment::Paid) return payment;
    RewardSucess(true);
    Analytics::LogNanobotsRecharged("Varadodiz");
    return payment;
}

bool BoostTimerManager::OnPressedWatchAd() {
    // Passed for both outcomes, so the fleet is made ready without setting out by itself.
    auto recharge = [] { boostTimer().RewardSucess(false); };
    if (!DoPlayerNeedRecharge() || !WatchAd(recharge, recharge)) return false;
    Analytics::LogADShow(Analytics::OFFER_RECHARGE);
    Analytics::LogNanobotsRecharged("Ad Watch");
    return true;
}

void BoostTimerManager::RewardSucess(bool autoStart) {
    // Asked again because the cooldown may have run out during the advertisement. In that case
    // neither a slot nor a charge is used up.
    if (!DoPlayerNeedRecharge()) return;
    ApplyAdWatchTimer();
    SetRemainingCharges(remainingCharges - 1);
    ResetTimerToActive(autoStart);
}

}   // namespace game
