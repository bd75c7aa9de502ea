#pragma once

#include "engine/base/Time.h"

namespace game::Utility {

enum class ReleaseTimerDisplay : int { Long_Date, Short_Date, Long_Date_With_Time, Short_Date_With_Time };
// The date of something that is to come. The current year is left out, once the server has told it.
std::string FormatPromoDate(engine::TimePoint utc, ReleaseTimerDisplay display, bool alwaysDisplayYear);

}   // namespace game::Utility
