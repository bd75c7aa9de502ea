#include "beyond/ForTesters.h"

#include "beyond/rules/Beyond.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "engine/render/Screen.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "social/rules/Feedback.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

// A panel with a single button. Closing it in another way does nothing.
static void Tell(const char* header, std::string body, const char* answer, const Color& color,
                 std::function<void()> action) {
    ui().ShowDecisionPanel(
        {.headerText = header,
         .bodyText = std::move(body),
         .buttonParams =
             {{.color = color, .text = answer, .onButtonDown = std::move(action), .closePanelOnButtonDown = true}},
         .pause = false,
         .showCloseButton = true,
         .dismissOnBackgroundTouch = true});
}

static void Warn(const char* header, const char* body, const char* answer, std::function<void()> action,
                 const char* picture = "") {
    ui().ShowDecisionPanel({.headerText = header,
                            .bodyText = body,
                            .spriteURL = picture,
                            .buttonParams = {AnswerButton(Look::BAD, answer, std::move(action)), DismissButton()},
                            .OKOptionIndex = -1,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

// -- The test version

// A machine without the marker may just be a new one, so nothing is wiped there.
void BeyondBetaTest::OnStart() {
    if (!PlayerPrefsUtil::HasKey(MARKER)) PlayerPrefsUtil::SetInt(MARKER, 0);
    GiveRiduvi();
}

void BeyondBetaTest::PurgeAndThank() {
    if (!ResetBeyondTree::PurgeSaveData(true)) return;
    PlayerPrefsUtil::DeleteKey("beyond_first_run");
    giveReward = true;
}

void BeyondBetaTest::GiveRiduvi() {
    if (!giveReward) return;
    Tell("s_beta_thanks", LocalizedUiText::Format("s_beta_thanks_desc", GIFT), "d_collect", Look::MAIN, [] {
        if (!std::exchange(*giveReward, false)) return;
        Calculator::GivePayment(Cry::MakeC(GIFT));
        SaveSystem::QueueSaveAtEndOfFrame();
        ui().Popups->CurrencyExplosion(
            CurrencyType::PREMIUM, GIFT, screen().Center(),
            {.spawnDuration = 2_s, .arcDuration = 0.8_s, .arcStrength = 150, .randomRadius = 20});
    });
}

void BeyondBetaTest::ShowStartMessage() {
    std::string words = LocalizedUiText::Get("s_beta_welcome_desc");
    if (const std::string& address = Feedback::SupportAddress(); !address.empty())
        words += "\n\n" + LocalizedUiText::Format("s_beta_write_to", Utility::Highlighted(Utility::Verbatim(address)));
    Tell("s_beta_welcome", words, "w_ok", Look::DISMISS, GiveRiduvi);
}

std::string BeyondBetaTest::GetNews() {
    constexpr std::pair<const char*, const char*> NEWEST_FIRST[] = {{"1.0", "s_beta_patch_1"}};
    std::string news = Utility::Highlighted(LocalizedUiText::Get("s_beta_notice"));
    for (auto [version, changes] : NEWEST_FIRST)
        news += fmt::format("\n\n<b>{}</b>\n{}", LocalizedUiText::Format("s_beta_patch", version),
                            LocalizedUiText::Get(changes));
    return news;
}

void BeyondBetaTest::ShowTheNews() { Tell("s_beta_news", GetNews(), "w_close", Look::DISMISS, {}); }

// -- Wiping

void ResetBeyondTree::Offer() {
    ui().ShowDecisionPanel(
        {.headerText = "Reset Beyond Progress?",
         .bodyText = "Beta tester, this will reset your beyond expansion progress. As we tune "
                     "progression and add more features, starting over from scratch will help you "
                     "get a clean playthrough.",
         .spriteURL = "ui/icons/delete",
         .buttonParams = {{.color = Look::BAD,
                           .text = "Reset Progress",
                           .onButtonDown = [] { PurgeSaveData(); },
                           .closePanelOnButtonDown = true,
                           .placeInRow = true,
                           .height = 80},
                          {.color = Look::DISMISS, .text = "w_close", .height = 50, .pushInButton = true}},
         .OKOptionIndex = -1,
         .pause = false,
         .showCloseButton = true,
         .dismissOnBackgroundTouch = true});
}

bool ResetBeyondTree::PurgeSaveData(bool clearFactory) {
    bool isPurged = Beyond::PurgeSaveData(clearFactory);
    isPurged ? UIManager::EnterBeyond() : SaveFileIO::TellThatSavingFails();
    return isPurged;
}

void UIFileMaintenance::OnPointerClick(PointerEvent& event) {
    if (!event.IsPrimary() || !GameScene::IsBeyond()) return;
    auto askAgain = [] {
        Warn("s_reset_warning", "s_reset_warning_desc", "w_yes", [] { ResetBeyondTree::PurgeSaveData(true); });
    };
    Warn("s_reset_beyond", "s_reset_beyond_desc", "s_reset_progress", askAgain, "ui/icons/delete");
}

void UIFileMaintenance::CleanSaveFile() {
    constexpr double FIX_METABIT_CAP = 1e7, FIX_STAT_CAP = 1e22f, YEAR = 365 * 86400;
    Cry bank = Calculator::bank();
    bank.d = std::min(bank.d, FIX_METABIT_CAP);
    Calculator::SetBank(bank);
    Calculator::statTotal = FIX_STAT_CAP;
    TimeManager::instance().totalTimePlayed = Duration::Seconds(YEAR);
    Calculator::prestige = Calculator::HowMuchPrestige();
    UIManager::ExitCurrentSceneAndLoadMain();
}

void AddButtonsForTesters(SceneObject& settings) {
    if (Constants::IsProduction()) return;
    Look::AddButton(settings, "s_beta_welcome", Look::DISMISS, BeyondBetaTest::ShowStartMessage);
    Look::AddButton(settings, "s_beta_news", Look::DISMISS, BeyondBetaTest::ShowTheNews);
    Look::AddButton(settings, "s_reset_beyond", Look::BAD, ResetBeyondTree::Offer);
}

}   // namespace game
