#include "tree/nodes/Landmarks.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

TEST(Landmarks, KeepOutOfEachOthersWayAtEveryDistance) {
    std::vector<LandmarkPlace> places;
    for (int i = 0; i < 30; ++i) places.push_back({{float(i) * 7, float(i % 3) * 5}, 1.2f, 4.f + float(i % 5)});
    for (float pixel : {0.04f, 0.1f, 0.2f, 0.5f}) {
        std::vector<Landmark> landmarks = ArrangeLandmarks(places, pixel);
        int names = 0;
        for (size_t i = 0; i < places.size(); ++i) {
            names += landmarks[i].nameSize > 0;
            for (size_t k = 0; k < i; ++k) {
                EXPECT_LE(landmarks[i].radius + landmarks[k].radius,
                          glm::distance(places[i].place, places[k].place) + 1e-3f);
                if (landmarks[i].nameSize == 0 || landmarks[k].nameSize == 0) continue;
                EXPECT_FALSE(NameArea(places[i], landmarks[i]).Overlaps(NameArea(places[k], landmarks[k]))) << pixel;
            }
        }
        EXPECT_GE(names, pixel < 0.05f ? 30 : 2) << pixel;
    }
}
