#include "core/BigDoubleUtil.h"

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"

namespace game::BigDoubleUtil {

namespace {

constexpr double MAX_DOUBLE = std::numeric_limits<double>::max();
constexpr double MAX_E308_MANTISSA = 1.7976931348623157;

int downCastErrors = 0;
int downCastSilenced = 0;

template <class... Args>
void Report(bool isSilent, fmt::format_string<Args...> text, Args&&... args) {
    ++(isSilent ? downCastSilenced : downCastErrors);
    if (!isSilent) engine::LogError(text, std::forward<Args>(args)...);
}

}   // namespace

Narrowed<double> DowncastAdvanced2(BigNumber value, int silenceLevel) {
    int64_t exponent = value.Exponent();
    if (value.IsNaN()) {
        Report(silenceLevel > SilenceNoBadWarnings, "A big number that is NaN was converted to a double");
        return {false, 0};
    }
    if (exponent < MIN_POWER_OF_TEN) return {false, 0};
    if (exponent < MAX_POWER_OF_TEN) return {true, value.ToDouble()};
    if (exponent == MAX_POWER_OF_TEN && std::abs(value.Mantissa()) <= MAX_E308_MANTISSA) {
        return {true, std::clamp(value.ToDouble(), -MAX_DOUBLE, MAX_DOUBLE)};
    }
    bool isNegative = value.Mantissa() < 0;
    if (value.IsInfinite()) {
        Report(silenceLevel > SilenceNoBadWarnings, "BigNumber({})", value.ToString());
    } else {
        Report(silenceLevel > SilenceNoOverflowWarnings, "overflow {}double: {}", isNegative ? "negative " : "",
               value.ToString());
    }
    return {false, isNegative ? -MAX_DOUBLE : MAX_DOUBLE};
}

Narrowed<int> DowncastIntAdvanced(BigNumber value) {
    auto [ok, wide] = DowncastAdvanced(value);
    if (!ok) {
        Report(false, "DowncastIntAdvanced: downcast to double was NOT OKAY: {}, value={}", wide, value.ToString());
    }
    if (wide > std::numeric_limits<int>::max()) {
        Report(false, "DowncastIntAdvanced: double value > max int!: {}", wide);
        return {false, std::numeric_limits<int>::max()};
    }
    if (wide < std::numeric_limits<int>::min()) {
        Report(false, "DowncastIntAdvanced: double value < -min int!: {}", wide);
        return {false, std::numeric_limits<int>::min()};
    }
    return {true, int(wide)};
}

int DowncastInt(BigNumber value) {
    return int(std::clamp<double>(Downcast(value), std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

Narrowed<float> DowncastFloatAdvanced(BigNumber value) {
    constexpr float MAX_FLOAT = std::numeric_limits<float>::max();
    auto report = [](std::string text) {
        ++downCastErrors;
        engine::LogInfo("DowncastFloat: {}", text);
    };
    auto [ok, wide] = DowncastAdvanced(value);
    if (!ok) report(fmt::format("downcast to double was NOT OKAY: {}, value={}", wide, value.ToString()));
    if (wide > MAX_FLOAT) {
        report(fmt::format("double value > max float!: {}", wide));
        return {false, MAX_FLOAT};
    }
    if (wide < -MAX_FLOAT) {
        report(fmt::format("double value < -max float!: {}", wide));
        return {false, -MAX_FLOAT};
    }
    return {true, float(wide)};
}

void CheckForDowncastErrorsAndClear() {
    if (downCastErrors == 0 && downCastSilenced == 0) return;
    engine::LogError("downCastErrors: {}, silenced = {}", downCastErrors, downCastSilenced);
    downCastErrors = downCastSilenced = 0;
}

int DowncastErrors() { return downCastErrors; }
int DowncastSilenced() { return downCastSilenced; }

double Fractiond(BigNumber part, BigNumber whole) { return whole == 0 ? 0 : Downcast(part / whole); }

double FractiondClamped01(BigNumber part, BigNumber whole) {
    if (part >= whole) return 1;
    if (part <= 0) return 0;
    return std::clamp(Fractiond(part, whole), 0.0, 1.0);
}

double Clamp01(BigNumber value) {
    if (!(value.Mantissa() >= 0)) return 0;
    return value >= 1 ? 1 : value.ToDouble();
}

bool AlreadyRanThisFrame(int64_t& lastFrame) {
    int64_t frame = engine::clocks().FrameCount();
    return std::exchange(lastFrame, frame) == frame;
}

}   // namespace game::BigDoubleUtil
