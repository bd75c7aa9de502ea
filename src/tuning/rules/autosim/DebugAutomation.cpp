/*
 * Steers an automated run for the tuning panel, one round for each Step while the run is active.
 * Apart from that run, Step can also spend bits on the reality engine and start reboots, but only
 * in the main simulation. Both kinds of run begin in Start: a skip has an end time, a buying run
 * has none. The constructor ties the end of a run and its rounds to OnEnd and DealWithBlocks, so
 * these are not called by name.
 */
#include "tuning/rules/autosim/DebugAutomation.h"

#include "core/GameScene.h"
#include "core/TuningSwitches.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "level/rules/PlayerLevel.h"
#include "nanobots/rules/AssistantGroup.h"
#include "tuning/rules/BreachSteps.h"
#include "tuning/rules/SidePacing.h"
#include "tuning/rules/live/TuningTime.h"

using namespace engine;

namespace game {

DebugAutomation::DebugAutomation() {
    simMode = AutoMode::REALITY;
    settings.logRealityEnginePurchasesCsv = true;
    OnComplete.Connect(this, [this] { OnEnd(); });
    OnRound.Connect(this, [this](const SimRound&) { DealWithBlocks(); });
}

// The switch is static and would stay on if the panel went away in the middle of a run.
DebugAutomation::~DebugAutomation() { TuningSwitches::isPanelRunOn = false; }

void DebugAutomation::Step() {
    constexpr double BETWEEN_REBOOT_TESTS = 3;
    TuningSwitches::isPanelRunOn = active;
    if (active && !Calculator::isAscending) {
        stage->ClosePanels();
        RunRound();
    }
    if (!GameScene::IsMainSim()) return;
    if (reBuyModeEnabled && CanPayForNode()) BuyRealityEngineNodes();

    if (!autoReboots || clocks().Time() - lastTime < BETWEEN_REBOOT_TESTS) return;
    // Noted before the tests below, so a refused reboot also waits three seconds for its next try.
    lastTime = clocks().Time();
    GetFirstRE();
    if (!Calculator::isAscending && stage->IsReady() && IsTimeToReboot()) InitReboot();
}

// Levels open upgrades, too: so this looks once a second even while the bank doesn't change.
bool DebugAutomation::CanPayForNode() {
    std::pair bits(Calculator::bank().d, Calculator::bank().g);
    if (bits.first <= 0 && bits.second <= 0) return false;
    // The exchange stores the new bits whatever the outcome. A changed bank is therefore looked at
    // immediately, and an unchanged one once its second is over.
    if (std::exchange(bitsSeen, bits) == bits && clocks().RealTime() < nextLook) return false;
    nextLook = clocks().RealTime() + 1;
    PotentialPurchase next = OptimalNextRE(false);
    return next && next.cost <= Calculator::bank();
}

// A run that is under way buys as one of its own steps, and goes on.
void DebugAutomation::BuyRealityEngineNodes() {
    constexpr const char* SOURCE = "debug-automation";
    if (active) return BuyReRound(SOURCE);
    simMode = AutoMode::REALITY;
    BuyRealityEngineNodesSim(SOURCE);
}

bool DebugAutomation::AdditionalREFilter(const ItemInfo& item) const {
    return AutoSim::AdditionalREFilter(item) &&
           (item.type.find("nanobot") == item.type.npos || item.cost() <= Calculator::bank() * double(0.01f));
}

void DebugAutomation::Start(AutoMode mode, std::optional<double> endTime) {
    simMode = mode;
    maxTime = endTime;
    fullAutobuy = mode == AutoMode::BUY;
    round = 0;
    TuningTime::ResetTuningValues();
    StartAutoSim();
}

void DebugAutomation::Skip(double seconds) {
    AssistantGroup::aiMode = AI_MODE::OFF;
    // The end is a point on the total clock: after 5000 seconds of play, a skip of 3600 ends at
    // 8600.
    Start(AutoMode::SKIP, TimeManager::instance().totalTime().Seconds() + seconds);
}

void DebugAutomation::SimTakeTheWheel() { Start(AutoMode::BUY, {}); }

void DebugAutomation::ToggleAltSim() {
    if (!active) return SimTakeTheWheel();
    // Reads the flag before the next line flips it. A buying run stops here, while a skip stays
    // active and turns into a buying run.
    active = !fullAutobuy;
    fullAutobuy = !fullAutobuy;
}

void DebugAutomation::DealWithBlocks() {
    if (!fullAutobuy || Calculator::isAscending) return;
    SidePacing(SimulationOrigin::Beyond).Open();
    if (DueBreachStep() == BreachStep::Rock) TakeBreachStep(*stage);
}

void DebugAutomation::OnEnd() {
    constexpr double SHARE = 0.15f;
    if (!GameScene::IsMainSim() || PlayerLevel::currentLevel() <= 0) return;
    // Each call takes its share of the bank as it then is: from 1000, up to 150 and, if that was
    // all spent, up to 127.5 in the opposite order.
    MaxOutGens(SHARE, true);
    MaxOutGens(SHARE, false);
}

}   // namespace game
