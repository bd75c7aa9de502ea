#pragma once

#include <bit>

#include "core/PowersOfTen.h"

namespace game {

// An amount that outgrows a double: mantissa × 10^exponent. Zero is (0, 0); every other finite value has a mantissa of
// at least 1 and less than 10, or the negative of that. Like a double, an amount can also be infinite or NaN.
//
// Big numbers mix with plain ones in arithmetic and comparisons. BigDoubleUtil turns them back into plain numbers.
class BigNumber {
public:
    // Beyond this exponent a value is infinite, below its negative it is zero.
    static constexpr int64_t MAX_EXPONENT = 2147483646;

    constexpr BigNumber() = default;
    template <class Number>
        requires std::is_arithmetic_v<Number>
    constexpr BigNumber(Number value) : BigNumber(double(value), 0) {}
    constexpr BigNumber(double anyMantissa, int64_t anyExponent);   // the value is brought into the normal form

    static constexpr BigNumber Infinity() { return std::numeric_limits<double>::infinity(); }
    static constexpr BigNumber NaN() { return std::numeric_limits<double>::quiet_NaN(); }

    constexpr double Mantissa() const { return mantissa; }
    constexpr int64_t Exponent() const { return exponent; }

    constexpr bool IsZero() const { return mantissa == 0; }
    constexpr bool IsNaN() const { return mantissa != mantissa; }
    constexpr bool IsInfinite() const { return !IsFinite() && !IsNaN(); }
    constexpr bool IsFinite() const { return exponent <= MAX_EXPONENT; }

    friend BigNumber operator-(BigNumber value) { return Normal(0 - value.mantissa, value.exponent); }
    friend BigNumber operator+(BigNumber a, BigNumber b);
    friend BigNumber operator-(BigNumber a, BigNumber b) { return a + -b; }
    friend BigNumber operator*(BigNumber a, BigNumber b);
    friend BigNumber operator/(BigNumber a, BigNumber b);
    BigNumber& operator+=(BigNumber other) { return *this = *this + other; }
    BigNumber& operator-=(BigNumber other) { return *this = *this - other; }
    BigNumber& operator*=(BigNumber other) { return *this = *this * other; }
    BigNumber& operator/=(BigNumber other) { return *this = *this / other; }

    // Equality forgives the rounding of earlier arithmetic, so that 123 gathered in small steps pays a price of 123.
    // "Less" and "greater" are exact: sorting relies on them.
    friend bool operator==(BigNumber a, BigNumber b);
    friend bool operator<(BigNumber a, BigNumber b);
    friend bool operator>(BigNumber a, BigNumber b) { return b < a; }
    friend bool operator<=(BigNumber a, BigNumber b) { return a < b || a == b; }
    friend bool operator>=(BigNumber a, BigNumber b) { return b < a || a == b; }

    friend BigNumber Abs(BigNumber value) { return value.mantissa < 0 ? -value : value; }
    friend BigNumber Max(BigNumber a, BigNumber b) { return a.IsNaN() || a > b ? a : b; }
    friend BigNumber Min(BigNumber a, BigNumber b) { return a.IsNaN() || a < b ? a : b; }

    friend BigNumber Pow(BigNumber base, double power);
    friend BigNumber Pow(BigNumber base, BigNumber power) { return Pow(base, power.ToDouble()); }
    friend double Log10(BigNumber value) { return std::log(value.mantissa) * LOG10_E + double(value.exponent); }
    friend double Log(BigNumber value) { return std::log(value.mantissa) + double(value.exponent) * LN_10; }

    friend BigNumber Floor(BigNumber value);
    friend BigNumber Ceiling(BigNumber value) { return -Floor(-value); }
    friend BigNumber Round(BigNumber value, int decimals);   // halves go to the even neighbour
    friend BigNumber Round(BigNumber value) { return Round(value, 0); }

    // The nearest double: 0 or infinite beyond the range of doubles. A whole number stays whole.
    double ToDouble() const;

    // "1.23e25"; plain digits for numbers that people write in digits. The text is the same in every language.
    std::string ToString() const;
    // The text in a format such as "G17" or "F0".
    std::string ToString(std::string_view format) const;
    // Reads what ToString wrote, and any plain number; none if the text is something else.
    static std::optional<BigNumber> Parse(std::string_view text);

private:
    // The exponent of infinite values and NaN: larger than all others, and small enough that two can be added.
    static constexpr int64_t NOT_FINITE = int64_t(1) << 61;
    static constexpr int DIGITS = 17;   // a double has no digits further behind the first one
    static constexpr double LN_10 = 2.302585092994045684;
    static constexpr double LOG10_E = 0.4342944819032518277;

    static constexpr double Size(double value) { return value < 0 ? -value : value; }
    static constexpr bool IsOutOfRange(int64_t exponent) {
        return uint64_t(exponent + MAX_EXPONENT) > uint64_t(2 * MAX_EXPONENT);
    }
    static BigNumber Normal(double mantissa, int64_t exponent) {
        BigNumber result;
        result.mantissa = mantissa;
        result.exponent = exponent;
        return result;
    }

    double mantissa = 0;
    int64_t exponent = 0;
};

constexpr BigNumber::BigNumber(double anyMantissa, int64_t anyExponent) {
    constexpr double INF = std::numeric_limits<double>::infinity();
    double size = Size(anyMantissa);
    if (size == 0) return;
    if (size >= 1 && size < 10 && !IsOutOfRange(anyExponent)) {
        mantissa = anyMantissa;
        exponent = anyExponent;
        return;
    }
    if (!(size < INF)) {
        mantissa = anyMantissa;
        exponent = NOT_FINITE;
        return;
    }
    anyExponent = std::clamp(anyExponent, -2 * MAX_EXPONENT, 2 * MAX_EXPONENT);
    if (size < std::numeric_limits<double>::min()) {
        anyMantissa *= 1e20;
        anyExponent -= 20;
    }
    // The decimal exponent that follows from the binary one is right or one too low, which a comparison shows.
    size = Size(anyMantissa);
    int binary = int(std::bit_cast<uint64_t>(size) >> 52) - 1023;
    int shift = binary * 1233 >> 12;
    shift += size >= PowerOfTen(shift + 1);
    // Scaled by a power that is exact, a whole number keeps all its digits.
    anyMantissa = shift > 0 ? anyMantissa / PowerOfTen(shift) : anyMantissa * PowerOfTen(-shift);
    // Rounding of the last digit may have changed the size.
    size = Size(anyMantissa);
    if (size < 1 || size >= 10) [[unlikely]] {
        anyMantissa = size < 1 ? anyMantissa * 10 : anyMantissa / 10;
        shift += size < 1 ? -1 : 1;
    }
    anyExponent += shift;
    if (anyExponent < -MAX_EXPONENT) return;
    mantissa = anyExponent > MAX_EXPONENT ? anyMantissa * INF : anyMantissa;
    exponent = anyExponent > MAX_EXPONENT ? NOT_FINITE : anyExponent;
}

// Takes plain numbers, too, since their power may be too large for a double: such as Pow(1.15, 10000).
BigNumber Pow(BigNumber base, double power);

inline BigNumber operator+(BigNumber a, BigNumber b) {
    if (a.exponent < b.exponent) std::swap(a, b);
    if (b.mantissa == 0) return a;
    if (a.mantissa == 0) return b;
    int64_t below = a.exponent - b.exponent;
    if (below >= BigNumber::DIGITS) return a;
    double sum = a.mantissa + b.mantissa * PowerOfTen(-below);
    double size = BigNumber::Size(sum);
    if (!(size >= 1)) return BigNumber(sum, a.exponent);
    bool carries = size >= 10;
    return BigNumber::Normal(carries ? sum * 0.1 : sum, a.exponent + carries);
}

inline BigNumber operator*(BigNumber a, BigNumber b) {
    double product = a.mantissa * b.mantissa;
    int64_t exponent = a.exponent + b.exponent;
    if (product == 0 || BigNumber::IsOutOfRange(exponent)) [[unlikely]]
        return BigNumber(product, exponent);
    bool carries = BigNumber::Size(product) >= 10;
    return BigNumber::Normal(carries ? product * 0.1 : product, exponent + carries);
}

inline BigNumber operator/(BigNumber a, BigNumber b) {
    double quotient = a.mantissa / b.mantissa;
    int64_t exponent = a.exponent - b.exponent;
    // The quotient of two infinite amounts is no number, although its exponent is in range.
    if (!(BigNumber::Size(quotient) > 0) || b.mantissa == 0 || BigNumber::IsOutOfRange(exponent)) [[unlikely]] {
        return BigNumber(quotient, exponent);
    }
    bool borrows = BigNumber::Size(quotient) < 1;
    return BigNumber::Normal(borrows ? quotient * 10 : quotient, exponent - borrows);
}

inline bool operator==(BigNumber a, BigNumber b) {
    if (a.exponent == b.exponent) return a.mantissa == b.mantissa || BigNumber::Size(a.mantissa - b.mantissa) < 1e-12;
    // 9.999999999999998 and 10 count as equal, although their exponents differ.
    if (a.exponent < b.exponent) std::swap(a, b);
    return a.exponent - b.exponent == 1 && BigNumber::Size(a.mantissa * 10 - b.mantissa) < 1e-12;
}

inline bool operator<(BigNumber a, BigNumber b) {
    if (a.exponent != b.exponent) {
        if (a.mantissa > 0 && b.mantissa > 0) return a.exponent < b.exponent;
        if (a.mantissa < 0 && b.mantissa < 0) return a.exponent > b.exponent;
    }
    return a.mantissa < b.mantissa;
}

}   // namespace game
