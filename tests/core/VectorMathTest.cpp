/*
 * Checks the angle, vector, double precision and averaging helpers against values worked out by
 * hand. The inputs favour the places where such code slips: full turns, zero vectors, NaN, float
 * rounding and positions outside 0 to 1. Rotations are tested by turning a unit vector and looking
 * at where it ends up.
 */
#include <gmock/gmock.h>

#include "core/DVector3.h"
#include "core/DataAverager.h"
#include "core/Geometry.h"
#include "core/MathUtil.h"

using namespace game;
using engine::Vector3;
using Quill::Util::DVector3;

TEST(AngleUtil, KeepsAnglesWithinOneTurn) {
    // In floats, 360 - 1e-9 rounds to 360, so the tiny negative angle has to come out as 0 and not
    // as a full turn.
    for (auto [angle, fixed] : {std::pair(360.0f, 0.0f), {-30, 330}, {-720, 0}, {725, 5}, {-1e-9f, 0}})
        EXPECT_EQ(AngleUtil::FixAngleDeg(angle), fixed);
    EXPECT_FLOAT_EQ(AngleUtil::FixAngleRad(-0.5f), AngleUtil::TwoPi - 0.5f);
    // Angles run from +z towards +x, as on a compass. The zero vector has no direction and gives
    // 0.
    for (auto [direction, angle] :
         {std::pair(Vector3(1, 0, 0), 90.0f), {{0, 0, -1}, 180}, {{-1, 0, 0}, 270}, {{0, 0, 0}, 0}}) {
        EXPECT_FLOAT_EQ(VectorUtility::VectorToAngle(direction), angle);
    }
}

TEST(AngleUtil, TurnsRightAboutUp) {
    Vector3 turned = AngleUtil::RotateAboutAxisDeg({0, 1, 0}, 90) * Vector3(0, 0, 1);
    EXPECT_NEAR(turned.x, 1, 1e-6);
    turned = AngleUtil::EulerZXZ({90, 0, 0}) * Vector3(1, 0, 0);
    EXPECT_NEAR(turned.y, 1, 1e-6);
    // The order matters: about z first, the vector would stay on z, then turn to x, and y would be
    // 0.
    turned = AngleUtil::AdvancedEuler({0, 90, 90}, {3, 4, 5}, {2, 1, 0}) * Vector3(0, 0, 1);
    EXPECT_NEAR(turned.y, 1, 1e-6) << "first about y, towards x; then about z, towards y";
}

TEST(AngleUtil, TransformsDirectionsAndTakesTheMean) {
    // The scale of 5 must not lengthen the direction. An axis scaled to 0 gives the zero vector,
    // not NaN.
    EXPECT_EQ(AngleUtil::TransformDirection(glm::scale(engine::Matrix(1), {5, 1, 0}), {1, 0, 0}), Vector3(1, 0, 0));
    EXPECT_EQ(AngleUtil::TransformDirection(glm::scale(engine::Matrix(1), {5, 1, 0}), {0, 0, 1}), Vector3(0));
    EXPECT_EQ(VectorUtility::GetMeanVector(std::array{Vector3(1, 2, 3), Vector3(3, 2, 1)}), Vector3(2));
    EXPECT_EQ(VectorUtility::GetMeanVector({}), Vector3(0));
}

TEST(AngleUtil, TurnsByDegrees) {
    for (auto [turned, wanted] :
         {std::pair(AngleUtil::RotateVectorAboutAxisDeg({0, 0, 1}, {0, 1, 0}, 90), Vector3(1, 0, 0)),
          {AngleUtil::RotateVectorAboutAxisDeg({0, 0, 1}, {0, 0, 0}, 90), {0, 0, 1}},
          {AngleUtil::SphericalCoordsDeg(90, 0), {0, 0, 1}},
          {AngleUtil::Vec2ToXZ(AngleUtil::CircleCoordsDeg(180)), {-1, 0, 0}}})
        EXPECT_LT(glm::distance(turned, wanted), 1e-6f) << wanted.x;
}

TEST(AngleUtil, InterpolatesEulerAnglesWithoutSpareTurns) {
    using namespace Quill::VectorUtil;
    // A long way down becomes a short way up: 350 to 10 is -340, so 20. A long way up stays as it
    // is: 10 to 350 gives 340, not -20.
    for (auto [from, to, change] :
         {std::tuple(350.0f, 10.0f, 20.0f), {10, 350, 340}, {170, 90, -80}, {340, 350, 10}, {350, 350, 0}}) {
        EXPECT_FLOAT_EQ(Lerp3EulerPrepareTC(Vector3(from), Vector3(to)).x, change) << from << " to " << to;
    }
    // The second vector is the change, not the target: 350 + 20 * 0.5 is 360, thus 0. The 0 in the
    // third keeps y at 350.
    EXPECT_EQ(Lerp3EulerUsingTC(Vector3(350), Vector3(20), {1, 0, 1}, 0.5f), Vector3(0, 350, 0));
}

TEST(DVector3, HoldsWhatFloatsCannot) {
    DVector3 far(1e15, 0, 0);
    // Floats near 1e15 lie about 67 million apart, so the added 1 would vanish in them.
    EXPECT_EQ((far + DVector3(1, 0, 0) - far).ToVec3(), Vector3(1, 0, 0));
    EXPECT_EQ(DVector3::Zero.Normalized(), DVector3::Forward);
    // Equality forgives a tiny difference, yet NaN equals nothing, not even itself.
    EXPECT_EQ(DVector3(1, 0, 0), DVector3(1, 1e-200, 0));
    EXPECT_FALSE(DVector3(NAN, 0, 0) == DVector3(NAN, 0, 0));
    EXPECT_EQ(DVector3::LerpClamped(DVector3::Zero, DVector3::One, 2), DVector3::One);

    using namespace Tarn::Util::MathUtil;
    EXPECT_EQ(DurationLerp(5, 0, 1, 2), 2);
    // The tolerance grows with the values: 100 is little beside 1e9, while 1e-300 is not close to
    // 0.
    EXPECT_TRUE(Approximately(1e9, 1e9 + 100));
    EXPECT_FALSE(Approximately(0, 1e-300));
    engine::Quaternion turned = AngleUtil::RotateAboutAxisDeg({1, 2, 3}, 50);
    // A quaternion and its negative are the same rotation, so they must match even with a
    // tolerance of 0.
    EXPECT_TRUE(IsQuaternionNearEqual(turned, -turned, 0));
}

TEST(DataAverager, KeepsTheLastSamples) {
    Quill::Util::DoubleDataAverager averager(3);
    averager.Solve();
    EXPECT_FALSE(averager.IsValid());
    EXPECT_EQ(averager.GetAxisAveraged(0), 0);
    averager.UpdateAndSolve(1);
    EXPECT_EQ(averager.UpdateAndSolve(2), 1.5);
    EXPECT_FALSE(averager.IsReady());
    averager.UpdateAndSolve(3);
    // The window holds three samples, so the 1 drops out: (2 + 3 + 4) / 3 is 3.
    EXPECT_EQ(averager.UpdateAndSolve(4), 3);
    EXPECT_TRUE(averager.IsReady());
    engine::LogWatch log;
    averager.SubmitSample(std::array{1.0, 2.0});
    averager.Solve();
    EXPECT_EQ(averager.GetAxisAveraged(0), 3) << "the sample has an axis too many";
    // Asking for more samples than the window can hold is the second logged error; the sample with
    // two axes was the first.
    EXPECT_FALSE(averager.HasAtLeastXDatums(4));
    EXPECT_EQ(log.Errors(), 2);
    averager.Reset();
    EXPECT_EQ(averager.UpdateAndSolve(10), 10);
}

TEST(VectorMath, KnowsWhatIsNoNumberAndStaysInRange) {
    using namespace Quill::Util;
    EXPECT_TRUE(VectorUtility::IsNaN(VectorUtility::NaNVector));
    EXPECT_FALSE(VectorUtility::IsNaN(Vector3(1e38f)));
    EXPECT_TRUE(DVector3(INFINITY, 0, 0).CheckIsBad());
    EXPECT_EQ(Mathd::Clamp(7, 1, 5), 5);
    // Clamped, -1 counts as 0 and gives the start. Unclamped, it gives 2 + 2 * -1 = 0.
    EXPECT_EQ(Mathd::Lerp(2, 4, -1), 2);
    EXPECT_EQ(Mathd::LerpUnclamped(2, 4, -1), 0);
}
