#pragma once

#include "core/BigNumber.h"

namespace game::BigDoubleUtil {

// From a big number to a plain one. The answer is always finite: what lies beyond the range becomes its end and is
// logged, no number becomes 0. `ok` tells whether the answer is the value itself.
template <class Number>
struct Narrowed {
    bool ok;
    Number value;
};

inline constexpr bool Silently = true;   // for whoever expects amounts beyond the range
inline constexpr bool NotSilently = false;

Narrowed<double> TryDowncast(BigNumber value, bool silently);
inline double Downcast(BigNumber value) { return TryDowncast(value, NotSilently).value; }
int DowncastInt(BigNumber value);   // cuts what an int can't hold, without a line in the log

// How much `part` is of `whole`; 0 of nothing.
double Fractiond(BigNumber part, BigNumber whole);
// From 0 to 1, for bars: nothing of nothing is all of it.
double FractiondClamped01(BigNumber part, BigNumber whole);
double Clamp01(BigNumber value);

}   // namespace game::BigDoubleUtil
