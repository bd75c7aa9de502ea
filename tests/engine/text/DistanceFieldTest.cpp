#include "engine/text/DistanceField.h"

#include <gmock/gmock.h>

using namespace engine;

// A square ring around the middle of the picture: 12 pixels wide, its hole 4.
TEST(DistanceField, MeasuresToTheNearestEdge) {
    std::vector<FontFace::Edge> edges;
    auto add = [&](std::vector<Vector2> corners) {
        for (size_t i = 0; i < corners.size(); ++i) edges.push_back({corners[i], corners[(i + 1) % corners.size()]});
    };
    add({{4, 4}, {16, 4}, {16, 16}, {4, 16}});
    add({{8, 8}, {8, 12}, {12, 12}, {12, 8}});
    std::vector<uint8_t> field = DistanceField(edges, 20, 20, 4);

    struct Case {
        int x, y;
        float outside;   // in pixels
    };
    for (auto [x, y, outside] : {Case{0, 10, 3.5f},
                                 {3, 10, 0.5f},
                                 {4, 10, -0.5f},
                                 {5, 10, -1.5f},
                                 {9, 10, 1.5f},
                                 {2, 2, 2.12f},
                                 {10, 17, 1.5f}}) {
        SCOPED_TRACE(fmt::format("{} {}", x, y));
        EXPECT_NEAR(field[size_t(19 - y) * 20 + x], 127.5f - outside / 4 * 127.5f, 1);
    }
}
