/*
 * Turns big numbers into plain numbers that are finite. DowncastAdvanced2 does the conversion, and
 * the int and share functions reach it through Downcast. Its reported losses go through CountLoss
 * into two shared counts, which grow until CheckForDowncastErrorsAndClear logs and zeroes them.
 */
#include "core/BigDoubleUtil.h"

#include "engine/base/Log.h"

namespace game::BigDoubleUtil {

namespace {

template <class Message>
void CountLoss(bool isSilent, Message message) {
    ++(isSilent ? downCastSilenced : downCastErrors);
    if (!isSilent) engine::LogError("{}", message());
}

}   // namespace

Narrowed<double> DowncastAdvanced2(BigNumber value, int silenceLevel) {
    constexpr double MAX = std::numeric_limits<double>::max();
    bool hidesBad = silenceLevel > SilenceNoBadWarnings, hidesOverflow = silenceLevel > SilenceNoOverflowWarnings;
    if (value.IsNaN()) {
        CountLoss(hidesBad, [] { return "A big number that is NaN was converted to a double"; });
        return {false, 0};
    }
    // Too small for a double: the answer is 0 and not ok, but nothing is counted. Zero itself has
    // exponent 0 and goes on.
    if (value.Exponent() < MIN_POWER_OF_TEN) return {false, 0};
    double plain = value.ToDouble();
    if (std::isfinite(plain)) return {true, plain};
    bool isNegative = value.Mantissa() < 0;
    if (value.IsInfinite()) {
        CountLoss(hidesBad, [&] { return fmt::format("BigNumber({})", value.ToString()); });
    } else {
        CountLoss(hidesOverflow, [&] {
            return fmt::format("overflow {}double: {}", isNegative ? "negative " : "", value.ToString());
        });
    }
    return {false, isNegative ? -MAX : MAX};
}

void CheckForDowncastErrorsAndClear() {
    if (downCastErrors < 1 && downCastSilenced < 1) return;
    engine::LogError("downCastErrors: {}, silenced = {}", downCastErrors, downCastSilenced);
    downCastErrors = downCastSilenced = 0;
}

int DowncastInt(BigNumber value) {
    // Downcast gives neither NaN nor infinity, so after the clamp the cast is defined. It drops
    // the fraction: -2.9 becomes -2.
    return int(std::clamp<double>(Downcast(value), std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

double Fractiond(BigNumber part, BigNumber whole) { return whole == 0 ? 0 : Downcast(part / whole); }

double FractiondClamped01(BigNumber part, BigNumber whole) {
    // Asked before any division, so 0 of 0 gives 1.
    if (part >= whole) return 1;
    return part <= 0 ? 0 : std::clamp(Fractiond(part, whole), 0.0, 1.0);
}

double Clamp01(BigNumber value) {
    // The negated comparison lets NaN give 0 as well.
    if (!(value.Mantissa() >= 0)) return 0;
    return value > 1 ? 1 : value.ToDouble();
}

}   // namespace game::BigDoubleUtil
