#pragma once

#include "core/BigNumber.h"

namespace game::BigDoubleUtil {

// Turns a big number into a plain one. The answer is always finite: a value beyond the range becomes the nearest value
// in it and is logged, and NaN becomes 0. `ok` tells whether the answer is the value itself.
template <class Number>
struct Narrowed {
    bool ok;
    Number value;
};

// What isn't reported of the values beyond the range. It is still counted.
inline constexpr int SilenceNone = 0, SilenceNoOverflowWarnings = 1, SilenceNoBadWarnings = 2;
Narrowed<double> DowncastAdvanced2(BigNumber value, int silenceLevel);

inline constexpr bool Silently = true;   // for callers that expect amounts beyond the range
inline constexpr bool NotSilently = false;
inline Narrowed<double> TryDowncast(BigNumber value, bool silently) {
    return DowncastAdvanced2(value, silently ? SilenceNoBadWarnings : SilenceNone);
}
inline double Downcast(BigNumber value) { return TryDowncast(value, NotSilently).value; }
int DowncastInt(BigNumber value);   // an amount beyond the range of an int is cut without a line in the log

// The share of `part` in `whole`; 0 if `whole` is 0.
double Fractiond(BigNumber part, BigNumber whole);
// The share from 0 to 1, for bars; 0 of 0 counts as 1.
double FractiondClamped01(BigNumber part, BigNumber whole);
double Clamp01(BigNumber value);

// --- For tests and tools

inline int downCastErrors = 0, downCastSilenced = 0;   // values beyond the range, reported and not
void CheckForDowncastErrorsAndClear();                 // logs both counts, if there is anything to tell

}   // namespace game::BigDoubleUtil
