#include "tutorial/main/RebootTutorials.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "prestige/engine/AscensionUI.h"
#include "prestige/engine/UIAscensionCanister.h"
#include "prestige/rules/RebootAdvice.h"
#include "save/migration/SaveConversion.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "tree/camera/CameraHandler.h"
#include "tree/nodes/NodeBase.h"
#include "tree/views/GameView.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

static bool IsInEngine() { return GameController::currentViewID == GameViewID::ASCENSION; }

static UIDecisionPanelParams SemblancePanel(std::string header, std::string body, std::string button = "w_ok") {
    return {.headerText = std::move(header),
            .bodyText = std::move(body),
            .buttonParams = OneButton(Look::DISMISS, std::move(button)),
            .pause = false,
            .showRuzizudedPopup = true};
}

// -- The first reboot

static void PreSelectRealityEngine() {
    if (NodeBase* tile = "a_ascension"_item->lifeTile.Get()) tile->SetAsActiveNode();
}

static void PanToEntropyCompiler() {
    const ItemInfo& compiler = *"a_entrobit_compiler"_item;
    if (!compiler.lifeTile || !IsInEngine()) return;
    CameraHandler& camera = *GameController::camHandler;
    camera.CompleteSmoothMovement();
    camera.PanTo(compiler.position, 1);
    camera.ZoomTo(GameController::CurrentView()->fov, 1);
}

RE_First_Reboot_Tutorial::RE_First_Reboot_Tutorial() {
    Offer("PreSelectRealityEngine", PreSelectRealityEngine);
    Offer("PanToEntropyCompiler", PanToEntropyCompiler);
    Offer("ShowComplexityPopup", [this] { StartRoutine(ShowComplexityPopup({})); }, Operation::ClosesPopup);
    Offer("DelayShowComplexityPopup", [this] { StartRoutine(ShowComplexityPopup(1_s)); }, Operation::ClosesPopup);
    Offer("ShowEndingPopup", [this] { ShowEndingPopup({}); }, Operation::ClosesPopup);
    Offer("DelayShowEndPopup", [this] { ShowEndingPopup(2_s); }, Operation::ClosesPopup);
}

bool RE_First_Reboot_Tutorial::IsDue() const {
    bool hasEngine = "a_ascension"_item->OwnsAnyAmountOf();
    if (!script.start.HasStarted()) return !hasEngine && Tutorial::IsDue();
    // A player who has quit before they opened the engine needs the way, too.
    return IsInEngine() && !IsOver();
}

bool RE_First_Reboot_Tutorial::IsOver() const { return "a_entrobit_compiler"_item->OwnsAnyAmountOf(); }

// Shows how the canister on the engine's dashboard fills. The canister ends that with a panel of its own.
Routine RE_First_Reboot_Tutorial::ShowComplexityPopup(Duration delay) {
    constexpr auto TAB = AbstractDashboard::PanelState::ZezMetabit;
    co_await delay;
    co_await TakeTurn(Weight::Told);
    if (IsInEngine()) {
        HudState before = ui().hud->GetState();
        AscensionUI::instance->OpenTab(TAB, false);
        const DashboardPanel& store = *AscensionUI::instance->Dashboard->PanelOf(TAB);
        if (auto* canister = store.object().GetInChildren<UIAscensionCanister>()) canister->DoTutorial();
        co_await Until{IsPlayerFree};
        ui().hud->SetState(before);
    }
    SetPopupAsClosed();
}

void RE_First_Reboot_Tutorial::ShowEndingPopup(Duration delay) {
    Tell(
        SemblancePanel("tut_simulation_2_popup_title", "tut_simulation_2_popup_body", "w_letsgo"),
        [this] { SetPopupAsClosed(); }, delay);
}

// -- The second reboot

Second_Reboot_Tutorial::Second_Reboot_Tutorial() {
    Offer("ShowNudgePopup", [this] { ShowNudgePopup(); }, Operation::ClosesPopup);
}

bool Second_Reboot_Tutorial::IsSkipped() const {
    return ("a_ascension"_item->OwnsAnyAmountOf() && "item_monkey"_item->owned() > 1) || SaveConversion::isOfOldGame;
}

bool Second_Reboot_Tutorial::MayBegin() const { return !Calculator::isAscending && Tutorial::MayBegin(); }

void Second_Reboot_Tutorial::Accept() {
    notice = RebootAdvice::isTaught.Take();
    Tutorial::Accept();
}

void Second_Reboot_Tutorial::ShowNudgePopup() {
    routine.Stop();
    routine = StartRoutine(Nudge());
}

// The panel names what a reboot pays when it opens: that may have grown meanwhile.
Routine Second_Reboot_Tutorial::Nudge() {
    co_await 2_s;
    co_await TakeTurn(Weight::Told);
    std::string metabits =
        MakeReadableNumber("stat_total_entropy_bits_on_reboot"_item->BigOwned(), {.omitsZeros = true});
    Tell(SemblancePanel("w_reboot_sim", LocalizedUiText::Format("tut_second_reboot_body", metabits)),
         [this] { SetPopupAsClosed(); });
}

void Second_Reboot_Tutorial::EndTutorial() {
    notice.reset();
    Tutorial::EndTutorial();
}

// -- The first nanobot

First_Nanobot_Tutorial::First_Nanobot_Tutorial() {
    isFlaggedAtStart = true;   // its metabits come with the first step
    Offer("HideRebootBtn", [this] { HideRebootBtn(); });
    Offer("ShowRebootBtn", [this] { ShowRebootBtn(); });
    Offer("ShowEndingPopup", [this] { ShowEndingPopup(); }, Operation::ClosesPopup);
}

bool First_Nanobot_Tutorial::IsDue() const {
    return "stat_nanobot_tutorial_ready"_item->owned() == 1 && Tutorial::IsDue();
}

// After the first crash the HUD is still hidden, and this tutorial would only hide it again.
bool First_Nanobot_Tutorial::MayBegin() const { return IsInEngine() && HasTurn(this, Weight::Told); }

void First_Nanobot_Tutorial::HideRebootBtn() {
    constexpr Duration FADE = 0.5_s;
    auto holds = std::array{AscensionUI::TutorialNavigationLocked.Take(), AscensionUI::overrideRebootBtn.Take()};
    rebootButton = HoldUntilDropped([FADE, holds = std::move(holds)]() mutable {
        holds = {};
        if (!world().IsTearingDown()) ui().hudCanvasGroup->FadeIn(FADE);
    });
    ui().hud->SetState(HudState::Minimized);
    ui().hudCanvasGroup->FadeOut(FADE);
}

// Gives the buttons back to a player who has spent the gift on something else, or has left by a key.
void First_Nanobot_Tutorial::OnFrame() {
    Tutorial::OnFrame();
    if (rebootButton && (!IsInEngine() || currentStep->IsStranded())) ShowRebootBtn();
}

void First_Nanobot_Tutorial::ShowEndingPopup() {
    UIDecisionPanelParams panel = SemblancePanel("tut_nanobot_title", "tut_nanobot_body", "sv_confirm");
    panel.showCloseButton = panel.dismissOnBackgroundTouch = true;
    Tell(panel, [this] {
        ShowRebootBtn();
        SetPopupAsClosed();
    });
}

void First_Nanobot_Tutorial::EndTutorial() {
    ShowRebootBtn();
    Tutorial::EndTutorial();
}

}   // namespace game
