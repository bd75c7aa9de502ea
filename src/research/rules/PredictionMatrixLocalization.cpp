/*
 * Writes times, speeds and multipliers as text for the player. The three forms of a time share
 * WholeSeconds, so they agree on the second they show, and each puts the word from Max in place of
 * an endless time.
 */
#include "research/rules/PredictionMatrixLocalization.h"

#include "engine/base/Text.h"
#include "research/rules/PredictionMatrixResearchDefinitions.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"

using namespace engine;

namespace game::PredictionMatrixLocalization {

using LocalizedUiText::Format;

const std::string& Max() { return LocalizedUiText::Get("a_max"); }

Duration WholeSeconds(Duration duration) {
    constexpr double ROUNDING = 1e-3;   // the quotient of a time and a speed may lie just above a whole second
    // A time of 12.0004 seconds gives 12 and not 13, while 12.2 still gives 13. Negative times
    // become 0.
    return Duration::Seconds(std::ceil(std::max(duration.Seconds() - ROUNDING, 0.0)));
}

std::string FormatDuration(Duration duration) {
    const LocalizedTime::Units& units = LocalizedTime::Full();
    if (duration <= Duration()) return "<1" + units.NumberUnitSeparator + units.Seconds;
    return duration == ENDLESS ? Max() : LocalizedTime::Format(WholeSeconds(duration).Seconds(), 2, false, true);
}

std::string FormatCountdown(Duration duration) {
    return duration == ENDLESS ? Max() : LocalizedTime::Format(WholeSeconds(duration).Seconds(), 2);
}

std::string FormatExactly(Duration duration) {
    if (duration == ENDLESS) return Max();
    int64_t all = int64_t(WholeSeconds(duration).Seconds());
    // Each part is what the larger ones leave over: 90061 seconds are 1 day, 1 hour, 1 minute and
    // 1 second. Smaller parts stay even when they are 0.
    int64_t days = all / 86400, hours = all / 3600 % 24, minutes = all / 60 % 60, seconds = all % 60;
    if (days > 0) return Format("matrix_days", days, hours, minutes, seconds);
    if (hours > 0) return Format("matrix_hours", hours, minutes, seconds);
    return minutes > 0 ? Format("matrix_minutes", minutes, seconds) : Format("matrix_seconds", seconds);
}

std::string FormatSpeedMultiplier(double speed) {
    return TimesText(MakeReadableNumber(speed, {.compact = true, .omitsZeros = true}));
}

std::string FormatSpeed(double speed, const Color& highlight) {
    std::string line = ReplaceAll(LocalizedUiText::Get("w_prediction_matrix_speed"), "×{0}", "{0}");
    // The line is put in capitals before the multiplier goes in, so that the colour tag around it
    // is left as it is.
    return FormatText(LocalizedCase::ToUpperLocalized(line), Colored(FormatSpeedMultiplier(speed), highlight));
}

std::string FormatMultiplier(double multiplier) {
    // Precision falls as the number grows: 1.0634 keeps three decimals, 123.46 is rounded to
    // 123.5, and from 1000 on only whole numbers remain.
    if (multiplier < 10) return TimesText(FormatNumber(multiplier, multiplier < 2 ? "0.###" : "0.##"));
    double rounded = multiplier < 1000 ? std::round(multiplier * 10) / 10 : std::round(multiplier);
    return TimesText(MakeReadableNumber(rounded, {.compact = true, .showDecimalTens = true, .omitsZeros = true}));
}

std::string FormatBoost(double boost) {
    // Infinity and undefined values are caught here, so that the number formatter gets neither.
    if (std::isinf(boost)) return Max() + "×";
    return MakeReadableNumber(std::isnan(boost) ? 0 : boost, {.compact = true, .omitsZeros = true}) + "×";
}

std::string Colored(std::string_view text, const Color& color) {
    return fmt::format("<color={}>{}</color>", color.Name(), text);
}

}   // namespace game::PredictionMatrixLocalization
