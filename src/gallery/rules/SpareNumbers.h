#pragma once

#include "core/BigDoubleUtil.h"
#include "core/BigTimeSpan.h"
#include "core/MathUtil.h"
#include "engine/base/Clocks.h"
#include "engine/base/Color.h"
#include "text/ReadableNumbers.h"

// What the game's numbers can do beside what the game needs.

namespace game::BigDoubleUtil {

inline constexpr double MaxE308Mantissa = 1.7976931348623157;   // the largest that a double has before 10^308
inline const BigNumber MaxDouble = std::numeric_limits<double>::max(), NegMaxDouble = -MaxDouble;

// --- A big number as a plain one. Some names only say what the caller knows of the value.

inline Narrowed<double> DowncastAdvanced(BigNumber value) { return DowncastAdvanced2(value, SilenceNone); }
inline constexpr auto SafeDowncastAdvanced = DowncastAdvanced, PlaceholderDowncastAdvanced = DowncastAdvanced,
                      FallbackDowncastAdvanced = DowncastAdvanced;
inline constexpr auto SafeDowncast = Downcast, PlaceholderDowncast = Downcast, DubiousPlaceholderDowncast = Downcast,
                      ExportDowncast = Downcast, DeprecatedDowncast = Downcast;
inline double ExportDowncast_SilenceOverflow(BigNumber value, int silenceLevel) {
    return DowncastAdvanced2(value, silenceLevel).value;
}

// Unlike DowncastInt, these functions report a value beyond the range.
Narrowed<int> DowncastIntAdvanced(BigNumber value);
inline int SafeDowncastInt(BigNumber value) { return DowncastIntAdvanced(value).value; }
inline constexpr auto SafeDowncastIntAdvanced = DowncastIntAdvanced;
inline constexpr auto ExportDowncastInt = SafeDowncastInt;

Narrowed<float> DowncastFloatAdvanced(BigNumber value);
inline float DowncastFloat(BigNumber value) { return DowncastFloatAdvanced(value).value; }
inline constexpr auto DubiousPlaceholderDowncastFloat = DowncastFloat, ExportPlaceholderDowncastFloat = DowncastFloat;

// --- Shares; 0 of nothing

inline float Fractionf(float part, float whole) { return whole == 0 ? 0 : part / whole; }
inline double Fractiond(double part, double whole) { return whole == 0 ? 0 : part / whole; }
inline double Fractiond(float part, float whole) { return Fractionf(part, whole); }
inline float Fractionf(double part, double whole) { return float(Fractiond(part, whole)); }
inline BigNumber FractionBD(BigNumber part, BigNumber whole) { return whole == 0 ? BigNumber(0) : part / whole; }
inline constexpr auto DivideIfValid = FractionBD;
inline float Fractionf(BigNumber part, BigNumber whole) { return DowncastFloat(FractionBD(part, whole)); }
inline float FractionfClamped01(BigNumber part, BigNumber whole) { return float(FractiondClamped01(part, whole)); }

// --- Limits, and numbers that are none

inline BigNumber Clamp(BigNumber value, BigNumber least, BigNumber most) {
    return value < least ? least : value > most ? most : value;
}
inline BigNumber LerpClamped(BigNumber a, BigNumber b, BigNumber t) { return a + (b - a) * Clamp(t, 0, 1); }
inline float Clamp01f(BigNumber value) { return float(Clamp01(value)); }
inline BigNumber CeilingBD(BigNumber value) { return -Floor(-value); }
inline int CeilingI(BigNumber value) { return DowncastInt(CeilingBD(value)); }

inline bool IsNaN(BigNumber value) { return value.IsNaN(); }
inline bool IsNaN(double value) { return std::isnan(value); }
inline bool IsBadNumber(BigNumber value) { return !value.IsFinite(); }
inline bool IsBadNumber(double value) { return !std::isfinite(value); }
inline bool IsBadNumber(engine::Vector3 v) { return IsBadNumber(double(v.x) + v.y + v.z); }
inline bool IsBadNumber(engine::Quaternion q) { return IsBadNumber(double(q.x) + q.y + q.z + q.w); }

// --- Small things

using game::MakeReadableNumber, game::MakeScientificNotation;

template <class Number>
Number AbsDiff(Number a, Number b) {
    return a > b ? a - b : b - a;
}
// 1 + 2 + ... + (firstN + 1), and the part of it that begins after `fromX`.
inline double IntegerSum(int firstN) { return (firstN + 1.0) * (firstN + 2.0) / 2; }
inline double IntegerSum(int fromX, int toY) { return IntegerSum(toY) - IntegerSum(fromX - 1); }
inline double IntegerSumFromPlusCount(int fromX, int howMany) { return IntegerSum(fromX, fromX + howMany - 1); }

// For work that is asked for often and done once a frame. The caller keeps the number.
inline bool AlreadyRanThisFrame(int64_t& cachedFrame) {
    int64_t before = std::exchange(cachedFrame, engine::clocks().FrameCount());
    return before == cachedFrame;
}

template <class Key, class Value>
std::map<Key, Value> MakeDictionary(std::initializer_list<std::pair<Key, Value>> pairs) {
    std::map<Key, Value> dictionary;
    for (const auto& [key, value] : pairs) dictionary.insert_or_assign(key, value);   // the last of a key counts
    return dictionary;
}

// --- Spans of time

inline BigTimeSpan CreateBTS(BigNumber days, int hours, int minutes, int seconds, int millis) {
    return {days, hours, minutes, seconds, millis};
}
inline engine::Duration FromSeconds_TS(BigNumber numSeconds) { return engine::Duration::Seconds(Downcast(numSeconds)); }
inline BigNumber TotalDays(const BigTimeSpan& span) { return span.days; }
// How often `den` is in `num`, and the rest. The rest of a negative number is positive, too.
inline std::pair<BigNumber, BigNumber> ModuloHelper(BigNumber num, BigNumber den) {
    BigNumber times = Floor(num / den);
    return {times, num - times * den};
}
inline std::pair<BigNumber, int> ModuloHelper(BigNumber num, int den) {
    auto [times, rest] = ModuloHelper(num, BigNumber(den));
    return {times, SafeDowncastInt(rest)};
}

// A span by a format with {0} for the days, {1} for the hours, {2} for the minutes and {3} for the seconds.
std::string FormatBigTimeSpan(std::string_view formatString, const BigTimeSpan& span);
// The same, but the days are a finished text, which no format in {0} changes.
std::string FormatDHMS(std::string_view formatString, const BigTimeSpan& span);
// A span with {0} for all hours, as such a text, {1} for the minutes and {2} for the seconds.
std::string FormatThMS(std::string_view formatString, const BigTimeSpan& span);

}   // namespace game::BigDoubleUtil

namespace Quill::Util {

namespace Mathd {

inline bool IsBadNumber(double value) { return !std::isfinite(value); }
inline float DoubleToFloat(double value) { return float(value); }
std::optional<double> TryParseInvariant(std::string_view text);   // "1,234.5" or "5-", but no exponent
std::string DoubleToStringInvariant(double value);                // 17 digits, which read back exactly

}   // namespace Mathd

// A place as files keep it.
struct DVector3Data {
    double x = 0, y = 0, z = 0;

    DVector3Data() = default;
    DVector3Data(double x, double y, double z) : x(x), y(y), z(z) {}
    explicit DVector3Data(const DVector3& v) { Load(v); }
    void Load(const DVector3& v) { x = v.x, y = v.y, z = v.z; }
    operator DVector3() const { return {x, y, z}; }
};

std::string ToString(const DVector3& v, std::string_view formatStyle = "R");   // "(1, 2.5, 3)"
inline bool IsBadVector(engine::Vector3 v) { return DVector3(v).CheckIsBad(); }
inline bool IsBadDVector(const DVector3& v) { return v.CheckIsBad(); }
inline bool IsBadFloat(float f) { return !std::isfinite(f); }

inline DVector3 HackDVector3(engine::Vector3 v) { return DVector3(v); }
inline engine::Vector3 HackFromDVector3(const DVector3& v) { return v.ToVec3(); }
inline glm::dvec3 ToDouble3(const DVector3& v) { return {v.x, v.y, v.z}; }
inline double Dot(engine::Vector3 a, engine::Vector3 b) { return glm::dot(a, b); }

inline constexpr double hashX = 1, hashY = 42485.08462, hashZ = 99904583988.89453;
inline int GetHashCode(const DVector3& v) {
    auto bits = std::bit_cast<uint64_t>(v.x * hashX + v.y * hashY + v.z * hashZ);
    return int(uint32_t(bits) ^ uint32_t(bits >> 32));
}

}   // namespace Quill::Util

namespace Tarn::Util {

// An older kind of place, which turns into the engine's vectors by itself.
struct DoubleVec3 : ::Quill::Util::DVector3 {
    using DVector3::DVector3;
    DoubleVec3(const DVector3& v) : DVector3(v) {}
    operator engine::Vector3() const { return ToVec3(); }

    static DoubleVec3 DVec3(double x, double y, double z) { return {x, y, z}; }
    static double Dot(const DoubleVec3& a, const DoubleVec3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
    static double DistanceSquared(const DoubleVec3& from, const DoubleVec3& to) {
        return DVector3(to.x - from.x, to.y - from.y, to.z - from.z).SqrMagnitude();
    }
    std::string ToString() const;   // "(1,000.00000, 2.50000, 3.00000)"
};

}   // namespace Tarn::Util

namespace Tarn::Util::MathUtil {

using ::Quill::Util::DVector3;
using ::Quill::Util::Mathd::Clamp01, ::Quill::Util::Mathd::LerpUnclamped;
inline constexpr auto LerpClamped = ::Quill::Util::Mathd::Lerp;

inline DVector3 DurationLerp(double elapsed, double duration, const DVector3& vStart, const DVector3& vEnd) {
    return DVector3::LerpUnclamped(vStart, vEnd, DurationFraction(elapsed, duration));
}
inline engine::Vector3 DurationLerp(double elapsed, double duration, engine::Vector3 vStart, engine::Vector3 vEnd) {
    return glm::mix(vStart, vEnd, float(DurationFraction(elapsed, duration)));
}

// The first test tells a rotation from its negative, the others don't.
inline bool IsQuaternionNearEqualImpl(Quaternion a, Quaternion b, float nearThreshold) {
    return glm::dot(a, b) > 0.999999f - nearThreshold;
}
inline bool IsQuaternionNearEqualSlow(Quaternion a, Quaternion b, float nearThreshold) {
    return IsQuaternionNearEqualImpl(a, b, nearThreshold) || IsQuaternionNearEqualImpl(a, -b, nearThreshold);
}
inline constexpr auto IsQuaternionNearEqualFast = IsQuaternionNearEqual;

using engine::Color;

inline Color MultColorRGB(const Color& c, float s) { return {c.r * s, c.g * s, c.b * s, 1}; }   // an opaque colour
inline Color MultAlpha(const Color& c, float m) { return {c.r, c.g, c.b, c.a * m}; }
inline Color ReplaceAlpha(const Color& c, float a) { return {c.r, c.g, c.b, a}; }

}   // namespace Tarn::Util::MathUtil

// Further names for angles and axes.
namespace game::AngleUtil {

inline constexpr float FullCircleDeg = 360;
inline constexpr std::array<unsigned, 3> Order_ZXZ{2, 0, 2}, Order_XYZ{0, 1, 2};
inline const std::array<engine::Vector3, 3> EulerAxisArray{{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}};

}   // namespace game::AngleUtil

namespace Quill::VectorUtil {
enum : int { AxisX, AxisY, AxisZ };
}
