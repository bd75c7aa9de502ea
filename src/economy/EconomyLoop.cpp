#include "economy/EconomyLoop.h"

#include "core/Constants.h"
#include "economy/Calculator.h"
#include "engine/base/Clocks.h"
#include "engine/system/Preferences.h"
#include "game/GameScene.h"
#include "game/TimeManager.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "save/SaveSystem.h"

namespace game {

namespace {

// Requirements, missions and achievements ask for amounts of currency as they ask for items.
void MirrorBank() {
    const Cry& bank = Calculator::bank();
    auto mirror = [](const ItemInCode& statistic, BigNumber amount) {
        if (ItemInfo* item = statistic.OrNull()) item->SetOwned(amount);
    };
    switch (GameScene::Simulation()) {
    case SimulationOrigin::Invalid: break;
    case SimulationOrigin::MainSimulation: mirror("stat_entropy"_item, bank.a); break;
    case SimulationOrigin::Dinosaurs:
        mirror("stat_currency"_item, bank.f);
        mirror("stat_science"_item, bank.e);
        break;
    case SimulationOrigin::Beyond:
        mirror("stat_dark_matter"_item, bank.e);
        break;
    case SimulationOrigin::Event:
        mirror("stat_currency_event"_item, bank.a);
        mirror("stat_currency_event_2"_item, bank.b);
        break;
    }
}

void CountRankUps() {
    BigNumber sum;
    for (const ItemInfo* manager : ItemInfoCacher::SelectItemsOfNodeType(NodeType::MANAGER)) sum += manager->BigOwned();
    if (ItemInfo* item = "stat_rankup"_item.OrNull()) item->SetOwned(sum);
}

}   // namespace

void EconomyLoop::OnStart() {
    PerfectSingleton::OnStart();
    Calculator::SetPurchaseOrder(engine::preferences().GetInt("purchaseOrder"));
}

// While an ad is shown nothing is produced: what it was worth is paid afterwards.
bool EconomyLoop::IsHalted() {
    const TimeManager* time = TimeManager::TryGetInstanceIfExists();
    return (time && time->IsAdIncomeActive()) || SaveSystem::IsDeletingSave();
}

void EconomyLoop::OnFrame() {
    double seconds = engine::clocks().DeltaTime();
    secondsOfTaps += seconds;
    if (secondsOfTaps > 1) secondsOfTaps = taps = 0;
    if (!IsHalted()) Calculator::AdvanceProgressBarSystem(seconds * Constants::DEBUG_TIME_SCALE.ToDouble(), BarTime::Frame);
}

void EconomyLoop::OnFixedStep() {
    if (!IsHalted()) AdvanceGenerators(engine::Clocks::FIXED_STEP);
}

void EconomyLoop::Advance(double seconds) {
    Calculator::AdvanceProgressBarSystem(seconds, BarTime::Frame);
    AdvanceGenerators(seconds);
}

void EconomyLoop::AdvanceGenerators(double seconds) {
    Calculator::CalculateBoost();
    Cry income = Calculator::CalculateAddedIncome(seconds);
    Calculator::GivePayment(income);
    // Anything may have changed until the next step, not only by purchases.
    Calculator::SetRateCache();

    thisSecond += income;
    secondsOfIncome += seconds;
    // Fifty steps of 0.02 are a hair less than a second.
    if (secondsOfIncome >= 1 - 1e-9) {
        lastSecond = thisSecond / secondsOfIncome;
        thisSecond = {};
        secondsOfIncome = 0;
    }

    if (IsBankKilled()) {
        Calculator::SetBank(Cry::MakeC(Calculator::bank().c));
        bankIsKilledFor -= seconds;
    }
    MirrorBank();
    CountRankUps();
}

bool EconomyLoop::AllowTapInput() { return taps < TAP_LIMIT_PER_SECOND && ++taps; }

}   // namespace game
