#include "text/LocalizedTime.h"

#include <unicode/displayoptions.h>
#include <unicode/listformatter.h>
#include <unicode/numberformatter.h>

#include "text/IcuText.h"
#include "text/Localization.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"

namespace game::LocalizedTime {

namespace {

#define RLM "\u200F"   // Arabic suffixes start from the right

const Units LATIN{"d", "d", "h", "m", "s", " ", "/s", "/min", "/hr"};

const std::map<std::string_view, Units> COMPACT{
    {"zh-CN", {"天", "天", "小时", "分", "秒", "", "/秒", "/分钟", "/小时"}},
    {"zh-TW", {"天", "天", "小時", "分", "秒", "", "/秒", "/分鐘", "/小時"}},
    {"ja", {"d", "d", "h", "m", "s", " ", "/秒", "/分", "/時間"}},
    {"ko", {"d", "d", "h", "m", "s", " ", "/초", "/분", "/시간"}},
    {"ru", {"д", "д", "ч", "м", "с", " ", "/с", "/мин", "/ч"}},
    {"uk", {"д", "д", "г", "хв", "с", " ", "/с", "/хв", "/г"}},
    {"ar", {"ي", "ي", "س", "د", "ث", " ", RLM "/ث", RLM "/د", RLM "/س"}},
};

struct Sets {
    int version = -1;
    Units compact, full;
};

Sets Build(const std::string& code) {
    auto found = COMPACT.find(code);
    Units compact = found == COMPACT.end() ? LATIN : found->second;
    auto read = [](const char* term, const std::string& otherwise) {
        const std::string* text = localization().FindTranslated(term);
        return text && !text->empty() ? *text : otherwise;
    };
    Units full = compact;
    full.Days = read("duration_unit_day_compact", compact.Days);
    full.DayOne = read("duration_unit_day_compact_one", full.Days);
    full.Hours = read("duration_unit_hour_compact", compact.Hours);
    full.Minutes = read("duration_unit_minute_compact", compact.Minutes);
    full.Seconds = read("duration_unit_second_compact", compact.Seconds);
    full.Separator = " ";
    full.NumberUnitSeparator = code == "ru" || code == "vi" ? "\u00A0" : "";
    std::string per = code == "ar" ? RLM "/" : "/";
    full.PerSecond = per + full.Seconds;
    if (code != "en") {
        full.PerMinute = per + full.Minutes;
        full.PerHour = per + full.Hours;
    }
    // These languages write durations like English, but rates in their own words.
    if (code == "hi" || code == "id" || code == "th" || code == "tr") {
        compact.PerSecond = full.PerSecond;
        compact.PerMinute = code == "tr" ? "/dk" : full.PerMinute;
        compact.PerHour = code == "tr" ? "/sa" : full.PerHour;
    }
    return {localization().Version(), std::move(compact), std::move(full)};
}

const Sets& Current() {
    static Sets sets;
    if (sets.version != localization().Version()) sets = Build(localization().Code());
    return sets;
}

bool ShowsSeconds(double seconds, int maxParts) {
    return maxParts > 3 || seconds < (maxParts == 1 ? 60 : maxParts == 2 ? 3600 : 86400);
}

Units Smaller(Units units) {
    for (std::string* unit : {&units.Days, &units.DayOne, &units.Hours, &units.Minutes, &units.Seconds}) {
        *unit = "<b><size=70%>" + *unit + "</size></b>";
    }
    return units;
}

std::string Endless() { return LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("card_amount_max")); }

// These languages count down in their own words, although their short units are those of English.
bool CountsDownInFull(std::string_view code) { return code == "id" || code == "th" || code == "tr" || code == "hi"; }

std::string Countdown(double seconds, bool hasTags, int maxParts = 2) {
    if (std::isinf(seconds)) return Endless();
    const std::string& code = localization().Code();
    BigTimeSpan time = BigTimeSpan::FromSeconds(std::isnan(seconds) ? 0 : std::max(seconds, 0.0));
    if (code == "vi") {
        Units units = Full();
        units.NumberUnitSeparator = "";
        units.Days = " " + units.Days;
        units.DayOne = " " + units.DayOne;
        units.Hours = "h";
        units.Minutes = "ph";
        units.Seconds = "s";
        return Format(time, maxParts, " ", units);
    }
    if (code == "ja" || code == "ko") {
        return Format(time, maxParts, code == "ko" ? " " : "", hasTags ? Smaller(Full()) : Full());
    }
    if (CountsDownInFull(code)) return Format(seconds, maxParts, false, true);
    return Format(std::abs(seconds), maxParts);
}

}   // namespace

const Units& Compact() { return Current().compact; }
const Units& Full() { return Current().full; }
const Units& OfCountdowns() {
    const std::string& code = localization().Code();
    return CountsDownInFull(code) || code == "ja" || code == "ko" ? Full() : Compact();
}

std::string Format(double totalSeconds, int maxParts, bool roundSeconds, bool useFull) {
    if (std::isinf(totalSeconds)) return Endless();
    double seconds = std::isnan(totalSeconds) ? 0 : std::max(totalSeconds, 0.0);
    if (roundSeconds && ShowsSeconds(seconds, maxParts)) seconds = std::ceil(seconds / 10) * 10;
    const Units& units = useFull ? Full() : Compact();
    return Format(BigTimeSpan::FromSeconds(seconds), maxParts, units.Separator, units);
}

std::string Format(const BigTimeSpan& time, int maxParts, std::string_view separator, const Units& units) {
    std::string text;
    int parts = 0;
    auto add = [&](std::string_view number, const std::string& unit) {
        if (parts++ > 0) text += separator;
        text += number;
        text += units.NumberUnitSeparator;
        text += unit;
    };
    if (maxParts < 1) return text;
    if (time.days > 0) add(time.days.ToString(), time.days == 1 ? units.DayOne : units.Days);
    if (parts < maxParts && (parts > 0 || time.hours > 0)) add(std::to_string(time.hours), units.Hours);
    if (parts < maxParts && (parts > 0 || time.minutes > 0)) add(std::to_string(time.minutes), units.Minutes);
    if (parts < maxParts) add(std::to_string(time.seconds), units.Seconds);
    return text;
}

std::string InWords(const std::vector<Measure>& parts, std::string_view inTerm) {
    constexpr std::array UNITS = {"year", "day-person", "hour", "minute", "second"};   // Polish has two kinds of days
    UErrorCode error = U_ZERO_ERROR;
    icu::Locale locale((localization().Code() + "@numbers=latn").c_str());
    const std::string* wanted = localization().FindTranslated(fmt::format("{}_case", inTerm));
    auto grammaticalCase =
        wanted ? udispopt_fromGrammaticalCaseIdentifier(wanted->c_str()) : UDISPOPT_GRAMMATICAL_CASE_UNDEFINED;
    auto options = icu::DisplayOptions::builder().setGrammaticalCase(grammaticalCase).build();
    std::vector<icu::UnicodeString> words;
    for (const auto& [count, unit] : parts) {
        words.push_back(icu::number::NumberFormatter::withLocale(locale)
                            .unit(icu::MeasureUnit::forIdentifier(UNITS[size_t(unit)], error))
                            .unitWidth(UNUM_UNIT_WIDTH_FULL_NAME)
                            .displayOptions(options)
                            .formatDouble(count.ToDouble(), error)
                            .toString(error));
    }
    std::unique_ptr<icu::ListFormatter> list(
        icu::ListFormatter::createInstance(locale, ULISTFMT_TYPE_UNITS, ULISTFMT_WIDTH_WIDE, error));
    icu::UnicodeString text;
    if (U_SUCCESS(error)) list->format(words.data(), int32_t(words.size()), text, error);
    return Narrow(text);
}

std::string FormatCountdown(double seconds) { return Countdown(seconds, true); }
std::string FormatCountdownInline(double seconds, int maxParts) { return Countdown(seconds, false, maxParts); }

}   // namespace game::LocalizedTime
