#include "core/BigNumber.h"

#include <charconv>

#include "text/NumberFormat.h"

namespace game {

namespace {

BigNumber PowOfAnything(BigNumber base, double power) {
    // An infinite or NaN power would never halve its way down to 300, so std::pow must answer it
    // here.
    if (base.IsZero() || !base.IsFinite() || !std::isfinite(power)) return std::pow(base.ToDouble(), power);
    // The power of the mantissa has to fit a double. A larger power is computed as the square of its half.
    BigNumber half = Pow(Abs(base), power / 2);
    // The square has lost the sign of a negative base: an odd power puts it back, and a fractional
    // one has no real result.
    bool isWhole = std::trunc(power) == power, isEven = std::trunc(power / 2) * 2 == power;
    if (base > 0 || isEven) return half * half;
    return isWhole ? -(half * half) : BigNumber::NaN();
}

}   // namespace

BigNumber Pow(BigNumber base, double power) {
    if (!(std::abs(power) <= 300) || base.mantissa == 0 || !base.IsFinite()) return PowOfAnything(base, power);
    double exponent = double(base.exponent) * power;
    int64_t whole = int64_t(exponent);
    double mantissa = std::pow(base.mantissa, power);
    // The exponent must be whole, so its fraction moves into the mantissa: 100 to the power 0.25
    // has exponent 0.5, giving 10^0 and a mantissa of 3.16.
    if (exponent != double(whole)) mantissa *= std::exp((exponent - double(whole)) * BigNumber::LN_10);
    return BigNumber(mantissa, whole);
}

BigNumber Floor(BigNumber value) {
    // No digits are left behind the point. Infinite values and NaN leave here too, as their
    // exponent is larger still.
    if (value.exponent >= BigNumber::DIGITS) return value;
    if (value.exponent < 0) return value.mantissa < 0 ? -1 : 0;
    return std::floor(value.ToDouble());
}

BigNumber Round(BigNumber value, int decimals) {
    if (value.exponent + decimals >= BigNumber::DIGITS) return value;
    if (value.exponent + decimals < -1) return 0;
    // Shifts the wanted decimals before the point and back: 1.25 with one decimal becomes 12.5,
    // then 12, then 1.2.
    return BigNumber(std::nearbyint(BigNumber(value.mantissa, value.exponent + decimals).ToDouble()), -decimals);
}

double BigNumber::ToDouble() const {
    if (exponent < 0) {
        // Divides in two steps where the power of ten alone would be out of range.
        if (exponent >= -MAX_POWER_OF_TEN) return mantissa / PowerOfTen(-exponent);
        return exponent < MIN_POWER_OF_TEN - 1 ? 0 : mantissa / 1e300 / PowerOfTen(-exponent - 300);
    }
    // Multiplying keeps the sign, and NaN stays NaN.
    if (exponent > MAX_POWER_OF_TEN) return mantissa * std::numeric_limits<double>::infinity();
    double value = mantissa * PowerOfTen(exponent);
    if (exponent >= DIGITS) return value;
    // 115 is kept as 1.15, and the double nearest to 1.15 is a little less: without rounding, the answer would be
    // 114.99999999999999.
    double whole = std::nearbyint(value);
    // For 115 the gap is about 1.4e-14 and the limit about 5.1e-14, so the whole number wins.
    return Size(value - whole) <= Size(whole) * 0x1p-51 ? whole : value;
}

std::string BigNumber::ToString() const { return ToString(""); }

std::string BigNumber::ToString(std::string_view format) const {
    if (IsNaN()) return "NaN";
    if (IsInfinite()) return mantissa < 0 ? "-Infinity" : "Infinity";
    if (exponent >= -6 && exponent <= 20) return FormatInvariant(ToDouble(), format);
    return fmt::format("{}e{}", FormatInvariant(mantissa, format.empty() ? "F2" : format), exponent);
}

std::optional<BigNumber> BigNumber::Parse(std::string_view text) {
    while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
    while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
    if (text == "NaN") return NaN();
    if (text == "Infinity") return Infinity();
    if (text == "-Infinity") return -Infinity();

    auto read = [](std::string_view digits, auto& number, auto... format) {
        if (digits.starts_with('+')) digits.remove_prefix(1);
        // from_chars takes no leading plus and stops at the first foreign character, hence the cut
        // above and the check of the end below.
        auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, format...);
        return error == std::errc() && end == digits.data() + digits.size();
    };
    size_t mark = text.find_first_of("eE");
    double mantissa = 0;
    int64_t exponent = 0;
    // from_chars also reads words such as "inf", which the check for a finite mantissa refuses.
    if (!read(text.substr(0, mark), mantissa, std::chars_format::fixed) || !std::isfinite(mantissa)) return {};
    if (mark != text.npos && !read(text.substr(mark + 1), exponent)) return {};
    return BigNumber(mantissa, exponent);
}

}   // namespace game
