/*
 * Adds three things to existing rows and lists: a reminder to back up, the player's id with a copy
 * button, and the entry for linked roles. The first two are components that keep themselves
 * current through login events, and the reminder also looks again at intervals. Their state lives
 * in the account classes; here it is only shown, and the player's answers are passed back. The
 * roles entry keeps nothing and reads the sign-in state when it is pressed.
 */
#include "online/accounts/AccountEntries.h"

#include "core/CrashReporter.h"
#include "menu/saves/UISaveManager.h"
#include "menu/settings/UIPauseMenu.h"
#include "online/accounts/UICrossplay.h"
#include "online/rules/accounts/LinkedRoles.h"
#include "online/rules/accounts/SaveBackupPrompt.h"
#include "online/rules/accounts/UserAccount.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/telemetry/Analytics.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/kit/MenuEntry.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

namespace {

// -- The reminder

// Stands on the row, since its button is hidden most of the time.
class BackupReminder final : public Component {
public:
    void OnCreate() override {
        // One button serves two questions. Which one is asked is decided at the press, so a
        // session that expired after the button appeared still gets the right panel.
        button = Look::AddIconButton(object(), "backup", FindSprite("sprites/altsheet/cloudSave"), [this] {
                     UserAccount::sessionExpired() ? ShowSessionExpired() : ShowPrompt();
                 }).object();
        AddHoverName(*button, "w_save_prompt_header");
        button->SetActive(false);
        // Changes of the sign-in show at once through these events, instead of up to five minutes
        // later at the next check.
        UserAccount::OnSignInSuccess.Connect(this, [this] { RefreshNotification(); });
        UserAccount::OnSignOut.Connect(this, [this] { RefreshNotification(); });
        UserAccount::OnSessionExpired.Connect(this, [this] { RefreshNotification(); });
    }

    // No routine: the row is hidden now and then, which would end it.
    void OnFrame() override {
        // Counts in real time, so a paused or faster simulation doesn't move the checks.
        if (clocks().RealTime() < nextCheck) return;
        nextCheck = clocks().RealTime() + RECHECK_INTERVAL_SECONDS;
        RefreshNotification();
    }

private:
    // A row created at 50 seconds of real time is checked at 170, then at about 470, and so on.
    // The events in OnCreate refresh the button without moving this schedule.
    static constexpr double FIRST_CHECK_SECONDS = 120, RECHECK_INTERVAL_SECONDS = 300;

    void RefreshNotification() {
        button->SetActive(SaveBackupPrompt::CurrentState() != SaveBackupPrompt::PromptState::None);
    }

    // Builds the panel that both questions share: they differ in texts and actions, while the
    // second button is the same. The simulation isn't paused for it.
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
            // Both flags must be set before the options open, since they apply to the next
            // opening.
            UIPauseMenu::scrollToBottomOnOpen = true;
            UISaveManager::showTutorialArrowOnNextOpen = true;
            ui().ShowOptions();
        };
        Ask("w_save_prompt_header", "w_save_prompt_body", "sv_open_settings", accepted, [this] {
            SaveBackupPrompt::MarkPromptDismissed();
            button->SetActive(false);
        });
        // Noted as soon as the panel is up, whatever the answer will be; accepting and dismissing
        // are marked separately.
        SaveBackupPrompt::MarkPromptShown();
    }

    static void Report(const char* event) {
        CrashReporter::Breadcrumb("cloudsave", event);
        Analytics::LogCloudSaveEvent(event, "");
    }

    // Accepting doesn't hide the button, because the login may still be abandoned. It is checked
    // again when a sign-in succeeds. Only a dismissal hides it at once, together with the snooze.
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

// -- The player's id

class CopyPlayerIdToClipBoard final : public Component {
public:
    void OnCreate() override {
        // Relies on how AddMenuEntry builds its row: a descendant called "name" for the text, and
        // the icon as the first child of the first child. A change of that layout has to be
        // followed here.
        textBox = object().FindDescendant("name")->Get<Label>();
        copyButtonIcon = object().Child(0).Child(0).Get<Image>();
        // Takes the place of the entry's own action, which AddPlayerId leaves null. The id is read
        // at the press, so a login in between is respected. The note that it was copied stays
        // until the language changes or a login sets the row again.
        Get<UIButtonBase>()->onButtonDown = [this] {
            SetClipboardText(BackendLogin::playerId());
            Show(LocalizedUiText::Get("w_copied"), "ui/icons/check");
        };
        // The id is formatted into a translated text, so the whole text has to be made anew in the
        // other language.
        localization().OnLanguageChanged.Connect(this, [this] { SetPlayerId(); });
        BackendLogin::OnLoggedIn.Connect(this, [this](const LoginResult&) { SetPlayerId(); });
        SetPlayerId();
    }

private:
    void SetPlayerId() { Show(Utility::Verbatim(BackendLogin::playerId()), "ui/saves/copy"); }

    void Show(const std::string& id, const char* icon) {
        Look::SetTerm(*textBox, LocalizedUiText::Format("menu_player_id", id));
        copyButtonIcon->SetSprite(FindSprite(icon));
    }

    Ref<Label> textBox;
    Ref<Image> copyButtonIcon;
};

// -- Roles in the community's chat

void Tell(const std::string& text) {
    ui().ShowDecisionPanel(
        {.bodyText = text, .buttonParams = {{.color = Look::DISMISS, .text = "w_ok"}}, .showCloseButton = true});
}

void AskToSignIn() {
    ui().ShowDecisionPanel({.headerText = "roles_link",
                            .bodyText = "roles_sign_in_first",
                            .buttonParams = {{.color = Look::MAIN,
                                              .text = "w_log_in",
                                              .onButtonDown =
                                                  [] {
                                                      // Closed before the login opens. The other way
                                                      // round, the active panel could be the login itself,
                                                      // and that would be closed instead.
                                                      UIBasePanel::ActivePanel()->ClosePanel();
                                                      UICrossplay::ShowLogin();
                                                  }}},
                            .showCloseButton = true});
}

void ShowLinking() {
    // Linking needs an account, so a player who is signed out gets only the question to sign in,
    // and has to press the entry again afterwards.
    if (!UserAccount::status().signedIn) return AskToSignIn();
    auto instruct = [] {
        ui().ShowDecisionPanel(
            {.headerText = "roles_instructions", .bodyText = "roles_instructions_text", .showCloseButton = true});
    };
    auto authorize = [] {
        // A page that couldn't be opened is reported to the player, who would otherwise see
        // nothing happen.
        if (!LinkedRoles::OpenOauthPage()) Tell("sv_no_browser");
    };
    auto update = [] {
        // The answer comes through a callback as ready text, and is shown verbatim rather than
        // looked up as a term.
        LinkedRoles::UpdateStats(&ui(), [](const std::string& message) { Tell(Utility::Verbatim(message)); });
    };
    ui().ShowDecisionPanel(
        {.headerText = "roles_link",
         .bodyText = "roles_link_text",
         .buttonParams = {{.color = Look::DISMISS, .text = "roles_instructions", .onButtonDown = instruct},
                          {.color = Look::MAIN, .text = "roles_open_page", .onButtonDown = authorize},
                          {.color = Look::MAIN, .text = "roles_update", .onButtonDown = update}},
         .OKOptionIndex = 1,
         .showCloseButton = true});
}

}   // namespace

void AddBackupReminder(SceneObject& row) { row.Add<BackupReminder>(); }

void AddPlayerId(SceneObject& list) {
    // The null action is deliberate: the component puts its own on the button when it is created.
    AddMenuEntry(list, "menu_player_id", "ui/saves/copy", nullptr).object().Add<CopyPlayerIdToClipBoard>();
}

void AddLinkedRolesEntry(SceneObject& list) {
    // Without the setup for roles the list simply has no such entry.
    if (LinkedRoles::IsSetUp()) AddMenuEntry(list, "roles_link", "ui/saves/roles", ShowLinking);
}

}   // namespace game
