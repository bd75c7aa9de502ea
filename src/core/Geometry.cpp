#include "core/Geometry.h"

namespace game::AngleUtil {

namespace {

float Fix(float angle, float turn) {
    float rest = std::fmod(angle, turn);
    if (rest < 0) rest += turn;
    return rest < turn ? rest : 0;   // an angle only a little below 0 rounds to a whole turn
}

}   // namespace

float FixAngleRad(float radians) { return Fix(radians, TwoPi); }
float FixAngleDeg(float degrees) { return Fix(degrees, 360); }

Quaternion AdvancedEuler(Vector3 degrees, std::array<unsigned, 3> axes, std::array<unsigned, 3> order) {
    Quaternion whole(1, 0, 0, 0);
    for (unsigned turn : order) {
        Vector3 axis(0);
        axis[int(axes[turn % 3] % 3)] = 1;
        whole = whole * RotateAboutAxisDeg(axis, degrees[int(turn % 3)]);
    }
    return whole;
}

Vector3 SphericalCoordsRad(float theta, float phi) {
    return {std::cos(theta) * std::cos(phi), std::sin(phi), std::sin(theta) * std::cos(phi)};
}

Vector3 TransformDirection(const engine::Matrix& matrix, Vector3 direction) {
    engine::Vector4 transformed = matrix * engine::Vector4(direction, 0);
    float length = glm::length(transformed);
    return length > 0.00001f ? Vector3(transformed) / length : Vector3(0);
}

}   // namespace game::AngleUtil

namespace game::VectorUtility {

Vector3 GetMeanVector(std::span<const Vector3> vectors) {
    Vector3 sum(0);
    for (const Vector3& vector : vectors) sum += vector;
    return vectors.empty() ? sum : sum / float(vectors.size());
}

float VectorToAngle(Vector3 direction) {
    if (glm::dot(direction, direction) < 1e-10f) return 0;
    return AngleUtil::FixAngleDeg(std::atan2(direction.x, direction.z) * AngleUtil::DEGREES_PER_RADIAN);
}

}   // namespace game::VectorUtility

namespace Quill::VectorUtil {

using game::AngleUtil::FixAngleDeg;

Vector3 Lerp3(Vector3 from, Vector3 to, Vector3 perComponentU) {
    return from + (to - from) * glm::clamp(perComponentU, 0.0f, 1.0f);
}

float LerpEulerTermFindTotalChange(float from, float to) {
    from = FixAngleDeg(from);
    to = FixAngleDeg(to);
    float change = from > FixAngleDeg(to + 180) ? to + 360 - from : to - from;
    return change >= 360 ? change - 360 : change;
}

float LerpEulerTermUsingTC(float from, float totalChange, float mask, float u) {
    return mask == 0 ? from : FixAngleDeg(FixAngleDeg(from) + totalChange * std::clamp(u, 0.0f, 1.0f));
}

Vector3 Lerp3EulerPrepareTC(Vector3 from, Vector3 to) {
    Vector3 change;
    for (int axis = 0; axis < 3; ++axis) change[axis] = LerpEulerTermFindTotalChange(from[axis], to[axis]);
    return change;
}

Vector3 Lerp3EulerUsingTC(Vector3 from, Vector3 totalChange, Vector3 mask, float u) {
    Vector3 now;
    for (int axis = 0; axis < 3; ++axis) now[axis] = LerpEulerTermUsingTC(from[axis], totalChange[axis], mask[axis], u);
    return now;
}

}   // namespace Quill::VectorUtil
