/*
 * Chooses which reminder is due, if any, from the account's state, the progress in the game and
 * the times of earlier reminders. CurrentState only reads; the other public methods write the
 * preferences that its next call weighs, and save them at once. An expired session is looked at
 * first and has a pause of its own, separate from that of the backup reminder.
 */
#include "online/rules/accounts/SaveBackupPrompt.h"

#include <charconv>

#include "core/PlayerPrefsUtil.h"
#include "economy/TimeManager.h"
#include "engine/base/Clocks.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "online/rules/accounts/AccountTokens.h"
#include "online/rules/accounts/UserAccount.h"
#include "online/rules/platform/GameServiceManager.h"

namespace game {

using namespace engine;

namespace {

constexpr const char* PREF_LAST_SHOWN_TIMESTAMP = "SaveBackupPrompt.LastShownTimestamp";
constexpr const char* PREF_DISMISS_COUNT = "SaveBackupPrompt.DismissCount";
constexpr const char* PREF_SESSION_EXPIRED_DISMISSED_TIMESTAMP = "SaveBackupPrompt.SessionExpiredDismissedTimestamp";

constexpr int64_t HOUR = 3600, DAY = 24 * HOUR;
constexpr int SESSION_EXPIRED_SNOOZE_HOURS = 24;
constexpr int MIN_DAYS_BETWEEN_PROMPTS = 3, BACKOFF_DAYS_AFTER_N_DISMISSALS = 14, DISMISSALS_BEFORE_BACKOFF = 3;
constexpr double MIN_HOURS_PLAYED_BEFORE_PROMPT = 0.1;
constexpr int REBOOT_COUNT = 4;

int64_t UnixTime() { return int64_t(clocks().Utc().UnixSeconds()); }

// Text that isn't wholly a number counts as 0, the year 1970, so the pause is over. "12x" stops at
// the x and is reset; an empty text leaves the initial 0.
bool HasPassed(int64_t seconds, const char* sincePreference) {
    std::string text = PlayerPrefsUtil::GetString(sincePreference);
    int64_t since = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), since).ptr != text.data() + text.size()) since = 0;
    // A clock that was set back counts like one that went on.
    return std::abs(UnixTime() - since) >= seconds;
}

void NoteNow(const char* preference) {
    PlayerPrefsUtil::SetString(preference, std::to_string(UnixTime()));
    PlayerPrefsUtil::Save();
}

void SetDismissCount(int count) {
    PlayerPrefsUtil::SetInt(PREF_DISMISS_COUNT, count);
    PlayerPrefsUtil::Save();
}

// A refresh token counts even when the access token has run out, so a player between two refreshes
// isn't asked to back up.
bool HasAnyCloudSave() {
    return UserAccount::status().signedIn || !AccountTokens::Current().refreshToken.empty() ||
           GameServiceManager::IsAuthenticated();
}

bool IsCooldownElapsed() {
    // With 2 dismissals the pause is 3 days, with 3 or more it is 14, until an accepted prompt
    // sets the count back to 0.
    bool backsOff = PlayerPrefsUtil::GetInt(PREF_DISMISS_COUNT) >= DISMISSALS_BEFORE_BACKOFF;
    return HasPassed((backsOff ? BACKOFF_DAYS_AFTER_N_DISMISSALS : MIN_DAYS_BETWEEN_PROMPTS) * DAY,
                     PREF_LAST_SHOWN_TIMESTAMP);
}

bool ShouldPromptForBackup() {
    return !HasAnyCloudSave() && "stat_ascend"_item->owned() >= REBOOT_COUNT &&
           TimeManager::instance().totalTimePlayed.Seconds() >= MIN_HOURS_PLAYED_BEFORE_PROMPT * HOUR &&
           IsCooldownElapsed();
}

}   // namespace

SaveBackupPrompt::PromptState SaveBackupPrompt::CurrentState() {
    if (!AccountService::IsSetUp()) return PromptState::None;
    // During the snooze of an expired session no backup reminder steps in, because this branch is
    // skipped.
    if (!UserAccount::sessionExpired()) return ShouldPromptForBackup() ? PromptState::NeedsBackup : PromptState::None;
    bool isSnoozeOver = HasPassed(SESSION_EXPIRED_SNOOZE_HOURS * HOUR, PREF_SESSION_EXPIRED_DISMISSED_TIMESTAMP);
    return isSnoozeOver ? PromptState::SessionExpired : PromptState::None;
}

void SaveBackupPrompt::MarkPromptShown() { NoteNow(PREF_LAST_SHOWN_TIMESTAMP); }
void SaveBackupPrompt::MarkPromptAccepted() { SetDismissCount(0); }
// Dismissing only raises the count. The pause itself starts with MarkPromptShown, so both calls
// are needed.
void SaveBackupPrompt::MarkPromptDismissed() { SetDismissCount(PlayerPrefsUtil::GetInt(PREF_DISMISS_COUNT) + 1); }

void SaveBackupPrompt::SnoozeSessionExpired() { NoteNow(PREF_SESSION_EXPIRED_DISMISSED_TIMESTAMP); }

void SaveBackupPrompt::EndSnooze() {
    PlayerPrefsUtil::DeleteKey(PREF_SESSION_EXPIRED_DISMISSED_TIMESTAMP);
    PlayerPrefsUtil::Save();
}

}   // namespace game
