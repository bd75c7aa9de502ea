/*
 * Narrows big numbers to int or float and reports what doesn't fit, fills time spans into formats,
 * and turns doubles and vectors into text or back. Both narrowing functions share Narrow and the
 * counter downCastErrors; they differ in the limits, the names in the message and the log level,
 * an error for int and plain information for float.
 */
#include "gallery/rules/SpareNumbers.h"

#include <charconv>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "text/NumberFormat.h"

namespace game::BigDoubleUtil {

namespace {

struct NarrowingTexts {
    const char *function, *most, *least;
};

// Goes through double and compares that with the limits of Number. A value beyond them comes back
// as the nearest limit, marked false: 3e9 as an int gives {false, 2147483647}.
template <class Number, class Log>
Narrowed<Number> Narrow(BigNumber value, const NarrowingTexts& texts, Log log) {
    using Range = std::numeric_limits<Number>;
    auto report = [&](const std::string& what) {
        // Counts reports, not values: one that fails both the step to double and a range test
        // counts twice.
        ++downCastErrors;
        log(fmt::format("{}: {}", texts.function, what));
    };
    auto [ok, wide] = DowncastAdvanced(value);
    if (!ok) report(fmt::format("downcast to double was NOT OKAY: {}, value={}", wide, value.ToString()));
    if (wide > double(Range::max())) {
        report(fmt::format("double value > {}!: {}", texts.most, wide));
        return {false, Range::max()};
    }
    // lowest() and not min(), which for float is the smallest positive number.
    if (wide < double(Range::lowest())) {
        report(fmt::format("double value < {}!: {}", texts.least, wide));
        return {false, Range::lowest()};
    }
    // For int the cast drops the fraction towards zero: 2.9 becomes 2 and -2.9 becomes -2.
    return {true, Number(wide)};
}

}   // namespace

Narrowed<int> DowncastIntAdvanced(BigNumber value) {
    return Narrow<int>(value, {"DowncastIntAdvanced", "max int", "-min int"},
                       [](const std::string& text) { engine::LogError("{}", text); });
}
Narrowed<float> DowncastFloatAdvanced(BigNumber value) {
    return Narrow<float>(value, {"DowncastFloat", "max float", "-max float"},
                         [](const std::string& text) { engine::LogInfo("{}", text); });
}

std::string FormatBigTimeSpan(std::string_view formatString, const BigTimeSpan& span) {
    return FormatText(formatString, span.days, span.hours, span.minutes, span.seconds);
}
std::string FormatDHMS(std::string_view formatString, const BigTimeSpan& span) {
    return FormatText(formatString, span.days.ToString(), span.hours, span.minutes, span.seconds);
}
std::string FormatThMS(std::string_view formatString, const BigTimeSpan& span) {
    return FormatText(formatString, span.TotalHours().ToString(), span.minutes, span.seconds);
}

}   // namespace game::BigDoubleUtil

namespace Quill::Util {

std::optional<double> Mathd::TryParseInvariant(std::string_view text) {
    // Without a point the inner search gives npos, and a search from there finds nothing, so
    // "1,234" passes.
    if (text.find(',', text.find('.')) != text.npos) return {};   // groups end at the point: "1.234,5" isn't 1.2345
    std::string digits = engine::ReplaceAll(std::string(engine::Trim(text)), ",", "");
    // Moves a sign from the end to the front, as from_chars reads a minus only there: "5-" becomes
    // "-5".
    if (digits.ends_with('-') || digits.ends_with('+')) std::ranges::rotate(digits, digits.end() - 1);
    // from_chars takes no leading plus. That of "+-5" stays, so that the text is refused instead
    // of read as -5.
    if (digits.starts_with('+') && !digits.starts_with("+-")) digits.erase(0, 1);
    double value = 0;
    const char* last = digits.data() + digits.size();
    auto [end, error] = std::from_chars(digits.data(), last, value, std::chars_format::fixed);
    // Leftover characters refuse the text: in "1e5" the fixed format stops before the "e". The
    // last test is for "inf" and "nan", which from_chars accepts.
    if (error != std::errc() || end != last || !std::isfinite(value)) return {};
    return value;
}

std::string Mathd::DoubleToStringInvariant(double value) { return game::FormatInvariant(value, "G17"); }

std::string ToString(const DVector3& v, std::string_view formatStyle) {
    auto text = [&](double value) { return game::FormatInvariant(value, formatStyle); };
    return fmt::format("({}, {}, {})", text(v.x), text(v.y), text(v.z));
}

}   // namespace Quill::Util

std::string Tarn::Util::DoubleVec3::ToString() const {
    auto text = [](double value) { return game::FormatNumber(value, "N5"); };
    return fmt::format("({}, {}, {})", text(x), text(y), text(z));
}
