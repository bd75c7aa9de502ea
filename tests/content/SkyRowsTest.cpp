// Is what the sky shows where it would be, and where one sees it?

#include <gtest/gtest.h>

#include "support/files/Content.h"

using namespace game;
using engine::DataNode;

TEST(SkyRows, AConstellationLiesInTheMiddleOfItsFrameAndHasStarsThatOneCanSee) {
    constexpr double WIDTH = 4.8, HEIGHT = 4.2, NEAR = 0.3;   // from the middle
    int figures = 0;
    for (const DataNode& figure : Content("sky/constellations.txt")) {
        if (figure.Key() != "figure") continue;
        double left = 0, right = 0, below = 0, above = 0;
        for (const DataNode& star : figure.Children()) {
            if (star.Key() != "star") continue;
            left = std::min(left, star.Number(2)), right = std::max(right, star.Number(2));
            below = std::min(below, star.Number(3)), above = std::max(above, star.Number(3));
            EXPECT_TRUE(star.Number(4) > -2 && star.Number(4) < 6.5) << star.Word(1) << " has no such magnitude";
            EXPECT_TRUE(star.Number(5) > -0.5 && star.Number(5) < 3.5) << star.Word(1) << " has no such colour";
        }
        EXPECT_NEAR(left, -right, NEAR) << figure.Word(1) << " lies beside the middle";
        EXPECT_NEAR(below, -above, NEAR) << figure.Word(1) << " lies above or below the middle";
        double share = std::max(right / WIDTH, above / HEIGHT);
        EXPECT_TRUE(share > 0.6 && share < 1.05) << figure.Word(1) << " fills its frame " << share << " times";
        ++figures;
    }
    EXPECT_GT(figures, 0);
}

// The cube of the distance grows as the square of the period.
TEST(SkyRows, WhatCirclesOneBodyObeysKepler) {
    std::map<std::string, std::pair<double, std::string>> ratios;   // by parent, and the unit of the distance
    for (const DataNode& body : Content("sky/bodies.txt")) {
        const DataNode *parent = body.Find("parent"), *orbit = body.Find("orbit");
        bool isFree = !body.Find("lagrange") && body.Word(1) != "s_shoemaker";   // that comet's orbit is guessed
        if (!parent || !orbit || !isFree) continue;
        double ratio = std::pow(orbit->Number(1), 3) / std::pow(orbit->Number(4), 2);
        const auto& [first, other] =
            ratios.try_emplace(parent->Word(1) + orbit->Word(2), ratio, body.Word(1)).first->second;
        EXPECT_NEAR(ratio / first, 1, 0.05)
            << "the periods of " << body.Word(1) << " and " << other << " don't fit their distances";
    }
    EXPECT_FALSE(ratios.empty());
}
