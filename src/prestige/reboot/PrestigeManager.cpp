#include "prestige/reboot/PrestigeManager.h"

#include "core/Constants.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "items/ItemInfo.h"
#include "missions/rules/PrimaryMissionController.h"
#include "online/rules/telemetry/Analytics.h"
#include "prestige/reboot/RebootSequence.h"
#include "text/LocalizedUiText.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/cinema/CinemaController.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

static Ref<UIDecisionPanel> decisionPanel;

static void OpenSecondPrestigeConfirmation() {
    if (decisionPanel || RebootSequence::IsUnderWay()) return;
    Analytics::LogFirstReboot("first_reboot_open_next");
    decisionPanel = ui().ShowDecisionPanel(
        {.headerText = "tut_oceanlife_popup_title",
         .bodyText = "tut_oceanlife_popup_body",
         .spriteURL = "sprites/altsheet/oceanlife",
         .spriteHeight = 180,
         .buttonParams = {AnswerButton(Look::DISMISS, "w_later",
                                       [] { Analytics::LogFirstReboot("first_reboot_reject"); }),
                          AnswerButton(Look::REBOOT, "d_upgrade", PrestigeManager::TriggerFirstReboot)},
         .objParams = {{.made = Template::Find("ui/UIPrestigeConfirmation_1")}},
         .OKOptionIndex = 1,
         .pause = false,
         .enableButtonDelay = UIBasePanel::UNASKED_DELAY});
}

void PrestigeManager::TriggerFirstPrestige() {
    if (decisionPanel || Calculator::HasPrestigedMainSim() || RebootSequence::IsUnderWay()) return;
    Analytics::LogFirstReboot("first_reboot_open");
    CallLater(ui(), 0.2_s, OpenSecondPrestigeConfirmation);
}

void PrestigeManager::TriggerFirstReboot() {
    if (Calculator::HasPrestigedMainSim()) return;
    if (RebootSequence::EndWorldWith([] { return RebootSequence::GoOut(3_s); }))
        Analytics::LogFirstReboot("first_reboot_accept");
}

void PrestigeManager::RebootWarning() {
    using LocalizedUiText::Get;
    cinema().MinorEffect3(0.15_s);
    if (auto* hud = ui().Find<Hud>()) {
        ItemCard card;
        card.title = Get("glitch_title");
        card.category = Get("w_anomaly");
        card.icon = FindSprite("sprites/altsheet/glitch");
        card.explanation = Get("tut_events_portal_tooltip_title");
        card.description = Get("tut_events_portal_tooltip_text");
        hud->Tooltips->SetOverRideTooltip(std::move(card));
    }
    ui().ShowDecisionPanel({.headerText = "tut_glitch_detected_title",
                            .bodyText = "tut_glitch_detected_desc",
                            .spriteURL = "sprites/altsheet/glitch",
                            .spriteHeight = 140,
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

static void GoOnLand(ItemInfo& tetrapod) {
    if (!Calculator::BuyItem(tetrapod)) return;
    PrimaryMissionController* missions = primaryMissions();
    if (auto* mission = missions ? missions->CurrentMission(MissionsV2::TreeType::ZEZ) : nullptr)
        missions->Runtime().ConfirmClaim(*mission);
    if (Constants::SkipCutscenes) PrestigeManager::TriggerFirstReboot();
}

void PrestigeManager::TetrapodRebootConfirmation(ItemInfo& info) {
    auto proceed = [item = Ref(info)] {
        if (item) GoOnLand(*item);
    };
    ui().ShowDecisionPanel({.headerText = "tetrapod_title",
                            .bodyText = "tetrapod_body",
                            .spriteURL = "sprites/altsheet/oceanlife",
                            .spriteHeight = 200,
                            .buttonParams = {{.color = Look::REBOOT,
                                              .text = "tetrapod_proceed",
                                              .onButtonDown = proceed,
                                              .closePanelOnButtonDown = true}},
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

// A controller steps from item to item, so the glitch gets one that stands for it.
void PopupEarlyReboot::OnCreate() {
    ItemInfo& standIn = ItemInfo::MakeSynthetic("first glitch");
    standIn.category = CategoryType::GLITCH;
    standIn.spriteReference = ItemSpriteReference::Content(ItemSpriteReference::SIMULATION_SHARED_GROUP, "glitch");
    standIn.triggerable_tree = this;
}

}   // namespace game
