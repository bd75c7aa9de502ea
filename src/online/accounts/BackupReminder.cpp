/*
 * Puts a button on a row and shows it while SaveBackupPrompt reports something to remind of. The
 * state is asked again after a sign-in, a sign-out, the end of a session, and on a timer. A press
 * opens one of two questions, about the backup or about signing in again, and the answer goes back
 * to SaveBackupPrompt so that it can decide about later reminders.
 */
#include "online/accounts/BackupReminder.h"

#include "core/CrashReporter.h"
#include "menu/saves/UISaveManager.h"
#include "menu/settings/UIPauseMenu.h"
#include "online/accounts/UICrossplay.h"
#include "online/rules/accounts/SaveBackupPrompt.h"
#include "online/rules/accounts/UserAccount.h"
#include "online/rules/telemetry/Analytics.h"
#include "ui/UIManager.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

namespace {

// Stands on the row: its button is hidden most of the time, and hidden components don't run.
class BackupReminder final : public Component {
public:
    void OnCreate() override {
        button = Look::AddIconButton(object(), "backup", FindSprite("sprites/altsheet/cloudSave"), [this] {
                     // Chosen at the press, not when the button appeared, since the session may
                     // have run out in between.
                     UserAccount::sessionExpired() ? ShowSessionExpired() : ShowPrompt();
                 }).object();
        AddHoverName(*button, "w_save_prompt_header");
        button->SetActive(false);
        UserAccount::OnSignInSuccess.Connect(this, [this] { RefreshNotification(); });
        UserAccount::OnSignOut.Connect(this, [this] { RefreshNotification(); });
        UserAccount::OnSessionExpired.Connect(this, [this] { RefreshNotification(); });
    }

    // The row is hidden now and then, which would end a routine.
    void OnFrame() override {
        // Made at second 10, this checks first at 130 and then no sooner than 430. If the time
        // passes while the row is hidden, the check comes with the first frame after the row shows
        // again.
        if (clocks().RealTime() < nextCheck) return;
        nextCheck = clocks().RealTime() + RECHECK_INTERVAL_SECONDS;
        RefreshNotification();
    }

private:
    static constexpr double FIRST_CHECK_SECONDS = 120, RECHECK_INTERVAL_SECONDS = 300;

    void RefreshNotification() {
        // Works both ways: the same call that brings the button up also takes it away when the
        // state has gone back to None.
        button->SetActive(SaveBackupPrompt::CurrentState() != SaveBackupPrompt::PromptState::None);
    }

    // Either answer closes the panel, and the game goes on behind it.
    static void Ask(const char* header, const char* body, const char* yes, std::function<void()> onAccepted,
                    std::function<void()> onDismissed) {
        auto answer = [](const char* term, const Color& color, std::function<void()> action) {
            return UIDecisionPanelButtonParams{
                .color = color, .text = term, .onButtonDown = std::move(action), .closePanelOnButtonDown = true};
        };
        ui().ShowDecisionPanel(
            {.headerText = header,
             .bodyText = body,
             .spriteURL = "sprites/altsheet/cloudSave",
             .buttonParams = {answer(yes, Look::MAIN, onAccepted), answer("w_not_now", Look::DISMISS, onDismissed)},
             .pause = false});
    }

    void ShowPrompt() {
        auto accepted = [this] {
            SaveBackupPrompt::MarkPromptAccepted();
            button->SetActive(false);
            // Both flags are set before the settings open, so that they are in place by then.
            UIPauseMenu::scrollToBottomOnOpen = true;
            UISaveManager::showTutorialArrowOnNextOpen = true;
            ui().ShowOptions();
        };
        Ask("w_save_prompt_header", "w_save_prompt_body", "sv_open_settings", accepted, [this] {
            SaveBackupPrompt::MarkPromptDismissed();
            button->SetActive(false);
        });
        // Marked as soon as the question is up, whatever the answer will be.
        SaveBackupPrompt::MarkPromptShown();
    }

    static void Report(const char* event) {
        CrashReporter::Breadcrumb("cloudsave", event);
        Analytics::LogCloudSaveEvent(event, "");
    }

    // Only "not now" hides the button here. After acceptance it stays until a sign-in or the timer
    // has the state checked again, so a login that is broken off doesn't take the reminder away by
    // itself.
    void ShowSessionExpired() {
        auto accepted = [this] {
            Report("relogin_prompt_accepted");
            CallLater(*this, 0_s, UICrossplay::ShowLogin).InRealTime();   // after this panel has closed
        };
        Ask("sv_session_expired_header", "sv_session_expired_body", "w_log_in", accepted, [this] {
            SaveBackupPrompt::SnoozeSessionExpired();
            button->SetActive(false);
            Report("relogin_prompt_dismissed");
        });
        Report("relogin_prompt_shown");
    }

    Ref<SceneObject> button;
    double nextCheck = clocks().RealTime() + FIRST_CHECK_SECONDS;
};

}   // namespace

void AddBackupReminder(SceneObject& row) { row.Add<BackupReminder>(); }

}   // namespace game
