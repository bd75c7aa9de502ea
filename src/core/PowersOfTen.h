#pragma once

namespace game {

inline constexpr int MIN_POWER_OF_TEN = -323;
inline constexpr int MAX_POWER_OF_TEN = 308;

namespace powers {
#define UP(tens) \
    1e##tens##0, 1e##tens##1, 1e##tens##2, 1e##tens##3, 1e##tens##4, 1e##tens##5, 1e##tens##6, 1e##tens##7, 1e##tens##8
#define DOWN(tens)                                                                                                  \
    1e-##tens##8, 1e-##tens##7, 1e-##tens##6, 1e-##tens##5, 1e-##tens##4, 1e-##tens##3, 1e-##tens##2, 1e-##tens##1, \
        1e-##tens##0
#define UP_TEN(tens) UP(tens), 1e##tens##9
#define DOWN_TEN(tens) 1e-##tens##9, DOWN(tens)
// The powers are written out, because each must be the double that is nearest to the power; repeated multiplication
// would add errors.
inline constexpr double ALL[] = {
    1e-323,       1e-322,
    1e-321,       1e-320,
    DOWN_TEN(31), DOWN_TEN(30),
    DOWN_TEN(29), DOWN_TEN(28),
    DOWN_TEN(27), DOWN_TEN(26),
    DOWN_TEN(25), DOWN_TEN(24),
    DOWN_TEN(23), DOWN_TEN(22),
    DOWN_TEN(21), DOWN_TEN(20),
    DOWN_TEN(19), DOWN_TEN(18),
    DOWN_TEN(17), DOWN_TEN(16),
    DOWN_TEN(15), DOWN_TEN(14),
    DOWN_TEN(13), DOWN_TEN(12),
    DOWN_TEN(11), DOWN_TEN(10),
    DOWN_TEN(9),  DOWN_TEN(8),
    DOWN_TEN(7),  DOWN_TEN(6),
    DOWN_TEN(5),  DOWN_TEN(4),
    DOWN_TEN(3),  DOWN_TEN(2),
    DOWN_TEN(1),  1e-9,
    1e-8,         1e-7,
    1e-6,         1e-5,
    1e-4,         1e-3,
    1e-2,         1e-1,
    UP_TEN(0),    UP_TEN(1),
    UP_TEN(2),    UP_TEN(3),
    UP_TEN(4),    UP_TEN(5),
    UP_TEN(6),    UP_TEN(7),
    UP_TEN(8),    UP_TEN(9),
    UP_TEN(10),   UP_TEN(11),
    UP_TEN(12),   UP_TEN(13),
    UP_TEN(14),   UP_TEN(15),
    UP_TEN(16),   UP_TEN(17),
    UP_TEN(18),   UP_TEN(19),
    UP_TEN(20),   UP_TEN(21),
    UP_TEN(22),   UP_TEN(23),
    UP_TEN(24),   UP_TEN(25),
    UP_TEN(26),   UP_TEN(27),
    UP_TEN(28),   UP_TEN(29),
    UP(30),       std::numeric_limits<double>::infinity()};   // the next power, for comparisons
#undef UP
#undef DOWN
#undef UP_TEN
#undef DOWN_TEN
static_assert(std::size(ALL) == MAX_POWER_OF_TEN - MIN_POWER_OF_TEN + 2);
}   // namespace powers

// 10 to the power of an exponent that a double can hold.
constexpr double PowerOfTen(int64_t exponent) { return powers::ALL[exponent - MIN_POWER_OF_TEN]; }

}   // namespace game
