/*
 * Finds where a body is on its ellipse, and converts between the three anomalies. A phase in time
 * becomes a mean anomaly, FindRoot solves that for the eccentric one, and a half-angle formula
 * leads on to the true one. The position functions feed the outcome to PointOnEllipse, and
 * SolvePosition3D lays the flat point along the two axes it is given. Nothing is kept between
 * calls.
 */
#include "beyond/sky/rules/KeplerSolver.h"

#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"

namespace game::KeplerSolver {

namespace {

constexpr double PI = TwoPi / 2;

double WithinTurn(double angle) {
    double wrapped = angle - TwoPi * std::floor(angle / TwoPi);
    // A tiny negative angle such as -1e-20 rounds up to a whole turn, which has to become 0.
    return wrapped < TwoPi ? wrapped : 0;
}

// Solves Kepler's equation by Newton's method, for an ellipse or a hyperbola.
double FindRoot(double x, double ecc, double meanAnomaly) {
    constexpr double TINY = 1e-7;
    constexpr int MOST_STEPS = 33;
    bool isEllipse = ecc < 1;
    auto residual = [&] { return (isEllipse ? x - ecc * std::sin(x) : ecc * std::sinh(x) - x) - meanAnomaly; };
    double left = residual();
    // `left` is taken before x moves, so x gets one more correction after the residual is small.
    // After 33 steps x is returned as it stands.
    for (int step = 0; step < MOST_STEPS && std::abs(left) > TINY; ++step) {
        left = residual();
        x -= left / (isEllipse ? 1 - ecc * std::cos(x) : ecc * std::cosh(x) - 1);
    }
    return x;
}

double EccentricToTrue(double angle, double ecc) {
    if (ecc == 0 || !(ecc < 1)) return angle;
    // At eccentricity 0.6 the root is 2, so 90° becomes 2 * atan(2), about 126.9°; TrueToEccentric
    // leads back to 90°.
    return 2 * std::atan(std::sqrt((1 + ecc) / (1 - ecc)) * std::tan(angle / 2));
}

double TrueToEccentric(double angle, double ecc) {
    if (ecc == 1) return std::tan(angle / 2);
    if (ecc == 0 || !(ecc < 1)) return angle;
    return std::atan2(std::sin(angle) * std::sqrt(1 - ecc * ecc), std::cos(angle) + ecc);
}

double MeanToTrue(double angle, double ecc) {
    constexpr double SLENDER = 0.8;   // above this eccentricity, Newton's method needs another first guess
    angle = std::fmod(angle, TwoPi);
    if (ecc < 1) {
        double eccentric = FindRoot(ecc > SLENDER ? PI : angle, ecc, angle);
        return 2 * std::atan(std::sqrt((1 + ecc) / (1 - ecc)) * std::tan(eccentric / 2));
    }
    if (ecc > 1) return 2 * std::atan(std::sqrt((ecc + 1) / (ecc - 1)) * std::tanh(FindRoot(PI, ecc, angle) / 2));
    return ecc == 1 ? angle : 0;
}

std::string NameOrNumber(AnomalyType type) {
    std::string_view name = engine::NameOf(type);
    return name.empty() ? std::to_string(int(type)) : std::string(name);
}

}   // namespace

double MuAtU(double u) { return WithinTurn(u * TwoPi); }

double SolveE(double u, bool bNewton, double ecc) {
    double mean = MuAtU(u);
    return bNewton ? MeanToTrue(mean, ecc) : mean + (std::sin(mean) - mean) * std::clamp(ecc, 0.0, 1.0);
}

double ConvertAnomaly(double angle, double ecc, AnomalyType from, AnomalyType to) {
    using enum AnomalyType;
    angle = WithinTurn(angle);
    if (from == to) return angle;
    if (engine::NameOf(from).empty() || engine::NameOf(to).empty()) {
        engine::LogError("bad conversion: {} -> {}", NameOrNumber(from), NameOrNumber(to));
        return angle;
    }
    // Mean goes by way of true, so after this the angle is true unless it came in as eccentric.
    if (from == MeanAnomaly) angle = MeanToTrue(angle, ecc);
    if (to == TrueAnomaly) return WithinTurn(from == EccentricAnomaly ? EccentricToTrue(angle, ecc) : angle);
    double eccentric = WithinTurn(from == EccentricAnomaly ? angle : TrueToEccentric(angle, ecc));
    return to == EccentricAnomaly ? eccentric : WithinTurn(eccentric - ecc * std::sin(eccentric));
}

bool CheckEccCondition(double ecc, double& eccTerm) {
    // Written even when the answer is false: infinite at eccentricity 1, not a number above it.
    eccTerm = std::sqrt((1 + ecc) / (1 - ecc));
    return ecc > 0 && ecc < 1;
}

glm::dvec2 PointOnEllipse(double parameter, double ecc, double semiMajor, double semiMinor) {
    // Subtracting the eccentricity moves the origin from the centre to the focus: with 0.5 and a
    // semi-major axis of 10, x runs from 5 to -15.
    return {(std::cos(parameter) - ecc) * semiMajor, std::sin(parameter) * semiMinor};
}

glm::dvec2 SolvePosition2D_TA(double u, bool bNewton, double ecc, double semiMajor, double semiMinor) {
    return PointOnEllipse(SolveE(u, bNewton, ecc), ecc, semiMajor, semiMinor);
}

glm::dvec2 SolvePosition2D_EA(double u, double ecc, double semiMajor, double semiMinor) {
    return PointOnEllipse(EccentricToTrue(u * TwoPi, ecc), ecc, semiMajor, semiMinor);
}

DVector3 SolvePosition3D(double u, bool bTrueAnomaly, double ecc, double semiMajor, double semiMinor,
                         const DVector3& semiMajorDir, const DVector3& semiMinorDir) {
    glm::dvec2 flat = bTrueAnomaly ? SolvePosition2D_TA(u, true, ecc, semiMajor, semiMinor)
                                   : SolvePosition2D_EA(u, ecc, semiMajor, semiMinor);
    // Both directions need length 1, or they stretch the orbit.
    return semiMajorDir * flat.x + semiMinorDir * flat.y;
}

}   // namespace game::KeplerSolver
