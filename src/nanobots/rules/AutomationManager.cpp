#include "nanobots/rules/AutomationManager.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/TapIncome.h"
#include "items/ItemMatchers.h"
#include "nanobots/rules/AssistantGroup.h"
#include "nanobots/rules/NanobotClock.h"
#include "nanobots/rules/NanobotTapController.h"
#include "nanobots/rules/NanobotUpgradeStats.h"
#include "nanobots/rules/SimulationBuyers.h"
#include "nanobots/rules/UIHideNano.h"

namespace game {

using Stats = NanobotUpgradeStats;

namespace {

constexpr const char* LAST_MODE_KEY = "nanobot_last_mode";
std::string GetNanobotModePrefKey(int index) { return fmt::format("nanobot_mode_{}", index); }

const RegistryList<ItemInfo*> SLOTS([](std::vector<ItemInfo*>& slots) {
    for (int i = 0; i < AutomationManager::MaxNanobotSlots; ++i)
        slots.push_back(ItemInfo::FindItemOrNull(fmt::format("a_nanobot_{}", i)));
});

bool IsOwned(const ItemInfo* slot) { return slot && slot->OwnsAnyAmountOf(); }

}   // namespace

AutomationManager::AutomationManager()
    : tapController(std::make_unique<NanobotTapController>()), buyer(MakeBuyer(GameScene::Simulation())) {
    I = this;
    UIHideNano::onFUTEComplete.Connect(this, [this] { RestoreNanobotsWhenReady(); });
    RestoreNanobotsWhenReady();
}

// The run doesn't end here: the timer keeps it for the next simulation.
AutomationManager::~AutomationManager() = default;

bool AutomationManager::UsesSharedBoostTimerForCurrentSimulation() {
    switch (GameScene::Simulation()) {
        case SimulationOrigin::MainSimulation: return true;
        case SimulationOrigin::Dinosaurs: return Stats::MesozoicNanobotsUnlocked();
        case SimulationOrigin::Beyond: return Stats::BeyondNanobotsUnlocked();
        case SimulationOrigin::Event: return Stats::EventNanobotsUnlocked();
        default: return false;
    }
}

bool AutomationManager::IsNanobotTimerRunning() {
    return boostTimer().IsRunning() && UsesSharedBoostTimerForCurrentSimulation();
}

// --- Which nanobots tap, and which buy

int AutomationManager::GetTotalNanobots() {
    return int(std::ranges::count_if(SLOTS.Matches(), IsOwned)) + Stats::GetExtraPremiumNanobotCount();
}

ItemInfo* AutomationManager::GetNanobotItem(int index) {
    return index >= 0 && index < MaxNanobotSlots ? SLOTS.Matches()[size_t(index)] : nullptr;
}

bool AutomationManager::CanNanobotsBuyNodes() { return Stats::HasBuyAbility(); }

bool AutomationManager::IsNanobotAssignedToBuying(int index) {
    return CanNanobotsBuyNodes() && IsOwned(GetNanobotItem(index)) &&
           PlayerPrefsUtil::GetInt(GetNanobotModePrefKey(index)) > 0;
}

// Slots are bought in their order, so the first ones are those that are owned.
int AutomationManager::GetAssignedBuyerCount() {
    if (!CanNanobotsBuyNodes()) return 0;
    int buyers = PlayerPrefsUtil::GetInt(LAST_MODE_KEY) >= 1 ? Stats::GetExtraPremiumNanobotCount() : 0;
    for (int i = 0, owned = GetTotalNanobots(); i < owned; ++i) buyers += IsNanobotAssignedToBuying(i);
    return buyers;
}

NanobotAssignmentState AutomationManager::GetNanobotAssignmentState() {
    int buyers = GetAssignedBuyerCount();
    return buyers < 1                     ? NanobotAssignmentState::AllTap
           : buyers >= GetTotalNanobots() ? NanobotAssignmentState::AllBuy
                                          : NanobotAssignmentState::Mixed;
}

void AutomationManager::SetNanobotBuying(int index, bool isBuying) {
    isBuying = isBuying && CanNanobotsBuyNodes();
    if (!GetNanobotItem(index) || isBuying == IsNanobotAssignedToBuying(index)) return;
    PlayerPrefsUtil::SetInt(GetNanobotModePrefKey(index), isBuying);
    ApplyAssignment();
}

void AutomationManager::SetAllNanobotsBuying(bool isBuying) {
    isBuying = isBuying && CanNanobotsBuyNodes();
    PlayerPrefsUtil::SetInt(LAST_MODE_KEY, isBuying);
    for (int i = 0; i < MaxNanobotSlots; ++i) PlayerPrefsUtil::SetInt(GetNanobotModePrefKey(i), isBuying);
    ApplyAssignment();
}

void AutomationManager::ApplyAssignment() {
    PlayerPrefsUtil::SaveSoon();
    if (isNanobotTimerActive) {
        buyer->ClearPendingNanobotBuys();
        SetToWork();
    }
    OnNanobotAssignmentChanged.Raise();
}

// --- A run

void AutomationManager::UpdateNanobots() {
    nanobotsBuying = isNanobotTimerActive ? GetAssignedBuyerCount() : 0;
    nanobotsTapping = isNanobotTimerActive ? std::max(0, GetTotalNanobots() - nanobotsBuying) : 0;
    isAutomationOn = nanobotsBuying > 0;
    TapIncome::doNanobotsTap = isNanobotTimerActive && !isAutomationOn;
    if (isAutomationBuyModeOn && !CanNanobotsBuyNodes()) TurnAutomationBuyModeOnOff(false);
    tapController->UpdateCount(nanobotsTapping);
}

void AutomationManager::SetToWork() {
    UpdateNanobots();
    bool doAllBuy = GetNanobotAssignmentState() == NanobotAssignmentState::AllBuy;
    AssistantGroup::managerMode = doAllBuy ? ASSISTANT_MODE::BUYER : ASSISTANT_MODE::EARNER;
    AttemptToRunAutomation();
}

void AutomationManager::ActivateNanobots() {
    if (std::exchange(isNanobotTimerActive, true)) return;
    earnedInRun = {};
    SetToWork();
}

void AutomationManager::DeactivateNanobots() {
    if (std::exchange(isNanobotTimerActive, false)) {
        boostTimer().timer = 0;
        buyer->ClearPendingNanobotBuys();
        UpdateNanobots();
        OnDeactivated.Raise();
    }
    quickDespawn = false;
}

void AutomationManager::AttemptToRunAutomation() {
    if (isAutomationOn) buyer->RunAutomation(nanobotsBuying);
}

void AutomationManager::Step(double seconds) {
    if (untilRestore && (*untilRestore -= seconds) <= 0) {
        untilRestore.reset();
        if (IsNanobotTimerRunning() && !UIHideNano::IsHeldBackByTutorial()) ActivateNanobots();
    }
    if (!isNanobotTimerActive) return;

    double debugScale = Constants::DEBUG_TIME_SCALE->ToDouble();
    double worked = std::min(seconds * debugScale, boostTimer().timer);
    if (worked <= 0) return;
    earnedInRun += tapController->Step(worked / debugScale);   // the debug speed raises what taps pay, not their number
    if (isAutomationOn && buyer->Tick().Advance(worked)) AttemptToRunAutomation();
    buyer->ShowProgress();
}

void AutomationManager::ReceiveStartSimulationTrigger() {
    if (!GameScene::IsMainSim() || !Stats::HasAutoStartAfterReboot()) return;
    boostTimer().ResetTimerToActive(true);
    nanobotsTriggeredByAutoStart = true;
}

void AutomationManager::RestoreNanobotsWhenReady() { untilRestore = 0.25; }

void AutomationManager::ResetForNewRank() {
    quickDespawn = true;
    DeactivateNanobots();
    buyer->OnReset();
    UIHideNano::onFUTEComplete.Raise();
    boostTimer().ResetTimerToActive(false);
}

}   // namespace game
