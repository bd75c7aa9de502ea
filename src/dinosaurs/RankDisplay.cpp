/*
 * Fills the face of the medal and opens the panels behind it. A tap leads either to a panel that
 * only informs or, if Dinosaurs::CanPrestige allows it, to the offer of a prestige. The offer
 * leads on to a confirmation, and nothing is reset before that is answered with yes. Both detail
 * panels share one body, which reads rank and prestige when it is built. The functions for testers
 * at the end reach the resets without asking CanPrestige.
 */
#include "dinosaurs/RankDisplay.h"

#include "core/Constants.h"
#include "dinosaurs/DinosaurController.h"
#include "dinosaurs/rules/Dinosaurs.h"
#include "engine/canvas/Label.h"
#include "items/ItemLiterals.h"
#include "online/rules/telemetry/Analytics.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIBasePanel.h"
#include "ui/panels/UIDecisionPanelParams.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

namespace {

// The valley's own colours, as each world has them on the panel of its rank.
constexpr Color INK = Color::Hex(0xa2e761), GOLD = Color::Hex(0xffbc00), PANEL = Color::Hex(0x426b1a),
                PAPER = Color::Hex(0x354328);

// One side of the picture of before and after. The bar is filled to 1 whatever the rank is: it
// shows the colour of the prestige, not progress.
void AddStanding(SceneObject& row, int prestige, int rank) {
    SceneObject& column = Look::AddColumn(row, "standing", 4);
    column.Add<LayoutElement>().SetPreferredWidth(100).SetFlexible({1, -1});
    Look::AddTitle(column, Format("rank_number", rank));
    Look::Align(Look::AddNote(column, Format("rank_prestige_count", prestige)), TextAlign::Center);
    Look::AddBar(column, Dinosaurs::GetRankColor(prestige)).SetFillAmount(1);
}

// Shows the player's rank, the rank after a prestige, and what the prestige gives.
SceneObject& AddPrestigeDetail(SceneObject& parent) {
    int prestige = ItemInfo::GetPrestigeRank(), rank = ItemInfo::GetCurrentRank();
    // These two exclude each other, as CanPrestige is false from DINO_MAX_PRESTIGE on. So the
    // second column can't promise a prestige beyond the top.
    bool isReady = Dinosaurs::CanPrestige(), isAtTheTop = prestige >= Constants::DINO_MAX_PRESTIGE;
    SceneObject& detail = Look::AddColumn(parent, "prestige detail", 14);

    // At prestige 2 and rank 51 the row shows rank 51 with prestige 2, the arrow, then rank 1 with
    // prestige 3. At the top the first column stands alone, and in all other cases the bare rank
    // is shown in large type.
    if (isReady || isAtTheTop) {
        SceneObject& standings = Look::AddRow(detail, "standings", 16);
        AddStanding(standings, prestige, rank);
        if (isReady) {
            Look::AddIcon(standings, FindSprite("sprites/ui/leads_to"), 28, Look::HIGHLIGHT);
            AddStanding(standings, prestige + 1, 1);
        }
    } else {
        std::string extinction = Utility::CapitalizeFirstLetter(LocalizedUiText::Get("lte_extinction"));
        Label& text =
            Look::AddText(detail, fmt::format("<b><size=20><color={}>{}</color></size><br><size=72>{}</size></b>",
                                              INK.Name(), extinction, rank));
        Look::Align(text, TextAlign::Center);
    }

    const char* explanation = isAtTheTop ? "d_maxPrestige" : isReady ? "d_canPrestige" : "d_prestige_hint";
    Look::Align(Look::AddText(detail, explanation), TextAlign::Center);
    // BeginAgain sets the count of this card to the number of prestiges, so the row tells what the
    // player gets one more of.
    const ItemInfo& card = *"d_mesozoic"_item;
    Look::AddStoreRow(detail, card.DisplayName(), card.Description(), card.icon());
    if (isReady) Look::AddNote(detail, "d_prestige_keeps");
    return detail;
}

// The body is registered under a name while the program's statics are set up. PanelOfDetail
// doesn't look that name up but wraps the same function itself.
const RegisterTemplate prestigeDetail("ui/PrestigeDetailUI", AddPrestigeDetail);

// The common base of both detail panels; the callers change or add to it before they show it.
UIDecisionPanelParams PanelOfDetail(std::string header) {
    return {.headerText = std::move(header),
            .objParams = {{.made = Template("prestige detail", AddPrestigeDetail)}},
            .pause = false,
            .showCloseButton = true,
            .dismissOnBackgroundTouch = true};
}

// Testers read English, so these texts are no terms.
void AskTester(const char* header, const char* text, UIDecisionPanelButtonParams yes, const char* no) {
    // The parameters came by value, so these settings touch this copy alone. The button is
    // disabled by the first press, so that a double tap doesn't run a reset twice.
    yes.height = 80;
    yes.disableOnButtonDown = true;
    ui().ShowDecisionPanel({.headerText = header,
                            .subheaderText = text,
                            .spriteURL = "sprites/ach/ach_bomb",
                            .buttonParams = {yes, {.color = Look::DISMISS, .text = no, .height = 50}},
                            .pause = false,
                            .dismissOnBackgroundTouch = true});
}

}   // namespace

RankDisplay& RankDisplay::AddTo(SceneObject& tree, Vector2 place) { return PlaceIn(tree, place).Add<RankDisplay>(); }

// GetRankColor gets no argument here and so takes the colour of the player's own prestige.
RankMedal::Face RankDisplay::Read() const {
    return {LocalizedUiText::Get("d_rank"), ItemInfo::GetCurrentRank(), Dinosaurs::GetRankColor(),
            ItemInfo::GetPrestigeRank(), Dinosaurs::CanPrestige()};
}

// The flag wins even if a prestige is possible: then the tap informs and offers nothing.
void RankDisplay::TileClick() { bDoNotAllowPrestigeFromButton ? ShowPrestigeRanks() : TryPrestige(); }

void RankDisplay::TryPrestige() { Dinosaurs::CanPrestige() ? ShowPrestige() : ShowPrestigeRanks(); }

void RankDisplay::ShowPrestigeRanks() {
    int prestige = ItemInfo::GetPrestigeRank();
    UIDecisionPanelParams panel = PanelOfDetail(fmt::format(
        "<b><color={}>{}</color></b>", INK.Name(), Utility::CapitalizeAllLetter(LocalizedUiText::Get("w_mesozoic"))));
    panel.subheaderText =
        prestige > 0 ? fmt::format("<b><color={}>{} {}</color></b>", GOLD.Name(),
                                   LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("d_prestige")), prestige)
                     : fmt::format("<b><size=20><color={}>{}</color></size></b>", INK.Name(),
                                   LocalizedUiText::Get("w_rank_of_simulation"));
    // Takes back the close button that PanelOfDetail asked for. A touch on the background still
    // dismisses the panel.
    panel.showCloseButton = false;
    panel.colorPanelBackground = PANEL;
    panel.colorBodyBackground = PAPER;
    ui().ShowDecisionPanel(panel);
}

void RankDisplay::ShowPrestige() {
    UIDecisionPanelParams panel = PanelOfDetail(Utility::CapitalizeFirstLetter(LocalizedUiText::Get("d_prestige")));
    // This button resets nothing. It closes the offer and opens the confirmation.
    panel.buttonParams = {
        {.color = Look::MAIN, .text = "d_proceed", .onButtonDown = ShowConfirmation, .closePanelOnButtonDown = true}};
    ui().ShowDecisionPanel(panel);
}

void RankDisplay::ShowConfirmation() {
    // The game isn't paused behind the panel, so the condition is asked again at the moment of the
    // answer. The log comes before the reset, while the old rank and prestige still stand.
    auto confirmed = [] {
        if (!Dinosaurs::CanPrestige()) return;
        Analytics::LogDinoPrestigeRank();
        LteController::ResetProgressDinoPrestage();
    };
    // OKOptionIndex counts from 0, so 1 means the button that reboots. The delay keeps a hasty
    // second tap on the offer from answering this panel.
    ui().ShowDecisionPanel(
        {.headerText = "d_reboot",
         .spriteURL = "sprites/ach/ach_reboot",
         .spriteHeight = 180,
         .buttonParams = {DismissButton("d_systemNotReady"), AnswerButton(Look::MAIN, "d_systemReady", confirmed)},
         .OKOptionIndex = 1,
         .pause = false,
         .enableButtonDelay = UIBasePanel::UNASKED_DELAY});
}

// Unlike the confirmation above, this doesn't ask CanPrestige, so it works at any rank. At the
// highest prestige the count stays where it is, but the run still begins again.
void ResetDinoPrestige() { LteController::ResetProgressDinoPrestage(); }

void AskToResetDinoPrestige() {
    AskTester(
        "Reboot Progress",
        "Reset the Mesozoic, start on rank 1 but keep all your epic and rare evolution trait cards. Also get one gift "
        "loot box",
        {.color = Look::MAIN, .text = "My system is ready", .onButtonDown = ResetDinoPrestige}, "I'm not ready");
}

// ResetProgress sets the prestige to 0 too, whereas the reboot above adds one.
void AskToResetDinoProgress() {
    AskTester(
        "!RESET DINO PROGRESS!",
        "Beta testers, this will reset the dino system. As we tune the progression, starting over from scratch will "
        "help give us a clean progression playthrough.",
        {.color = Look::BAD, .text = "OK Boss", .onButtonDown = LteController::ResetProgress}, "I'm still testing");
}

}   // namespace game
