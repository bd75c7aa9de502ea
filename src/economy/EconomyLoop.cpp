#include "economy/EconomyLoop.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/ChronosTicks.h"
#include "economy/PurchaseOrder.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/Clocks.h"
#include "game/rules/TimeManager.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "prestige/rules/AscensionCanisters.h"
#include "save/SaveSystem.h"
#include "tree/views/GeneratorPulse.h"

namespace game {

namespace {

// Upgrades that grow with time and with what is owned are looked at so often, in seconds.
constexpr double UPGRADE_STATS_INTERVAL = 0.25;

// Requirements, missions and achievements ask for amounts of currency as they ask for items.
void Mirror(const ItemInCode& statistic, BigNumber amount) {
    if (ItemInfo* item = statistic.OrNull()) item->SetOwned(amount);
}

// The bank as statistics.
void MirrorBank() {
    const Cry& bank = Calculator::bank();
    switch (GameScene::Simulation()) {
        case SimulationOrigin::Invalid: break;
        case SimulationOrigin::MainSimulation: Mirror("stat_entropy"_item, bank.a); break;
        case SimulationOrigin::Dinosaurs:
            Mirror("stat_currency"_item, bank.f);
            Mirror("stat_science"_item, bank.e);
            break;
        case SimulationOrigin::Beyond: Mirror("stat_dark_matter"_item, bank.e); break;
        case SimulationOrigin::Event:
            Mirror("stat_currency_event"_item, bank.a);
            Mirror("stat_currency_event_2"_item, bank.b);
            break;
    }
}

void CountProgress() {
    BigNumber sum;
    for (const ItemInfo* manager : ItemInfoCacher::SelectItemsOfNodeType(NodeType::MANAGER)) sum += manager->BigOwned();
    Mirror("stat_rankup"_item, sum);
    if (!GameScene::IsMainSim()) return;
    Mirror("stat_explore_rank"_item, Calculator::TotalBadgeCount());
    Mirror("stat_time_this_sim"_item, std::floor(TimeManager::instance().totalTimeCurSim.Seconds()));
}

}   // namespace

void EconomyLoop::OnCreate() {
    if (!GameScene::IsMainSim()) return;
    object().GetOrAdd<GeneratorPulse>();
    TickController::onTick.Connect(this, [] { AscensionCanisters::UpdateBankTotals(); });
}

void EconomyLoop::OnStart() {
    PerfectSingleton::OnStart();
    RestorePurchaseOrder();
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
    if (!IsHalted())
        Calculator::AdvanceProgressBarSystem(seconds * Constants::DEBUG_TIME_SCALE.ToDouble(), BarTime::Frame);
}

void EconomyLoop::OnFixedStep() {
    if (!IsHalted()) AdvanceGenerators(engine::Clocks::FIXED_STEP);
}

void EconomyLoop::Advance(double seconds) {
    Calculator::AdvanceProgressBarSystem(seconds, BarTime::Frame);
    AdvanceGenerators(seconds);
}

void EconomyLoop::AdvanceGenerators(double seconds) {
    untilUpgradeStats -= seconds;
    if (untilUpgradeStats <= 0) {
        untilUpgradeStats = UPGRADE_STATS_INTERVAL;
        upgradeStats().MarkStale();
    }
    Calculator::CalculateBoost();
    generatorsPerSecond = Calculator::CalculateAddedIncome(1);
    Calculator::GivePayment(generatorsPerSecond * seconds);
    // Anything may have changed until the next step, not only by purchases.
    Calculator::SetRateCache();

    secondsOfTapIncome += seconds;
    // Fifty steps of 0.02 are a hair less than a second.
    if (secondsOfTapIncome >= 1 - 1e-9) {
        tapsOfLastSecond = std::exchange(tapsOfThisSecond, {}) / secondsOfTapIncome;
        secondsOfTapIncome = 0;
    }

    if (GameScene::IsMainSim()) {
        TickController::Update();
        AscensionCanisters::Fill();
    }
    if (IsBankKilled()) {
        Calculator::SetBank(Cry::MakeC(Calculator::bank().c));
        bankIsKilledFor -= seconds;
    }
    MirrorBank();
    CountProgress();
}

bool EconomyLoop::AllowTapInput() { return taps < TAP_LIMIT_PER_SECOND && ++taps; }

}   // namespace game
