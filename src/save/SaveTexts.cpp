/*
 * Turns numbers into the text that a save holds, and such text back into numbers. A double is read
 * by way of BigNumber and then narrowed, so both kinds share one parser and one report of
 * failures. A number that can't be read is logged under its key, and the caller gets a substitute
 * instead of an exception.
 */
#include "save/SaveTexts.h"

#include "core/CrashReporter.h"
#include "engine/base/Log.h"

#include <charconv>

namespace game {

// Fifteen digits drop the rounding noise of sums: 0.1 + 0.2 is saved as 0.3.
std::string SaveText(double value) { return fmt::format("{:.15g}", value); }

std::string SaveText(BigNumber value) {
    if (!value.IsFinite() || value.IsZero()) return value.ToString();
    // A plain number wherever it is the same value; people read saves, too.
    if (value.Exponent() >= -6 && value.Exponent() <= 20) {
        double plain = value.ToDouble();
        BigNumber back = plain;
        if (back.Mantissa() == value.Mantissa() && back.Exponent() == value.Exponent()) return fmt::format("{}", plain);
    }
    // Digits that read back as the same mantissa: 1.5 with exponent 30 becomes "1.5e30".
    return fmt::format("{}e{}", value.Mantissa(), value.Exponent());
}

namespace SaveFileParserUtil {

static void LogBadParse(std::string_view key, std::string_view text, std::string_view fault) {
    std::string line = fmt::format("failed to parse BigNumber for '{}': {}, while parsing '{}'", key, fault, text);
    engine::LogError("{}", line);
    CrashReporter::Log(line);
}

BigDoubleUtil::Narrowed<BigNumber> ConvertSavePairToBigDoubleAdvanced(std::string_view key, std::string_view text) {
    std::optional<BigNumber> value = BigNumber::Parse(text);
    if (value && value->IsFinite()) return {true, *value};
    LogBadParse(key, text,
                value ? fmt::format("parsed a bad number: {} (m: {:.17G}, e: {})", value->ToString(), value->Mantissa(),
                                    value->Exponent())
                      : "Failed to Parse BigDouble from string");
    return {false, 0};
}

BigDoubleUtil::Narrowed<double> ConvertSavePairToDoubleAdvanced(std::string_view key, std::string_view text) {
    auto [isNumber, value] = ConvertSavePairToBigDoubleAdvanced(key, text);
    if (!isNumber) return {false, 0};
    auto narrowed = BigDoubleUtil::TryDowncast(value, BigDoubleUtil::Silently);
    if (!narrowed.ok)
        engine::LogError("ConvertSavePairToDouble: '{}', value: '{}': number too large for double: {}", key, text,
                         value.ToString());
    return narrowed;
}

engine::Duration ConvertSavePairToTimeSpan(std::string_view key, double seconds) {
    constexpr double MOST = 9.2e11;   // the most seconds that ticks of 100 ns can hold
    // 9.2e11 seconds are 9.2e18 ticks, just below the 64-bit limit of about 9.22e18. NaN fails
    // this comparison too, and so is reported below.
    if (std::abs(seconds) < MOST) return engine::Duration::Seconds(seconds);
    std::string line = fmt::format("Timespan: {} Value: {}", key, seconds);
    engine::LogError("[Save] More than time can be, and so none. {}", line);
    CrashReporter::Log(line);
    CrashReporter::LogException("A save holds a time that is out of range");
    return {};
}

int64_t ConvertSavePairToInt(std::string_view key, std::string_view text) {
    int64_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // from_chars stops at the first character that doesn't fit, so the end must be checked as
    // well: "12.5" would otherwise pass as 12. A number beyond 64 bits sets the error.
    if (error == std::errc() && end == text.data() + text.size()) return value;
    engine::LogError("[Save] '{}' holds '{}', which is no whole number: it counts as 0", key, text);
    return 0;
}

bool ConvertSavePairToBool(std::string_view text) {
    constexpr std::string_view YES = "true";
    // The bit 0x20 makes an ASCII capital small, so "TRUE" matches; the lengths must agree, so
    // "true " doesn't.
    return std::ranges::equal(text, YES, {}, [](char letter) { return letter | 0x20; });
}

}   // namespace SaveFileParserUtil

}   // namespace game
