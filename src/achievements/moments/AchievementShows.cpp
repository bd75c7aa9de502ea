#include "achievements/moments/AchievementShows.h"

#include "achievements/moments/ThankYouNote.h"
#include "achievements/rules/AchievementClaims.h"
#include "achievements/rules/Supporters.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/Achievement.h"
#include "items/AchievementTable.h"
#include "items/ItemLiterals.h"
#include "nanobots/rules/AssistantGroup.h"
#include "online/accounts/UIAccountManager.h"
#include "online/rules/platform/GameServiceManager.h"
#include "online/rules/telemetry/Analytics.h"
#include "presentation/audio/AudioController.h"
#include "save/SaveSystem.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "tree/cinema/CinemaController.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/PopNote.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"
#include "ui/panels/UIDecisionPanel.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;
using LocalizedUiText::Get;

namespace {

constexpr Duration NOTE_DELAY_IN_THE_BEYOND = 12_s;
constexpr int STORY_PICTURE_HEIGHT = 220;
constexpr std::string_view OMEN = "omen";
const std::string UNTOLD = "untold_";   // begins the names of the states that save what is still to be told

bool IsUntold(const std::string& key) { return SaveSystem::statesDictionary().Has(UNTOLD + key); }

void ShowNote(const std::string& key) {
    if (ItemInfo* item = ItemInfo::FindItemOrNull(key)) UIManager::ShowNote(*item);
}

// Shows a note about an achievement. A press on it leads to its tile.
void ShowNoteOf(ItemInfo& item) {
    Analytics::LogEvent(item.GetId());
    if (!Gates::Named("dashboard")()) return;   // a beginner has no panel yet to which the note could lead
    auto section = AchievementClaims::SectionOf(item);
    if (!section || !AchievementClaims::IsShownHere(*section)) return;
    auto* notes = ui().Find<PopNotes>();
    if (!notes) return;
    notes->Show(item);
    UIManager::onNotification.Raise(item);
}

// Whether no earlier run had one. Older versions counted purchases, but didn't mark them all; the count of a generator
// may begin at 1.
bool IsNews(const Purchase& purchase) {
    const ItemInfo& item = *purchase.item;
    return purchase.isFirstEver && item.TimesBought() <= purchase.count + item.IsGenerator();
}

// Most achievements are earned anew in each run, but a story is told once: when its thing is bought for the first time
// of all. It waits from this purchase until it is read, also if the game is closed or rebooted meanwhile.
void ExpectStories(const Purchase& purchase) {
    if (!opensUnaskedPanels || !IsNews(purchase)) return;
    for (const auto& [key, row] : AchievementTable()) {
        if (std::ranges::count(row.items, purchase.item->type) == 0 ||
            Achievement::findAchievement(key).isAchievementUnlocked())
            continue;
        for (const AchievementEffect& effect : row.effects)
            if (effect.kind == AchievementEffect::Kind::Story && effect.AppliesNow())
                SaveSystem::statesDictionary().Set(UNTOLD + key, 1);
    }
}

// Opens a panel once the player is free. If the game is closed before, the panel comes at the next start.
void Tell(const std::string& key, std::function<void()> show, bool letsLook = false) {
    if (!opensUnaskedPanels) return;
    std::string state = UNTOLD + key;
    SaveSystem::statesDictionary().Set(state, 1);
    UnaskedPanels::TakeBack(key);
    auto tell = [state, show = std::move(show)] {
        SaveSystem::statesDictionary().Remove(state);
        show();
    };
    UnaskedPanels::Open(tell, key, Weight::Told, letsLook);
}

void ShowStory(const std::string& key, const AchievementEffect& story) {
    const ItemInfo* achievement = ItemInfo::FindItemOrNull(key);
    if (!achievement) return;   // the achievement belonged to an event that is over
    ui().ShowDecisionPanel({.headerText = achievement->DisplayName(),
                            .bodyText = story.name,
                            .spriteURL = story.picture,
                            .spriteHeight = STORY_PICTURE_HEIGHT,
                            .buttonParams = {{.color = Look::DISMISS, .text = "w_ok"}}});
}

UIDecisionPanelParams CurrencyExplanation(const std::string& name, std::string body, const char* picture) {
    return {.headerText = LocalizedCase::CapitalizeFirstLocalized(name),
            .bodyText = std::move(body),
            .spriteURL = picture,
            .spriteHeight = 120,
            .buttonParams = {{.color = Look::DISMISS, .text = "w_ok"}}};
}

void ExplainEntropy() {
    std::string name = Get("d_entropy"), word = fmt::format("<color=yellow>{}</color>", name);
    std::string body = Format("ach_collect_entropy", "<sprite=0>", word) + "\n\n" + Format("ach_use_entropy", word);
    auto panel = CurrencyExplanation(name, std::move(body), "sprites/ui/entropy");
    panel.onDismiss = [] { Analytics::LogEvent("entropy_popup_closed"); };
    ui().ShowDecisionPanel(panel);
    Analytics::LogEvent(Analytics::EVENT_ENTROPY_POPUP);
}

void AskToLinkTheSave() {
    if (!GameServiceManager::IsPresent() || GameServiceManager::IsAuthenticated()) return;
    if (Constants::mode() == APPLICATION_MODE::ALPHA) return;
    ui().ShowDecisionPanel(
        {.headerText = "w_save_enable",
         .bodyText = "w_save_link_account",
         .spriteURL = "sprites/altsheet/save-icon-silhouette",
         .buttonParams = {DismissButton("w_later"),
                          AnswerButton(Look::MAIN, "w_yes", UIAccountManager::OnConfirmLinkAccount)}});
}

bool WantsReview() { return Constants::mode() != APPLICATION_MODE::ALPHA && "stat_ascend"_item->owned() > 2; }

}   // namespace

void ShowVaradodizExplanation() {
    std::string name = Get("w_varadodiz"), word = fmt::format("<color=#FF91EC>{}</color>", name);
    std::string body = Format("ach_collect_entropy", word, "<sprite=4>") + "\n\n" + Format("w_use_varadodiz", word);
    auto panel = CurrencyExplanation(name, std::move(body), "sprites/ui/cube");
    panel.pause = false;
    ui().ShowDecisionPanel(panel);
}

void AchievementShows::OnCreate() {
    current = this;
    UIManager::OnNoteWanted.Connect(this, ShowNoteOf);
    Achievement::OnEarned.Connect(this, [this](const Achievement& achievement) { Celebrate(achievement); });
    Supporters::OnLevelReached.Connect(this, ThankYouNote::AchievmentUnlocked);
    if (!GameScene::IsMainSim()) return;
    Calculator::OnPurchase.Connect(this, ExpectStories);
    TellWhatWaits();
}

void AchievementShows::TellWhatWaits() {
    using enum AchievementEffect::Kind;
    for (const auto& [key, row] : AchievementTable()) {
        if (!IsUntold(key)) continue;
        for (const AchievementEffect& effect : row.effects)
            if ((effect.kind == Story || effect.kind == Entropy) && effect.AppliesNow()) Show(row.key, effect);
    }
}

// Delayed effects may keep references to the row: rows last as long as the program.
void AchievementShows::Celebrate(const Achievement& achievement) {
    const AchievementRow& row = achievement.row;
    for (const AchievementEffect& effect : row.effects) {
        if (!effect.AppliesNow()) continue;
        if (effect.delay > Duration()) CallLater(*this, effect.delay, [this, &row, &effect] { Show(row.key, effect); });
        else Show(row.key, effect);
    }
    if (row.note == AchievementRow::NoteTime::Late && GameScene::IsBeyond())
        CallLater(*this, NOTE_DELAY_IN_THE_BEYOND, [&row] { ShowNote(row.key); });
    else if (row.note != AchievementRow::NoteTime::Never) ShowNote(row.key);
}

void AchievementShows::Show(const std::string& key, const AchievementEffect& effect) {
    using enum AchievementEffect::Kind;
    switch (effect.kind) {
        case Story:
            if (IsUntold(key)) Tell(key, [&key, &effect] { ShowStory(key, effect); }, true);
            return;
        case Omen: return ShowOmen(effect.name);
        case Note: return ShowNote(key);
        case Music: return AudioController::getSingleton().PlayBgmInterlude(effect.name);
        case SaveLink: return UnaskedPanels::Open(AskToLinkTheSave, {}, Weight::Offered);
        case Entropy:
            if (!AssistantGroup::IsVirtualPlayerOn()) Tell(key, ExplainEntropy);
            return;
        case Glitch: return cinema().MinorEffect();
        case Hud:
            if (ui().hudCanvasGroup) ui().hudCanvasGroup->FadeIn(2_s);
            return;
        case Review:
            if (WantsReview()) OnReviewWanted.Raise();
            return;
        case Report: return;   // the rule has reported it already
    }
}

void AchievementShows::CloseOmen() {
    if (!current) return;
    if (current->omen) current->omen->ClosePanel();
    UnaskedPanels::TakeBack(OMEN);
}

// A new omen replaces the one before it.
void AchievementShows::ShowOmen(const std::string& term) {
    CloseOmen();
    UnaskedPanels::Open(
        [term] {
            if (current) current->omen = ui().ShowDecisionPanel(term, "w_ok");
        },
        OMEN);
}

}   // namespace game
