/*
 * Shows the panels that explain a converted save, warn of a damaged one and hand out compensation
 * for missions. Texts are put together as Message values; Tell opens one as a panel, and
 * TellInTurn is a coroutine that opens several one after another and then calls a function.
 * RealityRebootPopups starts its routines from the state of the save, and these wait for their
 * turn before they open a panel. The compensation grants its rewards only at the press on its last
 * panel.
 */
#include "oldsaves/RealityRebootPopups.h"

#include "core/GameController.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "oldsaves/rules/RealityRebootConversion.h"
#include "rewards/gifts/RewardFlight.h"
#include "save/SaveRestore.h"
#include "save/migration/SaveConversion.h"
#include "save/migration/SaveRepairs.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "tutorial/hints/TutorialHint.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

namespace {

constexpr const char* WARNING = "sprites/ui/warning";

// Filled by position throughout this file, so the order of the fields matters.
struct Message {
    std::string header, body, picture;
    int pictureHeight = 140;
    bool pause = false;
    std::function<void()> onConfirmed{};   // called at the press, while the panel is still there
};

// The button closes the panel by itself, and TellInTurn relies on that: it waits for the returned
// panel to go away.
UIDecisionPanel* Tell(const Message& message) {
    return ui().ShowDecisionPanel({.headerText = message.header,
                                   .bodyText = message.body,
                                   .spriteURL = message.picture,
                                   .spriteHeight = message.pictureHeight,
                                   .buttonParams = {{.color = Look::MAIN,
                                                     .text = "w_ok",
                                                     .onButtonDown = message.onConfirmed,
                                                     .closePanelOnButtonDown = true}},
                                   .pause = message.pause});
}

// Shows each message once the player has closed the one before.
Routine TellInTurn(std::vector<Message> messages, std::function<void()> then) {
    // The messages are a parameter by value and so live in the coroutine's frame; a reference
    // could dangle once the caller has returned.
    for (const Message& message : messages) {
        // The Ref turns false when the panel is gone, which is what the wait looks for. A plain
        // pointer would not show it.
        Ref<UIDecisionPanel> panel = Tell(message);
        co_await Until{[panel] { return !panel; }};
    }
    if (then) then();
}

std::string Readable(double amount) { return MakeReadableNumber(amount, {.compact = true}); }

// True from the second ascension on; after a single one the player still gets the `pre` texts.
bool IsRepeatAscender() { return "stat_ascend"_item->owned() > 1; }

Message ConvertedMetabits() {
    const Cry& bank = Calculator::bank();
    // Each term is given both amounts, `d` first and `g` second, whichever of them it shows.
    auto body = [&](const char* term) { return Format(term, Readable(bank.d), Readable(bank.g)); };
    // Asked first, so a repeat ascender gets this text even with a `g` above zero.
    if (IsRepeatAscender())
        return {"w_reboot_post_sing_conv_title", body("w_reboot_post_sing_conv"), "sprites/ui/conversionTut"};
    if (bank.g > 0)
        return {"w_entrobits_ideabits", body("w_reboot_pre_sing_conv_2"), "sprites/uiNobake/EntrobitIdeabit"};
    return {"w_entrobits", body("w_reboot_pre_sing_conv_1"), "sprites/uiNobake/entrobitTut"};
}

Message Upgrades() {
    if (IsRepeatAscender())
        return {"w_reboot_post_sing_upgrades_title", "w_reboot_post_sing_upgrades",
                "sprites/uiNobake/reboot_re_upgraded"};
    return {"w_reboot_pre_sing_upgrades_title", "w_reboot_pre_sing_upgrades", "sprites/uiNobake/reboot_purchase_nodes",
            200};
}

Message Suggestion() {
    return {"w_semblence_suggestion", IsRepeatAscender() ? "w_reboot_suggestion_post" : "w_reboot_suggestion_pre",
            "sprites/uiNobake/conversion_semblence_suggestion", 200};
}

// All three messages are built at this call, so the amounts are those in the bank at that moment
// and not when a panel opens.
Routine TellOfConversion(std::function<void()> then) {
    return TellInTurn({ConvertedMetabits(), Upgrades(), Suggestion()}, std::move(then));
}

void TryRepairCorruption() {
    // A failed repair ends here with a message; only a successful one leads on to the panel about
    // the restart.
    if (!RepairKnownCorruption()) return void(Tell({"w_alpha_complete_header", "save_repair_failed", WARNING}));
    ui().ShowDecisionPanel({.headerText = "save_repair_header",
                            .bodyText = "save_repair_restart",
                            .spriteURL = WARNING,
                            .showCloseButton = true});
}

}   // namespace

void RealityRebootPopups::OnStart() {
    // Both conditions can hold, and then both routines run; each waits at TakeTurn before it opens
    // a panel.
    if (RealityRebootConversion::isConverting()) StartRoutine(Explain());
    if (corruptionFound->IsFound()) StartRoutine(CheckSaveCorruption());
}

Routine RealityRebootPopups::Explain() {
    // The messages quote the bank, so nothing is explained while the conversion still awaits its
    // completion.
    co_await Until{[] { return !SaveConversion::AwaitsCompletion(); }};
    OwnedHint arrow({.kind = HintRow::Kind::Button, .target = "Engine", .term = "tut_converted_engine"});
    arrow.Show();
    // The arrow stays until the player has opened the ascension view, however long that takes.
    co_await Until{[] { return GameController::currentViewID == GameViewID::ASCENSION; }};
    arrow.Hide();
    co_await TakeTurn(Weight::Told);
    // Called only once the turn has come. FinishPopups follows after the third panel is closed, so
    // a player who leaves in between has begun but not finished.
    RealityRebootConversion::BeginPopups();
    co_await TellOfConversion(RealityRebootConversion::FinishPopups);
}

// The empty function at the end means that FinishPopups isn't called from here.
void RealityRebootPopups::ConvertedMetabitsPopup() { ui().StartRoutine(TellOfConversion({})); }
void RealityRebootPopups::UpgradesPopup() { ui().StartRoutine(TellInTurn({Upgrades(), Suggestion()}, {})); }
void RealityRebootPopups::SuggestionPopup() { Tell(Suggestion()); }

void RealityRebootPopups::EndPopup(int purchaseCount) {
    // The header and the body are finished texts here and not terms, as the count has to be filled
    // in.
    Tell({LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("w_success")),
          Format("w_reboot_autobuy_success", purchaseCount), "sprites/uiNobake/reboot_re_upgraded"});
}

// --- Warnings

Routine RealityRebootPopups::CheckSaveCorruption() {
    co_await TakeTurn(Weight::Saves);
    SaveWarnings::Trigger_SaveCorruptionAlert();
}

// OKOptionIndex counts from 0, so 1 means the repair button. That button is disabled at the press,
// so that one panel starts one repair.
void SaveWarnings::Trigger_SaveCorruptionAlert() {
    ui().ShowDecisionPanel(
        {.headerText = "w_alpha_complete_header",
         .bodyText = "w_alpha_save_corrupted_warning",
         .spriteURL = WARNING,
         .buttonParams = {AnswerButton(Look::DISMISS, "w_alpha_save_ok_save_manager", SaveRestore::OpenBackupUI),
                          {.color = Look::MAIN,
                           .text = "save_repair",
                           .onButtonDown = TryRepairCorruption,
                           .closePanelOnButtonDown = true,
                           .placeInRow = true,
                           .disableOnButtonDown = true}},
         .OKOptionIndex = 1,
         .showCloseButton = true});
}

void SaveWarnings::Trigger_PostConversionSaveCorruptWarning() {
    ui().ShowDecisionPanel({.headerText = "w_alpha_complete_header",
                            .bodyText = "w_alpha_save_converted_warning",
                            .spriteURL = WARNING,
                            .spriteHeight = 150,
                            .buttonParams = {{.color = Look::BAD, .text = "w_alpha_understand"}}});
}

void SaveWarnings::TryTrigger_PostConversionSaveCorruptWarningOnce() {
    constexpr const char* KEY = "PostConversionSaveCorruptWarningShown";
    if (PlayerPrefsUtil::GetInt(KEY) == 1) return;
    // The flag is saved before the panel opens: if the game is closed while the warning is up, it
    // doesn't come again.
    PlayerPrefsUtil::SetInt(KEY, 1);
    PlayerPrefsUtil::Save();
    Trigger_PostConversionSaveCorruptWarning();
}

// --- Compensation

static constexpr const char *IntroFutureSpriteUrl = "sprites/uiNobake/Future Popup Image",
                            *RewardGiftSpriteUrl = "sprites/altsheet/cube_gift_box_glow";
static constexpr int IntroFutureSpriteHeight = 180, RewardGiftSpriteHeight = 165;

// Returns the totals at once, while the rewards are granted later, at the press on the second
// panel. A caller can't take the return for a finished claim; `onClaimCompleted` tells of that.
RewardTotals PrimaryMissionStatCompensation::ApplyAndAwaitClaim(std::span<MissionsV2::Mission* const> missions,
                                                                std::function<void()> onClaimCompleted) {
    Evaluation evaluation = Calculate(missions, Calculator::statTotal, Calculator::statTotalIdeas);
    Log(evaluation);
    RewardTotals totals = evaluation.Totals;
    // With nothing to compensate no panel opens, and the callback runs before this returns.
    if (totals.MissionCount == 0) {
        if (onClaimCompleted) onClaimCompleted();
        return totals;
    }
    // Copies the totals and the callback, since it runs after this function has returned. The
    // grant comes first, so the callback already finds the rewards given, and the animation is
    // last.
    auto claim = [=] {
        GrantAggregatedRewards(totals);
        if (onClaimCompleted) onClaimCompleted();
        PlayRewardAnimations(totals);
    };
    std::string logits = fmt::format("{} {}", Readable(totals.Logits), logitCurrencyText);
    std::string prizes = Format("future_conversion_reward_body", Readable(totals.Varadodiz), logits);
    Message intro{"future_conversion_intro_header", "future_conversion_intro_body", IntroFutureSpriteUrl,
                  IntroFutureSpriteHeight, true};
    Message gift{"ws_thank_you_header", prizes, RewardGiftSpriteUrl, RewardGiftSpriteHeight, true, claim};
    // The claim hangs on the button of `gift`, so no function is needed after the list.
    ui().StartRoutine(TellInTurn({intro, gift}, {}));
    return totals;
}

void PrimaryMissionStatCompensation::PlayRewardAnimations(const RewardTotals& totals) {
    // Without a HUD nothing flies, but the claim has granted the rewards by then.
    if (!ui().hud) return;
    Vector2 from = ui().hud->GetTopBarPoint();
    // Limits what flies, not what is given: 250 show as 30, and 4.7 as 4. The limit is applied
    // before the cast, because a huge double doesn't fit into an int.
    LetFly(Reward::Kind::Varadodiz, int(std::min(totals.Varadodiz, 30.0)), from);
    LetFly(Reward::Kind::Logits, int(std::min(totals.Logits, 10.0)), from);
}

}   // namespace game
