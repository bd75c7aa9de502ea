/*
 * Spawns and clears a group of assistants as the boost timer starts and stops. Frame time gathers
 * in `delta` until a step is due; the step clears the group, or fills it and finds targets for
 * those that need one, then resets `delta`. The group's size comes from `slots`, which a refresh
 * sets to zero before listeners can add to it. With the virtual player on, each frame also closes
 * panels and restarts the timer when needed.
 */
#include "nanobots/assistants/AssistantController.h"

#include "core/Constants.h"
#include "core/GameController.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "engine/base/Clocks.h"
#include "items/ItemLiterals.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/NanobotClock.h"
#include "rewards/calendar/DailyRewardsInterface.h"
#include "stores/rules/Artifacts.h"
#include "tree/gardens/reveal/UINewLifeController.h"
#include "tree/nodes/ItemTree.h"
#include "tree/nodes/NodeBase.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

static constexpr double TIME_TO_CHECK = 2;

void AssistantController::OnStart() {
    timeToFindAgain = TIME_TO_CHECK;
    BoostTimerManager::OnModeSwitched.Connect(this, [this] { TakeGroupMode(); });
    Artifacts::OnCosmeticChange.Connect(this, [this](ItemInfo& item) {
        if (item.ContainsMetaTag(MetaTag::STORE_NANOBOT_SKIN)) SwapSkins(NanobotSkinCatalog::GetActiveNanobotSkins());
    });
    if (!AssistantGroup::InService().followsViews) return;

    AssistantGroup::triggingReboot = false;
    Setup();
}

void AssistantController::Setup() {
    RefreshStat();
    RegisterListeners();
    if (AssistantGroup::IsVirtualPlayerOn()) AssistantGroup::RestartAITesters();
}

// Setup may run more than once. The flag stops a second connection, which would answer each view
// change twice.
void AssistantController::RegisterListeners() {
    if (std::exchange(bListenersRegistered, true)) return;
    GameController::OnViewChange.Connect(this, [this](GameViewID) { CamViewChange(); });
}

void AssistantController::OnDestroy() {
    KillTemps();
    Singleton::OnDestroy();
}

void AssistantController::RefreshStat() {
    slots = 0;
    OnStatChange.Raise();
}

void AssistantController::CamViewChange() {
    RefreshStat();
    // The list is read when the delay ends. A group already out keeps its size, as only a spawn
    // turns `slots` into assistants.
    CallLater(*this, 0.1_s, [this] {
        for (const auto& assistant : assistants) assistant->ViewSwitch();
    });
}

// --- The group

void AssistantController::SpawnTemps() {
    // Has to come first, since listeners can grant slots during the event. With none granted the
    // list stays empty, and the next active step comes here again.
    RefreshStat();
    for (int i = 0; i < slots; ++i) {
        assistants.emplace_back(object().AddChild("Assistant").Add<Assistant>([&](Assistant& assistant) {
            assistant.place = size_t(i);
            assistant.ofSoMany = size_t(slots);
        }));
    }
    if (slots > 0) SwapSkins(NanobotSkinCatalog::GetActiveNanobotSkins());
}

void AssistantController::SwapSkins(const NanobotSkinCatalog::Skins& activeSkins) {
    // Skins go round in turn: with two skins, assistants 0, 1 and 2 wear skins 0, 1 and 0. The
    // skin list must not be empty while there are assistants, as its size is the divisor. A new
    // body starts as an earner, so the group's mode is set again afterwards.
    for (size_t i = 0; i < assistants.size(); ++i) assistants[i]->SwapSkin(activeSkins[i % activeSkins.size()]);
    TakeGroupMode();
}

void AssistantController::TakeGroupMode() {
    for (const auto& assistant : assistants) assistant->SetMode(AssistantGroup::managerMode);
}

void AssistantController::KillTemps() {
    for (const auto& assistant : std::exchange(assistants, {}))
        if (assistant) assistant->Kill();
}

// --- Steps

void AssistantController::OnFrame() {
    delta += clocks().DeltaTime();
    if (AssistantGroup::IsVirtualPlayerOn() || delta > Clocks::FIXED_STEP) StepAutomation();
    if (AssistantGroup::IsVirtualPlayerOn()) KeepVirtualPlayerGoing();
}

void AssistantController::StepAutomation() {
    sinceNudge += delta;
    if (boostTimer().state != BoostTimerStates::ACTIVE ||
        AutomationManager::UsesSharedBoostTimerForCurrentSimulation()) {
        KillTemps();
    } else {
        if (assistants.empty()) SpawnTemps();
        StepAI();
        // The count also grows while the group is cleared, so after a pause of over two seconds
        // the first active step calls the calculator at once.
        if (sinceNudge > TIME_TO_CHECK) {
            sinceNudge = 0;
            Calculator::CallOnUpdate();
        }
    }
    // Reset last, because StepAI takes the same `delta` off its countdown.
    delta = 0;
}

void AssistantController::StepAI() {
    if (AssistantGroup::InService().forgetsTargets && (timeToFindAgain -= delta) < 0) {
        timeToFindAgain = TIME_TO_CHECK;
        for (const auto& assistant : assistants) assistant->desireItem = nullptr;
    }
    FindTargets();
    if (!AssistantGroup::IsVirtualPlayerOn()) return;

    Constants::SkipCutscenes = true;
    PlayerPrefsUtil::SetInt("tuningUI", 1);
    PlayerPrefsUtil::SaveSoon();
    AssistantGroup::FeedIdeas();
    if (!AssistantGroup::AreBuying()) return;
    if (UINewLifeController::newLifeInstance && UINewLifeController::newLifeInstance->TryClickOK())
        CallLater(*this, 3_s, [] { GameController::LoadView(GameViewID::TREE); });
    DailyRewardsInterface::KillForNanoAI();
}

// Assistants buy where the player looks; the virtual player buys anywhere.
void AssistantController::FindTargets() {
    bool isListed = false;
    for (const auto& assistant : assistants) {
        const ItemInfo* target = assistant->desireItem.Get();
        // A target without a tile counts as in sight and is kept.
        bool isOutOfSight = target && target->lifeTile && !ItemTree::IsObjectOnScreen(target->lifeTile->object());
        if (target && (AssistantGroup::IsVirtualPlayerOn() || !isOutOfSight)) continue;

        // The shop is listed at most once a call, and only if some assistant needs a target.
        // `held` is built anew for each one, so it includes targets chosen earlier in this loop;
        // it may also hold nulls.
        if (!std::exchange(isListed, true)) search.ShopAvailability();
        std::vector<const ItemInfo*> held;
        for (const auto& other : assistants) held.push_back(other->desireItem.Get());
        assistant->desireItem = search.FindRandom(held);
    }
}

// The first press of the timer's button starts the assistants as earners, and the second turns them to buying.
void AssistantController::KeepVirtualPlayerGoing() {
    bool isInEngine = GameController::currentViewID == GameViewID::ASCENSION;
    // In the ascension view panels are closed only until a_ascension is owned, and elsewhere only
    // while the group is buying.
    if (isInEngine ? !"a_ascension"_item->OwnsAnyAmountOf() : AssistantGroup::AreBuying())
        UIBasePanel::CloseAllPanels();
    if (!isInEngine && boostTimer().state != BoostTimerStates::ACTIVE) {
        boostTimer().ResetTimerToActive(false);
        boostTimer().Trigger();
        CallLater(*this, 2_s, [] { boostTimer().Trigger(); });
    }
    if (AssistantGroup::InService().advancesDinoRanks) AssistantGroup::AdvanceDinoRanks();
}

}   // namespace game
