#include "tutorial/guides/BeyondTutorials.h"

#include "beyond/dispatch/DispatchStore.h"
#include "beyond/rules/DispatchManager.h"
#include "beyond/story/RankUpCutscene.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "nanobots/rules/UIHideNano.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveSystem.h"
#include "tree/gardens/reveal/Reveal.h"
#include "tutorial/steps/Tutorial_Manager.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/DashboardUI.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/HudDragHandles.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

// -- The beginning

static UIDecisionPanelParams Advice(const char* header, const char* body) {
    return {.headerText = header,
            .bodyText = body,
            .spriteURL = "sprites/ui/idea",
            .buttonParams = OneButton(Look::DISMISS),
            .pause = false,
            .showCloseButton = true,
            .dismissOnBackgroundTouch = true};
}

Beyond_Start_Tutorial::Beyond_Start_Tutorial() {
    isFlaggedAtStart = true;
    Offer("ShowBuyingFirstGeneratorPopup", [this] { Tell(Advice("s_tut_grow_title", "s_tut_grow_body")); });
    Offer("ShowFirstCardPopup", [this] { Tell(Advice("s_tut_cards_title", "s_tut_cards_body")); });
}

void Beyond_Start_Tutorial::OnCreate() {
    RankUpCutscene::OnCutsceneCompleted.Connect(this, [this] {
        if (currentStep) currentStep->Tell(TutorialAction::WaitForBeyondRankUpLootboxCS);
    });
}

void Beyond_Start_Tutorial::Initialize() {
    Tutorial::Initialize();
    UIHideNano::isBeyondTutorialDue = IsDue() || thisTutorialActive;
    if (ItemInfo::GetCurrentRank() >= overrideRank) EndTutorial();
}

bool Beyond_Start_Tutorial::IsDue() const {
    return Tutorial::IsDue() && ItemInfo::GetCurrentRank() < overrideRank && !"s_sol"_item->OwnsAnyAmountOf();
}

void Beyond_Start_Tutorial::EndTutorial() {
    Tutorial::EndTutorial();
    UIHideNano::isBeyondTutorialDue = false;
    UIHideNano::onFUTEComplete.Raise();
}

void Beyond_Start_Tutorial::OnDestroy() { UIHideNano::isBeyondTutorialDue = false; }

// -- Missions to the stars

using State = Beyond_Dispatch_Tutorial::TutorialState;

namespace {

ItemInfo& Phobos() { return *"beyond_dispatch_phobos"_item; }

void Record(State state) {
    PlayerPrefsUtil::SetInt(Beyond_Dispatch_Tutorial::tutorial_key, int(state));
    Analytics::LogTutorialEvent(ToLower(Beyond_Dispatch_Tutorial::tutorial_key), int(state), int(State::Finished));
}

void ShowTelescope(const char* header, const char* body) {
    ui().ShowDecisionPanel({.headerText = header,
                            .bodyText = body,
                            .spriteURL = "sprites/ach/telescope_icon_big",
                            .spriteHeight = 110,
                            .buttonParams = OneButton(Look::DISMISS),
                            .pause = false});
}

// Lays a blocker over a part of the HUD, with which it moves.
TutorialHold Cover(SceneObject& part) {
    SceneObject& blocker = AddRect(part, "blocker of the tutorial").object();
    blocker.Add<LayoutElement>().SetIgnored(true);
    blocker.Add<TouchArea>();
    return HoldUntilDropped([held = Ref(blocker)] {
        if (held && !world().IsTearingDown()) held->Destroy();
    });
}

// Keeps the player from dragging the panel away.
template <class Handle>
TutorialHold HoldHandle(HudBase& hud) {
    Ref handle(*hud.object().GetInChildren<Handle>(Inactive::Include));
    handle->DisableDragInput();
    return HoldUntilDropped([handle] {
        if (handle && !world().IsTearingDown()) handle->EnableDragInput();
    });
}

}   // namespace

State Beyond_Dispatch_Tutorial::GetCurrentState(int state) {
    return state >= 1 && state <= int(State::Finished) ? State(state) : State::Ready;
}

void Beyond_Dispatch_Tutorial::OnCreate() {
    instance = this;
    Record(State::Ready);
    if ("s_luna"_item->didShowCutscene || "stat_dispatch_complete"_item->maxLevelReached > 0) return FinishTutorial();

    OnRevealEnded.Connect(this, [this](ItemInfo& body) {
        if (body.type == "s_luna"_id) StartTutorial();
    });
    HudBase::OnStateChanged.Connect(this, [this](HudState) { FollowTheHud(); });
    DashboardUI::OnPanelStateChanged.Connect(this, [this](auto) { FollowTheHud(); });
    DispatchManager::OnStarted.Connect(this, [this](ItemInfo&) {
        if (!inTutorial || currentState >= State::MissionStarted) return;
        Enter(State::MissionStarted);
        Record(State::MissionStarted);
    });
    DispatchManager::OnFinished.Connect(this, [this](ItemInfo& mission) {
        // The player may have sent another mission than the one that the arrows pointed at.
        if (inTutorial && currentState == State::MissionStarted)
            FinishMission(&mission == &Phobos() ? "s_dispatch_tut_3" : "s_claim_mission");
    });
    DispatchManager::OnCollected.Connect(this, [this](ItemInfo& mission) {
        if (inTutorial && &mission == &Phobos()) FinishTutorial();
    });
}

void Beyond_Dispatch_Tutorial::StartTutorial() {
    if (currentState == State::Ready && !beginning.IsRunning()) beginning = StartRoutine(Begin());
}

Routine Beyond_Dispatch_Tutorial::Begin() {
    co_await TakeTurn(Weight::Told);
    // Nothing is covered for a mission that can't be sent.
    bool canBeSent = DispatchStore::IsOpen() && !Phobos().locked() && !DispatchManager::MissionIn(0) &&
                     DispatchManager::StateOf(Phobos()) == DispatchManager::State::Idle;
    if (!canBeSent) co_return FinishTutorial();
    rotation.emplace();
    ui().hud->SetState(HudState::Minimized);
    inTutorial = true;
    teaching = DispatchStore::isTaught.Take();
    Enter(State::SidePanelWaiting);
    Record(State::SidePanelWaiting);
    ShowTelescope("s_dispatch_tut_1", "s_dispatch_tut_2");
}

// The state follows from what is open, whichever key, handle or tab has opened or closed it.
void Beyond_Dispatch_Tutorial::FollowTheHud() {
    if (!inTutorial || currentState >= State::MissionStarted) return;
    bool isOpen = ui().hud->GetState() >= HudState::Split;
    bool isAtDispatch = *DashboardUI::lastPanelState == AbstractDashboard::PanelState::Dispatch;
    State state = !isOpen ? State::SidePanelWaiting : isAtDispatch ? State::MissionSlotWaiting : State::TabWaiting;
    if (state == currentState) return;
    // Opening the HUD ends a step, and that step is recorded. If the HUD opens with the missions in view, the step that
    // begins is recorded, too.
    if (currentState == State::SidePanelWaiting) {
        Record(currentState);
        if (isAtDispatch) Record(state);
    }
    Enter(state);
}

void Beyond_Dispatch_Tutorial::Enter(State state) {
    currentState = state;
    holds.clear();
    tabPointer.Show(state == State::SidePanelWaiting || state == State::TabWaiting);
    slotPointer.Show(state == State::MissionSlotWaiting);
    missionPointer.Show(state == State::MissionSlotWaiting);
    if (state >= State::MissionStarted) return;

    HudBase& hud = *ui().hud;
    holds.push_back(Cover(hud.mainContents->object()));
    // Keys and controllers reach the tree below the cover, so they need locks of their own.
    for (TutorialLock lock : {TutorialLock::Tap, TutorialLock::Nodes, TutorialLock::Keyboard})
        holds.push_back(Tutorial_Manager::instance->Hold(lock));
    if (state == State::SidePanelWaiting) return;
    // A click on the panel's edge still closes the panel, and leads back to the first step.
    holds.push_back(HoldHandle<LandscapeSlidePanel>(hud));
    if (state == State::TabWaiting) return holds.push_back(Cover(hud.Dashboard->object()));
    holds.push_back(Cover(hud.tabs->object()));
    holds.push_back(HoldHandle<SlideDragHandle>(hud));
}

void Beyond_Dispatch_Tutorial::FinishMission(const char* header) {
    inTutorial = false;
    teaching.reset();
    rotation.reset();
    StartRoutine([](const char* title) -> Routine {
        co_await TakeTurn(Weight::Told);
        ShowTelescope(title, "s_dispatch_tut_4");
    }(header));
}

void Beyond_Dispatch_Tutorial::FinishTutorial() {
    inTutorial = false;
    teaching.reset();
    Enter(State::Finished);
    Record(State::Finished);
    SaveSystem::SaveGame();
    rotation.reset();
}

// -- The next rank

void StardustAgain::OnFixedStep() {
    const ItemInfo& sun = *"s_sol"_item;
    tap.Show(ItemInfo::GetCurrentRank() > 1 && !sun.OwnsAnyAmountOf() && !Calculator::CanPlayerAffordItem(sun));
}

// -- The second star

void HideBeyond18Tutorial::OnFixedStep() {
    targetObj.Show(ItemInfo::GetCurrentRank() >= minRank && "s_alpha_centauri"_item->OwnsAnyAmountOf() &&
                   !"s_barnard_star"_item->OwnsAnyAmountOf());
}

}   // namespace game
