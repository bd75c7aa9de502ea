#pragma once

#include "core/BigNumber.h"

namespace game::BigDoubleUtil {

// From a big number to a plain one. The answer is always finite: what lies beyond the range becomes its end, no number
// becomes 0. Each such event is counted and, unless silenced, logged. `ok` tells whether the answer is the value
// itself.
template <class Number>
struct Narrowed {
    bool ok;
    Number value;
};

inline constexpr int SilenceNone = 0;
inline constexpr int SilenceNoOverflowWarnings = 1;
inline constexpr int SilenceNoBadWarnings = 2;   // overflows are counted only; from 3 on, everything is
inline constexpr bool Silently = true;
inline constexpr bool NotSilently = false;

Narrowed<double> DowncastAdvanced2(BigNumber value, int silenceLevel);
Narrowed<float> DowncastFloatAdvanced(BigNumber value);
Narrowed<int> DowncastIntAdvanced(BigNumber value);
int DowncastInt(BigNumber value);   // never reports that an int is too small

inline Narrowed<double> DowncastAdvanced(BigNumber value) { return DowncastAdvanced2(value, SilenceNone); }
inline Narrowed<double> TryDowncast(BigNumber value, bool silently) {
    return DowncastAdvanced2(value, silently ? SilenceNoBadWarnings : SilenceNone);
}
inline double Downcast(BigNumber value) { return DowncastAdvanced(value).value; }

// The same conversions; the name says what the caller thinks of it.
inline Narrowed<double> SafeDowncastAdvanced(BigNumber value) { return DowncastAdvanced(value); }
inline Narrowed<double> PlaceholderDowncastAdvanced(BigNumber value) { return DowncastAdvanced(value); }
inline Narrowed<double> FallbackDowncastAdvanced(BigNumber value) { return DowncastAdvanced(value); }
inline double SafeDowncast(BigNumber value) { return Downcast(value); }
inline double PlaceholderDowncast(BigNumber value) { return Downcast(value); }
inline double DubiousPlaceholderDowncast(BigNumber value) { return Downcast(value); }
inline double ExportDowncast(BigNumber value) { return Downcast(value); }
inline double DeprecatedDowncast(BigNumber value) { return Downcast(value); }
inline double ExportDowncast_SilenceOverflow(BigNumber value, int silenceLevel) {
    return DowncastAdvanced2(value, silenceLevel).value;
}
inline Narrowed<int> SafeDowncastIntAdvanced(BigNumber value) { return DowncastIntAdvanced(value); }
inline int SafeDowncastInt(BigNumber value) { return DowncastIntAdvanced(value).value; }
inline int ExportDowncastInt(BigNumber value) { return DowncastIntAdvanced(value).value; }
inline float DowncastFloat(BigNumber value) { return DowncastFloatAdvanced(value).value; }
inline float DubiousPlaceholderDowncastFloat(BigNumber value) { return DowncastFloat(value); }
inline float ExportPlaceholderDowncastFloat(BigNumber value) { return DowncastFloat(value); }

// Logs how many conversions failed since the last call, if any did.
void CheckForDowncastErrorsAndClear();
int DowncastErrors();
int DowncastSilenced();

inline bool IsBadNumber(double value) { return !std::isfinite(value); }
inline bool IsBadNumber(BigNumber value) { return !value.IsFinite(); }

// How much `part` is of `whole`; 0 of nothing.
double Fractiond(BigNumber part, BigNumber whole);
inline float Fractionf(BigNumber part, BigNumber whole) { return float(Fractiond(part, whole)); }
// From 0 to 1, for bars: nothing of nothing is all of it.
double FractiondClamped01(BigNumber part, BigNumber whole);
inline float FractionfClamped01(BigNumber part, BigNumber whole) { return float(FractiondClamped01(part, whole)); }
inline BigNumber DivideIfValid(BigNumber value, BigNumber divisor) { return divisor == 0 ? 0 : value / divisor; }

inline BigNumber Clamp(BigNumber value, BigNumber least, BigNumber most) {
    return value < least ? least : value > most ? most : value;
}
double Clamp01(BigNumber value);
inline float Clamp01f(BigNumber value) { return float(Clamp01(value)); }
inline BigNumber LerpClamped(BigNumber from, BigNumber to, BigNumber t) { return from + (to - from) * Clamp(t, 0, 1); }
inline int CeilingI(BigNumber value) { return DowncastInt(Ceiling(value)); }
inline BigNumber AbsDiff(BigNumber a, BigNumber b) { return Abs(a - b); }

// 1 + 2 + ... + (n + 1): what levels 0 to n are worth together. And the levels from x to y.
inline double IntegerSum(int n) { return (n + 1.0) * (n + 2.0) / 2; }
inline double IntegerSum(int x, int y) { return IntegerSum(y) - IntegerSum(x - 1); }

// True when it was asked in this frame before. The caller keeps `lastFrame`, one for each thing that is done once a
// frame.
bool AlreadyRanThisFrame(int64_t& lastFrame);

}   // namespace game::BigDoubleUtil
