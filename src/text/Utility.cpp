/*
 * Turns durations and raw text into strings for the screen, and typed numbers back into values, in
 * the language that is current at the call. The word, short and mid formats bring seconds through
 * SpanOf, which lifts negative values to zero. Words then take at most two units from
 * LargestUnits, while short and mid print milliseconds through Fraction below one second. Nothing
 * is kept between calls, so a text made before a change of language has to be made again.
 */
#include "text/Utility.h"

#include <charconv>

#include "core/Constants.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"

namespace game::Utility {

namespace {

std::string Fraction(const BigTimeSpan& time, const LocalizedTime::Units& units) {
    return FormatNumber(time.milliseconds / 1000.0, "0.###") + units.NumberUnitSeparator + units.Seconds;
}

// Zero is no fraction, so it is formatted like whole seconds.
bool IsFraction(const BigTimeSpan& time) { return time.milliseconds > 0 && time.TotalSeconds() < 1; }

// Only durations of less than a second show their milliseconds.
BigTimeSpan SpanOf(double seconds) {
    seconds = std::max(seconds, 0.0);
    return seconds < 1 ? BigTimeSpan::From(engine::Duration::Seconds(seconds)) : BigTimeSpan::FromSeconds(seconds);
}

// The two largest. Exactly one day reads in hours, and exactly one hour in minutes.
std::vector<LocalizedTime::Measure> LargestUnits(const BigTimeSpan& time, double seconds) {
    using enum LocalizedTime::Unit;
    // 800 days give Floor(800 / 365) = 2 years and 800 - 730 = 70 days. Exactly 365 days still
    // read in days and hours.
    if (time.days > 365) {
        BigNumber years = Floor(time.days / 365);
        return {{years, Year}, {time.days - years * 365, Day}};
    }
    // At exactly 86400 seconds this test fails and the next line gives TotalHours, 24; the hours
    // beside the full day would be 0 there.
    if (seconds > 86400) return {{time.days, Day}, {time.hours, Hour}};
    if (seconds > 3600) return {{time.TotalHours(), Hour}, {time.minutes, Minute}};
    if (seconds > 60) return {{time.TotalMinutes(), Minute}, {time.seconds, Second}};
    return {{time.TotalSeconds(), Second}};
}

const char* UnitTerm(LocalizedTime::Unit unit) {
    using namespace TimeUnitConstants;
    // Indexed by the value of the unit, so the order here must stay that of LocalizedTime::Unit.
    constexpr std::array TERMS = {k_Translation_Unit_Years, k_Translation_Unit_Days, k_Translation_Unit_Hours,
                                  k_Translation_Unit_Minutes, k_Translation_Unit_Seconds};
    return TERMS[size_t(unit)];
}

}   // namespace

std::string FormatTimeSeconds(double seconds) {
    // The ticks of a Duration have to fit into 64 bits. Longer times, infinity and NaN all fail
    // the comparison below and never reach the conversion.
    constexpr double LONGEST = double(std::numeric_limits<int64_t>::max()) / engine::Duration::TICKS_PER_SECOND;
    return seconds < LONGEST ? FormatTimeSpan(engine::Duration::Seconds(seconds)) : "Infinity";
}

std::string FormatTimeSpan(engine::Duration span) {
    return BigDoubleUtil::FormatTimeSeconds(std::abs(span.Ticks() / engine::Duration::TICKS_PER_SECOND));
}

std::string FormatTimeWords(double seconds) { return FormatTimeWordsIn("", seconds); }

std::string FormatTimeWordsIn(std::string_view term, double seconds) {
    if (LangUtil::IsChinese()) return LocalizedTime::Format(SpanOf(seconds), 4, "");
    std::vector<LocalizedTime::Measure> parts = LargestUnits(SpanOf(seconds), seconds);
    // Other languages may need another case for the term's sentence, which InWords takes care of.
    // The loop below is for English only.
    if (localization().Code() != "en") return LocalizedTime::InWords(parts, term);
    std::vector<std::string> words;
    for (const auto& [count, unit] : parts) {
        const std::string& name = localization().Get(UnitTerm(unit), count.ToDouble());
        words.push_back(count.ToString() + " " + CapitalizeFirstLetter(name));
    }
    return fmt::format("{}", fmt::join(words, ", "));
}

// A negative time reads as its length here, where SpanOf would make it zero.
std::string FormatTimeExtraShort(double seconds) { return LocalizedTime::Format(std::abs(seconds), 2); }

std::string FormatTimeShort(const BigTimeSpan& time) {
    return IsFraction(time) ? Fraction(time, LocalizedTime::Compact()) : LocalizedTime::Format(time, 4, "");
}
std::string FormatTimeShort(double seconds) { return FormatTimeShort(SpanOf(seconds)); }

std::string FormatTimeMid(const BigTimeSpan& time) {
    const LocalizedTime::Units& units = LocalizedTime::Full();
    return IsFraction(time) ? Fraction(time, units) : LocalizedTime::Format(time, 4, units.Separator, units);
}
std::string FormatTimeMid(double seconds) { return FormatTimeMid(SpanOf(seconds)); }

std::string CapitalizeFirstLetter(std::string_view text) { return LocalizedCase::CapitalizeFirstLocalized(text); }
std::string CapitalizeAllLetter(std::string_view text) { return LocalizedCase::ToUpperLocalized(text); }

std::string Verbatim(std::string_view text) {
    const std::string NOTHING = "\u200b";   // a space without width
    // The space in front keeps the text from equalling a term, and the one after each "<" breaks
    // up tags. The result is longer than the input and not empty even for empty text, so it is for
    // display, not for comparing.
    return NOTHING + engine::ReplaceAll(std::string(text), "<", "<" + NOTHING);
}

std::string Highlighted(std::string_view text) {
    return text.empty() ? "" : fmt::format("<color={}>{}</color>", Constants::COLOR_HIGHLIGHT_HEX, text);
}

std::string TryFormatString(std::string_view translated, std::span<const FormatArgument> inserts) {
    if (translated.empty()) return "String is empty with a source string of !";
    if (auto text = TryFormatText(translated, inserts)) return *text;
    engine::LogError("FAILED FORMAT STRING! Key:{} Language:{}", translated, localization().Name());
    return "Can't format string!";
}

double StringToDouble(std::string_view text) {
    const NumberSymbols& symbols = localization().Symbols();
    // Group signs go before the decimal sign becomes a point: German "1.234,5" turns into "1234,5"
    // and then "1234.5". The other way round, the new point would be removed as a group sign.
    std::string plain = engine::ReplaceAll(std::string(engine::Trim(text)), symbols.group, "");
    plain = engine::ReplaceAll(plain, symbols.decimal, ".");
    double value = 0;
    auto [end, error] = std::from_chars(plain.data(), plain.data() + plain.size(), value);
    // The number must reach to the end of the text: "12abc" stops after "12" and gives 0, as does
    // a value out of range.
    return error == std::errc() && end == plain.data() + plain.size() ? value : 0;
}

std::string ReplacePatternSequenceTerms(std::string text, PatternSequences sequence, int firstIndex,
                                        std::span<const std::string> replacements) {
    for (size_t i = 0; i < replacements.size(); ++i) {
        int index = firstIndex + int(i);
        if (sequence == PatternSequences::SequenceNumbers) {
            // Doubled braces are literal ones, so index 3 looks for "{3}". Each pass also searches
            // what earlier passes put in.
            text = engine::ReplaceAll(std::move(text), fmt::format("{{{}}}", index), replacements[i]);
        } else if (index >= 0 && index < 26) {
            // Index 0 is "A" and 25 is "Z"; replacements beyond that are skipped.
            text = engine::ReplaceAll(std::move(text), fmt::format("{{{}}}", char('A' + index)), replacements[i]);
            text = engine::ReplaceAll(std::move(text), fmt::format("{{{}}}", char('a' + index)), replacements[i]);
        }
    }
    return text;
}

}   // namespace game::Utility
