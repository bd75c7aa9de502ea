#pragma once

namespace game {

// Decides when a player is reminded that their save lies on this machine only, or that the sign-in has run out. The
// pauses between two reminders are kept in the preferences.
class SaveBackupPrompt {
public:
    enum class PromptState { None, SessionExpired, NeedsBackup };

    static PromptState CurrentState();   // always none where no service is set up

    static void MarkPromptShown();
    static void MarkPromptAccepted();
    static void MarkPromptDismissed();

    static void SnoozeSessionExpired();   // nobody is reminded to sign in for a day
    static void EndSnooze();
};

}   // namespace game
