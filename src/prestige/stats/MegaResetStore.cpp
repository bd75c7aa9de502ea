#include "prestige/stats/MegaResetStore.h"

#include "core/GameController.h"
#include "game/GameControllerBase.h"
#include "items/ItemLiterals.h"
#include "presentation/figures/ItemModels.h"
#include "presentation/figures/UIModelPreview.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/rules/MegaResetLogic.h"
#include "prestige/stats/UIRealitySectionExpander.h"
#include "save/SaveFileIO.h"
#include "stores/lists/ToolboxStore.h"
#include "text/LocalizedUiText.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/StatefulTexts.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using namespace EngineLook;
using LocalizedUiText::Format;

namespace {

SceneObject& AddCrystal(SceneObject& parent) {
    return AddModelPreview(parent, {200, 140}, ItemModel(*"rebirth_simspeed"_item)).object();
}

std::string Worded(const std::string& term) { return MegaResetLogic::ReplaceMegaResetText(LocalizedUiText::Get(term)); }

UIDecisionPanelParams ChoiceDialog(const std::string& header, const std::string& body, std::function<void()> onYes,
                                   std::function<void()> onNo = {}) {
    return {.headerText = header,
            .bodyText = Worded(body),
            .buttonParams = {AnswerButton(Look::DISMISS, "w_no", std::move(onNo)),
                             AnswerButton(Look::BAD, "w_yes", std::move(onYes))},
            .enableButtonDelay = UIBasePanel::UNASKED_DELAY};
}

bool Restart(MegaResetLogic::Result result) {
    if (!result.success) return false;
    GameControllerBase::ForgetTreeCameras();
    ui().DisableUIInput();
    UIManager::ShowLegacyProtocolTransition(Format("legacyprotocol_cutscene_header"),
                                            Format("legacyprotocol_cutscene_body"));
    return true;
}

Routine TellOfReward() {
    co_await TakeTurn(Weight::Won);
    ui().ShowDecisionPanel({.headerText = "legacyprotocol_thirddialog_header",
                            .bodyText = Worded("legacyprotocol_thirddialog_body"),
                            .buttonParams = {AnswerButton(Look::MAIN, "w_ok")},
                            .objParams = {{.made = Template("crystal", AddCrystal), .siblingOrder = 0}},
                            .onDismiss = [] { MegaResetLogic::didJustMegaReset = false; }});
}

const RegisterTool resetTool({.order = 900,
                              .name = "resetsimulation_tool",
                              .note = "resetsimulation_tool_note",
                              .icon = "sprites/ui/warning",
                              .open =
                                  [] {
                                      ResetSimulationCommand::TriggerResetSimulationCommand(
                                          SimulationOrigin::MainSimulation, [](bool didReset) {
                                              LogInfo("Exiting Reset Main Sim Flow with didReset = {}",
                                                      didReset ? "True" : "False");
                                          });
                                  },
                              .isShown = [] { return GameController::currentViewID == GameViewID::ASCENSION; }});

}   // namespace

void MegaResetStore::AddTo(SceneObject& list) {
    using enum MegaResetLogic::State;
    using namespace Quill::UI::Stateful;
    UIRealitySectionExpander& section = UIRealitySectionExpander::AddTo(list, "legacyprotocol");
    auto& store = section.object().Add<MegaResetStore>();
    AddCrystal(section.Body());
    // Says what the protocol offers, or that the player has taken it.
    auto& text = Look::AddText(section.Body(), "").object().Add<StatefulText>();
    text.applyColor = false;
    text.states = {{{.stateId = int(Locked)}, {}, "legacyprotocol_offer"},
                   {{.stateId = int(Unlocked)}, {}, "legacyprotocol_offer"},
                   {{.stateId = int(AlreadyClaimed)}, {}, "legacyprotocol_claimed"}};
    text.AssignTextConverter(MegaResetLogic::ReplaceMegaResetText);
    UIButtonBase& claimButton = Look::AddButton(section.Body(), "legacyprotocol_claim", Look::BAD,
                                                [&store] { store.ClickEnterMegaPrestigeFlow(); });
    section.OnExpandOrShrink.Connect(&store, [](bool isExpanded) {
        if (isExpanded && UIManager::Orientation() == GameOrientation::Portrait)
            ui().hud->SetState(HudState::Maximized);
    });
    auto& states = section.object().Add<StateForwarder>();
    states.targets = {text};
    states.listeners.Connect(&store, [&](int, int state, const std::string&, bool) {
        section.SetLocked(state == int(Locked));
        claimButton.SetTint(state == int(AlreadyClaimed) ? Look::DISMISS : Look::BAD);
    });
    RefreshEvery(section.object(), 0_s, [&] {
        MegaResetLogic::State state = MegaResetLogic::PickCorrectState();
        states.SetState(int(state));
        section.Value().SetText(state == Locked ? Format("section_locked", MegaResetLogic::MegaReset_RequiredSimLevel)
                                : state == AlreadyClaimed ? "<sprite=11>"
                                                          : "");
    });
}

void MegaResetStore::Ask(const std::string& dialog, std::function<void()> onYes) {
    UIDecisionPanelParams panel = ChoiceDialog(dialog + "_header", dialog + "_body", std::move(onYes));
    panel.objParams = {{.made = Template("crystal", AddCrystal), .siblingOrder = 0}};
    question = ui().ShowDecisionPanel(panel);
}

bool MegaResetStore::ClickEnterMegaPrestigeFlow() {
    if ((question && !question->IsClosing()) || waiting.IsRunning()) {
        LogInfo("already in bInMegaPrestigeFlow!");
        return false;
    }
    if (MegaResetLogic::IsLegacyProtocolInitialized()) {
        question = ui().ShowDecisionPanel(
            {.headerText = "legacyprotocol_none_header",
             .bodyText = "legacyprotocol_none_body",
             .buttonParams = {{.color = Look::MAIN, .text = "w_cancel", .placeInRow = true, .height = 80}},
             .showCloseButton = true});
        return false;
    }
    auto askAgain = [this] {
        Ask("legacyprotocol_seconddialog", [] {
            MegaResetLogic::Result result = MegaResetLogic::PerformLegacyProtocol();
            if (!Restart(result)) LogError("Failed to actually perform legacy protocol, error code {}", result.code);
        });
    };
    Ask("legacyprotocol_firstdialog", [self = Ref(this), askAgain] {
        if (self && self->IsActive()) self->waiting = CallLater(*self, 1_s, askAgain).InRealTime();
    });
    return true;
}

void MegaResetStore::EnterNewResetSimulationFlow(std::function<void(bool)> afterCallback) {
    auto tell = [afterCallback = std::move(afterCallback)](bool didReset) {
        if (afterCallback) afterCallback(didReset);
    };
    auto ask = [tell](const std::string& dialog, std::function<void()> onYes) {
        auto panel = ChoiceDialog(dialog + "_title", dialog + "_body", std::move(onYes), [tell] { tell(false); });
        std::ranges::reverse(panel.buttonParams);
        panel.OKOptionIndex = 1;   // nobody wipes a run with a key pressed in passing
        ui().ShowDecisionPanel(panel);
    };
    ask("resetsimulation_firstpopup", [=] {
        ask("resetsimulation_secondpopup", [tell] { tell(Restart(MegaResetLogic::PerformMainSimulationReset())); });
    });
}

void MegaResetStore::ShowJustResetUI() { ui().StartRoutine(TellOfReward()); }

void ResetSimulationCommand::TriggerResetSimulationCommand(SimulationOrigin forOrigin,
                                                           std::function<void(bool)> afterCallback) {
    if (forOrigin == SimulationOrigin::MainSimulation)
        return MegaResetStore::EnterNewResetSimulationFlow(std::move(afterCallback));
    LogError("ResetSimulation currently only supported for Main Simulation!");
    if (afterCallback) afterCallback(false);
}

}   // namespace game
