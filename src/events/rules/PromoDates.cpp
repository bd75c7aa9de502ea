/*
 * Writes a date in the player's local time and language, choosing the pattern by the display and
 * adding the time of day where it asks for that.
 */
#include "events/rules/PromoDates.h"

#include "engine/base/Clocks.h"
#include "engine/base/LocalTime.h"
#include "events/rules/EventSchedule.h"
#include "text/DateDisplay.h"
#include "text/Localization.h"

namespace game {

std::string Utility::FormatPromoDate(engine::TimePoint utc, ReleaseTimerDisplay display, bool alwaysDisplayYear) {
    const std::string& code = localization().Code();
    engine::TimePoint local = engine::LocalTime(utc);
    auto year = [&](engine::TimePoint date) { return DateDisplay::Write(date, "y", code); };

    const DateDisplay::Patterns& patterns = DateDisplay::Format(code);
    bool isLong = display == ReleaseTimerDisplay::Long_Date || display == ReleaseTimerDisplay::Long_Date_With_Time;
    std::string pattern = isLong ? patterns.longDate : patterns.shortDate;
    // Years are compared as they would be written. Without the server's time the year stays, since
    // the current one is not known for sure.
    if (!alwaysDisplayYear && LteServer::ServerConnectedAndHasTime() && year(local) == year(engine::clocks().Server()))
        pattern = DateDisplay::RemoveToken(pattern, 'y', true);
    std::string text = DateDisplay::Write(local, pattern, code);
    if (display == ReleaseTimerDisplay::Long_Date || display == ReleaseTimerDisplay::Short_Date) return text;
    // The time follows a long date after a comma, and a short one after a space.
    return text + (isLong ? ", " : " ") + DateDisplay::Write(local, patterns.shortTime, code);
}

}   // namespace game
