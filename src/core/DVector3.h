#pragma once

#include "engine/base/Vector.h"

namespace Quill::Util {

// Double arithmetic, by the names that the sky's code uses.
namespace Mathd {

inline double Max(double a, double b) { return a > b ? a : b; }
inline double Min(double a, double b) { return a > b ? b : a; }
inline double Clamp(double value, double least, double most) {
    return value < least ? least : value > most ? most : value;
}
inline double Clamp01(double value) { return Clamp(value, 0, 1); }
inline double LerpUnclamped(double from, double to, double t) { return from + (to - from) * t; }
inline double Lerp(double from, double to, double t) { return LerpUnclamped(from, to, Clamp01(t)); }

}   // namespace Mathd

// A place in space. Distances in space are too large for the precision of the engine's vectors, so places are kept in
// doubles, relative to a floating origin, and turned into floats only to be drawn.
struct DVector3 {
    double x = 0, y = 0, z = 0;

    static const DVector3 Zero, Right, Up, Forward, Left, Down, Back, One;

    constexpr DVector3() = default;
    constexpr DVector3(double x, double y, double z) : x(x), y(y), z(z) {}
    explicit DVector3(engine::Vector3 v) : x(v.x), y(v.y), z(v.z) {}
    explicit DVector3(const glm::dvec3& v) : x(v.x), y(v.y), z(v.z) {}
    engine::Vector3 ToVec3() const { return {float(x), float(y), float(z)}; }

    double SqrMagnitude() const { return x * x + y * y + z * z; }
    double Magnitude() const { return std::sqrt(SqrMagnitude()); }
    DVector3 Normalized() const;   // Forward for a vector without length
    bool CheckIsBad() const { return !std::isfinite(x) || !std::isfinite(y) || !std::isfinite(z); }

    friend DVector3 operator+(const DVector3& a, const DVector3& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend DVector3 operator-(const DVector3& a, const DVector3& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend DVector3 operator*(const DVector3& a, const DVector3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    friend DVector3 operator-(const DVector3& v) { return {-v.x, -v.y, -v.z}; }
    friend DVector3 operator*(const DVector3& v, double factor) { return {v.x * factor, v.y * factor, v.z * factor}; }
    friend DVector3 operator/(const DVector3& v, double divisor) {
        return {v.x / divisor, v.y / divisor, v.z / divisor};
    }
    // Places are also equal if the square of their distance is too small for a double.
    friend bool operator==(const DVector3& a, const DVector3& b) { return (a - b).SqrMagnitude() <= 0; }

    static DVector3 LerpUnclamped(const DVector3& from, const DVector3& to, double t) { return from + (to - from) * t; }
    static DVector3 LerpClamped(const DVector3& from, const DVector3& to, double t) {
        return LerpUnclamped(from, to, Mathd::Clamp01(t));
    }
};

inline constexpr DVector3 DVector3::Zero{}, DVector3::Right{1, 0, 0}, DVector3::Up{0, 1, 0}, DVector3::Forward{0, 0, 1},
    DVector3::Left{-1, 0, 0}, DVector3::Down{0, -1, 0}, DVector3::Back{0, 0, -1}, DVector3::One{1, 1, 1};

inline DVector3 DVector3::Normalized() const { return SqrMagnitude() > 0 ? *this / Magnitude() : Forward; }

}   // namespace Quill::Util
