/*
 * Turns the age of a player's activity stamp into an avatar state or a localized status text. Both
 * go through MinutesSince and share the limits for idle and sleep.
 */
#include "social/rules/profile/Activity.h"

#include "engine/base/Clocks.h"
#include "text/LocalizedUiText.h"

namespace game::Activity {

namespace {

// In minutes: 2160 is 36 hours. A limit belongs to the later state, so exactly 5 minutes is no
// longer active.
constexpr double IDLE = 5, AWAY = 30, HIBERNATING = 2160;

// Stamps are cut to whole minutes, so a fresh one may look almost a minute old: at second 119 the
// stamp is 1 and the age 59/60.
double MinutesSince(double timeStamp) {
    return (std::floor(engine::clocks().Utc().UnixSeconds()) - timeStamp * 60) / 60;
}

}   // namespace

int StampOfNow() { return int(engine::clocks().Utc().UnixSeconds() / 60); }

AVATAR_ACTIVE_STATE StateOf(double lastActiveTimeStamp) {
    using enum AVATAR_ACTIVE_STATE;
    // A stamp in the future gives a negative age and counts as PLAYING.
    double minutes = MinutesSince(lastActiveTimeStamp);
    return minutes < IDLE ? PLAYING : minutes < TIME_AWAY_SLEEP_MODE ? AFK : SLEEP;
}

std::string GetActiveStatusString(double lastActiveTimeStamp) {
    double minutes = MinutesSince(lastActiveTimeStamp);
    const char* term = minutes < IDLE                   ? "l_active"
                       : minutes < AWAY                 ? "l_idle"
                       : minutes < TIME_AWAY_SLEEP_MODE ? "l_away"
                       : minutes < HIBERNATING          ? "l_sleep"
                                                        : "l_hibernating";
    return LocalizedUiText::Format("w_research_status",
                                   "<b><color=white>" + LocalizedUiText::Get(term) + "</color></b>");
}

}   // namespace game::Activity
