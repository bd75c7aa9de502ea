#pragma once

#include "core/DVector3.h"

// Where a body is on its ellipse. Angles are radians; a phase `u` is the part of one revolution that has passed.
namespace game::KeplerSolver {

using Quill::Util::DVector3;

inline constexpr double TwoPi = 6.283185307179586;

enum class AnomalyType : int { MeanAnomaly, EccentricAnomaly, TrueAnomaly };

double MuAtU(double u);   // the mean anomaly
// The true anomaly at a phase in time; without `bNewton`, a cheap guess.
double SolveE(double u, bool bNewton, double ecc);
// The result is from 0 to 2π. An anomaly that there isn't is reported, and leaves the angle as it is.
double ConvertAnomaly(double angle, double ecc, AnomalyType from, AnomalyType to);
// Whether the orbit is an ellipse and no circle. `eccTerm` leads from the eccentric anomaly to the true one.
bool CheckEccCondition(double ecc, double& eccTerm);

// Positions relative to the body at the focus. The true anomaly is used as the ellipse's parameter, for bodies and
// their trails alike.
glm::dvec2 PointOnEllipse(double parameter, double ecc, double semiMajor, double semiMinor);
glm::dvec2 SolvePosition2D_TA(double u, bool bNewton, double ecc, double semiMajor, double semiMinor);
glm::dvec2 SolvePosition2D_EA(double u, double ecc, double semiMajor, double semiMinor);
// `u` is a part of the mean anomaly with `bTrueAnomaly`, otherwise of the eccentric one.
DVector3 SolvePosition3D(double u, bool bTrueAnomaly, double ecc, double semiMajor, double semiMinor,
                         const DVector3& semiMajorDir, const DVector3& semiMinorDir);

}   // namespace game::KeplerSolver
