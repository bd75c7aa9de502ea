/*
 * Works out what a golden prize is worth and pays it at most once. The constructor draws the
 * chance and notes the running simulation; isRare compares that chance with the odds, and Worth
 * turns the whole prize into what a tap brings. Pay takes its amount from the caller instead of
 * computing it anew, so a panel can pay more than Worth.
 */
#include "boosts/rules/FlyingPrize.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/Random.h"
#include "events/rules/EventRun.h"
#include "items/BeyondCards.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionInteractionProgress.h"
#include "save/SaveSystem.h"

namespace game {

namespace {

using enum FlyingPrize::Kind;

struct Odds {
    double seconds, rareChance;
};
Odds OddsOf(FlyingPrize::Kind kind) {
    return kind == AD_FlyingAsteroid || kind == AD_FlyingDino ? Odds{150, 0.7} : Odds{210, 0.75};
}

// The least that a prize pays of the first currency, so that an early one is worth the tap.
constexpr double LEAST = 100;

Cry AtLeast(Cry prize, double least) {
    prize.a = Max(prize.a, least);
    return prize;
}

double LeastOfACharge(double inMoney) {
    const LTEData* event = EventRun::Playing();
    return event && event->countsMoney ? inMoney : LEAST;
}

double ConstellationFactor() {
    double factor = 1;
    // Bonuses add up instead of multiplying: 0.5 and 0.25 give 1.75, not 1.875.
    for (float bonus : BeyondCards::BonusesFor("s_golden_asteroid")) factor += bonus;
    return factor;
}

}   // namespace

FlyingPrize::FlyingPrize(Kind kind)
    : kind(kind),
      chance(engine::random().Value()),
      rareChance(OddsOf(kind).rareChance),
      simulation(GameScene::StartCount()) {}

// Until the first reboot no charge is rare, so none opens a panel.
bool FlyingPrize::isRare() const { return chance < rareChance && (!IsCharge() || Calculator::HasPrestigedMainSim()); }

Cry FlyingPrize::WholePrize() const {
    double seconds = OddsOf(kind).seconds;
    Cry prize = Calculator::CalculateAddedIncome(seconds) + Calculator::CalculateAddedProgIncome(seconds, true);
    if (kind == AdSuperCellTree) return AtLeast(prize, LeastOfACharge(0.01));
    if (kind == ADSuperCellOrbit) return AtLeast(prize * ConstellationFactor(), LEAST);
    if (kind == ADSuperCell || !GameScene::IsBeyond()) return prize;
    // With a rareMultiplier of 4 the prize stays whole. With 1, a rare one pays a quarter, and a
    // common one, which Worth divides by 4 again, a sixteenth.
    if (kind == AD_FlyingDino) return prize * (rareMultiplier / 4);
    return AtLeast(prize * (rareMultiplier * ConstellationFactor()), LEAST);
}

Cry FlyingPrize::Worth() const {
    if (isRare()) return WholePrize();
    Cry part = WholePrize() / (kind == AD_FlyingDino && GameScene::IsBeyond() ? 4.0 : 6.0);
    return kind == AdSuperCellTree ? AtLeast(part, LeastOfACharge(0.001)) : part;
}

std::optional<Cry> FlyingPrize::Pay(Cry amount) {
    // The simulation is compared first, so a prize of an older one isn't marked as paid. The mark
    // is set before the payment, so a listener of OnPaid that calls Pay again gets none.
    if (simulation != GameScene::StartCount() || std::exchange(isPaid, true)) return {};
    if (IsAsteroid() && GameScene::IsBeyond()) {
        // Worth divides the least too: a common asteroid whose whole prize is 100 arrives here as
        // about 16.7 and is raised to 100 again.
        amount = AtLeast(amount, LEAST);
        "stat_quantum_charge"_item->ModifyOwned(1);
    }
    Calculator::GivePayment(amount);
    if (IsCharge()) PrimaryMissionInteractionProgress::CreditGoldenCharge();
    OnPaid.Raise(*this);
    SaveSystem::QueueSave();
    return amount;
}

}   // namespace game
