#include "economy/Calculator.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/PurchaseOrder.h"
#include "engine/base/Clocks.h"
#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "items/ItemLiterals.h"

namespace game {

namespace {

// Seconds until a gift that was paid is seen in the bank.
constexpr double GIFT_SECONDS = 2;

struct Gift {
    Cry amount;
    double arrives;   // in game time
};

struct Bank {
    Cry amount;
    std::vector<Gift> onTheirWay;   // paid, and not yet shown
};
engine::Lasting<Bank> theBank;

// Gains of the main simulation count for this run and for all of them.
void AddGain(BigNumber gain, BigNumber& total, const ItemInCode& thisRun) {
    if (!(gain > 0)) return;
    total += gain;
    if (ItemInfo* statistic = thisRun.OrNull()) statistic->ModifyOwned(gain);
}

// An amount that is infinite or no number comes from a mistake somewhere. It must not take what the player had.
void KeepWhatIsSound(Cry& amount) {
    static engine::Lasting<bool> isReported = false;
    for (Cry::FieldSelector field : Cry::FIELDS) {
        if (amount.GetField(field).IsFinite()) continue;
        amount.SetField(field, theBank->amount.GetField(field));
        if (!std::exchange(*isReported, true))
            engine::LogError("[Economy] The bank was to hold what is no amount: it keeps what it had");
    }
}

double EnhancementFactor(double perLevel, int lvlOffset) {
    return GameScene::IsEventScene() ? std::pow(perLevel, "stat_enhancement_level"_item->owned() - 1 + lvlOffset) : 1;
}

}   // namespace

const Cry& Calculator::bank() { return theBank->amount; }

bool Calculator::IsBetweenWorlds() { return isAscending && GameScene::IsMainSim(); }

void Calculator::SetBank(Cry value) {
    KeepWhatIsSound(value);
    if (GameScene::IsMainSim()) {
        AddGain(value.a - bank().a, statTotal, "stat_entropy_this_sim"_item);
        AddGain(value.b - bank().b, statTotalIdeas, "stat_idea_this_sim"_item);
    }
    // Energy comes whole and only from missions. Rounded down after a payment, a hair less would cost one of it.
    if (GameScene::IsBeyond()) value.b = Round(value.b);
    OnBankChange.Raise(value);
    value.CheckMin(0);
    theBank->amount = value;
}

void Calculator::RestoreBank(const Cry& saved) {
    theBank = Bank{saved, {}};
    theBank->amount.c = std::floor(saved.c);
}

void Calculator::GivePaymentAfterDelay(const Cry& amount) {
    GivePayment(amount);
    theBank->onTheirWay.push_back({amount, engine::clocks().Time() + GIFT_SECONDS});
}

Cry Calculator::ShownBank() {
    std::erase_if(theBank->onTheirWay, [](const Gift& gift) { return gift.arrives <= engine::clocks().Time(); });
    Cry shown = bank();
    for (const Gift& gift : theBank->onTheirWay) shown -= gift.amount;
    // Part of a gift may be spent before it is shown. That is no debt.
    shown.CheckMin(0);
    for (double Cry::* slot : {&Cry::c, &Cry::d}) shown.*slot = std::max(shown.*slot, std::min(bank().*slot, 0.0));
    return shown;
}

void Calculator::InvalidateGameplayCaches() {
    theBank = Bank{Cry::MakeC(bank().c), {}};
    prestige = prestigeCurGame = statTotal = statTotalIdeas = 0;
    Constants::PRODUCTION_RATE = 1;   // until the first step works it out
    SetPurchaseOrder(PurchaseOrder::One);
    SetRateCache();
    InvalidateGameplayEvent.Raise();
}

void Calculator::CallOnUpdate() {
    SetRateCache();
    OnUpdate.Raise();
}

double Calculator::CalculateEnhancementEffect(int lvlOffset) { return EnhancementFactor(2, lvlOffset); }
double Calculator::CalculateEnhancementMult(int lvlOffset) { return EnhancementFactor(4, lvlOffset); }

}   // namespace game
