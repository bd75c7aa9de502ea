#include "engine/motion/Path.h"

#include <gtest/gtest.h>

#include "engine/motion/Turns.h"

using namespace engine;

TEST(Paths, AreFollowedAtAnEvenPaceUnderEachEndRule) {
    // Both handles lie near the start, so that the parameter runs unevenly.
    Path path = Path::Bezier({{0, 0, 0}, {1, 0, 0}, {2, 0, 0}, {10, 0, 0}});
    struct Case {
        float distance;
        PathEnd end;
        float x;
    };
    for (auto [distance, end, x] : {Case{5, PathEnd::Stop, 5},
                                    {13, PathEnd::Stop, 10},
                                    {-1, PathEnd::Stop, 0},
                                    {13, PathEnd::Loop, 3},
                                    {-1, PathEnd::Loop, 9},
                                    {13, PathEnd::Reverse, 7},
                                    {21, PathEnd::Reverse, 1}}) {
        EXPECT_NEAR(path.PointAt(distance, end).x, x, 0.01f) << distance;
        EXPECT_LT(glm::distance(path.RotationAt(distance, end) * Z_AXIS, X_AXIS), 1e-4f) << distance;
    }
    EXPECT_EQ(Path().PointAt(3), Vector3(0));
}

TEST(Paths, ThroughPointsMeetThemAndCloseWithoutACorner) {
    const Vector3 corners[] = {{1, 0, 0}, {0, 0, 1}, {-1, 0, 0}, {0, 0, -1}, {1, 0, 0}};
    Path ring = Path::Through(corners, true);
    std::array<Vector3, 9> line;
    ring.Sample(line);
    for (size_t i = 0; i < 5; ++i) EXPECT_LT(glm::distance(line[i * 2], corners[i]), 1e-5f);
    EXPECT_GT(glm::dot(ring.DirectionAt(0.01f), ring.DirectionAt(-0.01f)), 0.99f);
}

TEST(Turns, GoFromAnglesToRotationsAndBack) {
    for (Vector3 degrees : {Vector3(20, 130, 300), {350, 10, 45}, {90, 40, 0}})
        EXPECT_LT(glm::distance(EulerAngles(Euler(degrees)), degrees), 0.05f) << degrees.x;
}
