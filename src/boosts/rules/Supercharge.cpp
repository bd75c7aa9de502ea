/*
 * Puts a charge on a bar from time to time and, once it is started, pays the bar's income several
 * times over in small payments. Step runs two clocks: curTime decides when a charge appears or
 * fades, sinceDispense when payments are due. A tap either raises OnOfferDue or goes to
 * StartSuper, which adds a dispenser that DispenseReward empties. Start must come before instance
 * returns an object; after End it is null again.
 */
#include "boosts/rules/Supercharge.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/Random.h"
#include "items/ItemInfo.h"
#include "items/ItemMatchers.h"

using namespace engine;

namespace game {

namespace {

// Payments come every quarter of a second, which takes thirteen fixed steps. Each is worth a quarter of a second.
constexpr double BETWEEN_PAYMENTS = 13 * Clocks::FIXED_STEP, PAID_SECONDS = 0.25;
// At a quarter of a second each, a charge pays 750 seconds of income, times its speed.
constexpr int PAYMENTS = 3000;
constexpr size_t NEWEST = 5;   // only so many of the latest bars get a charge

Lasting<std::optional<SuperChargeDino>> running;

bool HasOwnedUpgrade(const ItemInfo& bar) {
    return std::ranges::any_of(ItemInfoCacher::GetEffectsOn(bar.type), [](const ItemEffect& upgrade) {
        return upgrade.effect->type == EffectMetaType::STANDARD && upgrade.item->OwnsAnyAmountOf();
    });
}

}   // namespace

SuperChargeDino* SuperChargeDino::instance() { return *running ? &**running : nullptr; }
void SuperChargeDino::Start() { running->emplace().WaitAnew(); }
void SuperChargeDino::End() { running->reset(); }

void SuperChargeDino::Step(double seconds) {
    // Bars also pay while a panel is open. But nobody can tap a charge then, so it doesn't fade.
    if (clocks().TimeScale() > 0) curTime += seconds;
    if (charged && curTime > CHARGE_SECONDS) {
        // The next charge waits targetTime from this fading. After a tap curTime isn't reset, so
        // the wait then counts from when the tapped charge appeared.
        curTime = 0;
        DropCharge();
    } else if (!charged && curTime > targetTime) {
        BeginSuperChargeBoost();
    }

    sinceDispense += seconds;
    // The small addition keeps rounding from delaying a payment when thirteen steps add up to
    // slightly less than a whole. A long step yields several payments, and the rest is carried
    // over: 2.5 intervals pay twice and keep half.
    auto payments = int(sinceDispense / BETWEEN_PAYMENTS + 1e-6);
    sinceDispense -= payments * BETWEEN_PAYMENTS;
    if (payments > 0) DispenseReward(payments);
}

void SuperChargeDino::WaitAnew() {
    curTime = 0;
    targetTime = engine::random().Range(minTime, maxTime);
}

void SuperChargeDino::BeginSuperChargeBoost() {
    // The wait is drawn before the bars are looked at, so if none is valid, a full wait passes
    // before the next try.
    WaitAnew();
    std::vector<ItemInfo*> valid = GetValidNodes();
    if (charged || valid.empty()) return;
    auto newest = std::span(valid).last(std::min(valid.size(), NEWEST));
    charged = engine::random().Pick(newest);
    OnChanged.Raise(*charged);
}

std::vector<ItemInfo*> SuperChargeDino::GetValidNodes() const {
    std::vector<ItemInfo*> valid;
    for (ItemInfo* bar : ItemInfoCacher::GetSimOriginProgressBars(GameScene::Simulation()))
        if (bar->OwnsAnyAmountOf() && HasOwnedUpgrade(*bar) && SpeedOf(*bar) != STRONG) valid.push_back(bar);
    return valid;
}

void SuperChargeDino::DropCharge() {
    if (Ref<ItemInfo> bar = std::exchange(charged, nullptr)) OnChanged.Raise(*bar);
}

int SuperChargeDino::SpeedOf(const ItemInfo& bar) const {
    auto found = std::ranges::find_if(dispensers, [&](const Dispenser& one) { return one.bar == &bar; });
    return found == dispensers.end() ? 1 : found->speed;
}

Cry SuperChargeDino::IncomeOf(const Dispenser& charge, double seconds) {
    Cry perSecond = charge.bar->ProgressBarCompletePayment() / charge.bar->GetClock();
    // A bar that pays 100 every 5 seconds brings 20 a second; at speed 10, a quarter of a second
    // is worth 50 if the debug scale is 1.
    return perSecond * (*Constants::DEBUG_TIME_SCALE * (charge.speed * seconds));
}

Cry SuperChargeDino::IncomePerSecond() const {
    Cry sum;
    for (const Dispenser& charge : dispensers)
        if (charge.bar) sum += IncomeOf(charge, PAID_SECONDS / BETWEEN_PAYMENTS);
    return sum;
}

bool SuperChargeDino::Tap(ItemInfo& bar) {
    if (!IsCharged(bar)) return false;
    // When an offer is raised, the charge stays on the bar until StartSuper is called for it or it
    // fades. Without listeners the charge starts at once.
    if (OnOfferDue.HasListeners() && engine::random().Chance(OFFER_CHANCE)) OnOfferDue.Raise(bar);
    else StartSuper(bar, NORMAL);
    return true;
}

void SuperChargeDino::StartSuper(ItemInfo& bar, int speed) {
    if (IsCharged(bar)) charged = nullptr;
    // A bar has one dispenser at most: a new charge replaces the old one, and its remaining
    // payments are dropped, not added.
    std::erase_if(dispensers, [&](const Dispenser& one) { return one.bar == &bar; });
    dispensers.push_back({bar, speed, PAYMENTS});
    OnChanged.Raise(bar);
    OnStarted.Raise(bar);
}

void SuperChargeDino::ClearChargedNodes() {
    DropCharge();
    // The list is emptied before the events, so listeners already find the normal speed.
    for (const Dispenser& over : std::exchange(dispensers, {})) {
        if (over.bar) OnChanged.Raise(*over.bar);
    }
}

void SuperChargeDino::DispenseReward(int payments) {
    // Going backwards, an erased entry shifts only those already handled. The copy below outlives
    // the erasure, so the last payment is still made.
    for (size_t i = dispensers.size(); i-- > 0;) {
        // If 5 payments are due and 2 are left, 2 are paid.
        int due = std::min(payments, dispensers[i].paymentsLeft);
        dispensers[i].paymentsLeft -= due;
        Dispenser charge = dispensers[i];
        if (!charge.bar || charge.paymentsLeft == 0) dispensers.erase(dispensers.begin() + std::ptrdiff_t(i));
        if (!charge.bar) continue;

        Cry payment = IncomeOf(charge, PAID_SECONDS * due);
        Calculator::GivePayment(payment);
        OnDispensed.Raise(*charge.bar, payment);
        if (charge.paymentsLeft == 0) OnChanged.Raise(*charge.bar);
    }
}

}   // namespace game
