#include "beyond/sky/debug/DebugPlot.h"
#include "beyond/sky/debug/DebugPlotV1.h"
#include "beyond/sky/garden/Beyond_Cam_Layers.h"
#include "beyond/sky/hud/BeyondGardenHud.h"
#include "beyond/sky/labels/Occlusion.h"
#include "beyond/sky/lines/SpaceLineArt.h"
#include "beyond/sky/looks/Faders.h"
#include "beyond/sky/looks/LoadMilkyway.h"
#include "beyond/sky/looks/SkyLooks.h"
#include "engine/base/Log.h"
#include "engine/render/DebugLines.h"
#include "support/Stage.h"

using namespace engine;

namespace game {
namespace {

class SkyLabels : public testing::Test {
protected:
    OccludableLabel& Add(int importance, float left) {
        OccludableLabel& label = labels.emplace_back();
        label.cachedImportance = importance;
        label.cachedRect = {{left, 0}, {left + 10, 10}};
        label.wasValidRect = true;
        ranked.push_back(&label);
        return label;
    }
    std::vector<bool> Shown() {
        SolveOcclusion(ranked);
        std::vector<bool> shown;
        for (const OccludableLabel& label : labels) shown.push_back(label.occluderCount == 0);
        return shown;
    }
    std::deque<OccludableLabel> labels;
    std::vector<OccludableLabel*> ranked;
};

TEST_F(SkyLabels, TheMoreImportantHidesWhatItOverlapsButNotWhatItTouches) {
    Add(2, 5), Add(1, 0), Add(2, -10);
    EXPECT_EQ(Shown(), std::vector({false, true, true}));
}

TEST_F(SkyLabels, OneBehindTheCameraIsHiddenAndHidesNothing) {
    Add(1, 0).wasValidRect = false;
    Add(2, 0);
    EXPECT_EQ(Shown(), std::vector({false, true}));
}

TEST_F(SkyLabels, TwoEqualsDoNotTakeTurns) {
    Add(1, 0), Add(1, 5);
    EXPECT_EQ(Shown(), std::vector({true, false}));
    std::ranges::reverse(ranked);
    EXPECT_EQ(Shown(), std::vector({true, false}));
    labels[1].cachedRect = {{50, 0}, {60, 10}};
    EXPECT_EQ(Shown(), std::vector({true, true}));
}

TEST(SkyReadOut, ChoosesItsUnitByTheDistance) {
    constexpr double PARSEC = 206264.80621425;
    for (auto [units, text] :
         {std::pair{1.0, "1.00 AU"}, {PARSEC, "3.26 ly"}, {500 * PARSEC, "500.00 pc"}, {2e9 * PARSEC, "2.00 Gpc"}})
        EXPECT_EQ(BeyondGardenHud::DistanceText(units), text);
}

TEST(SkyLayers, ATierDrawsItsNeighboursToo) {
    std::vector<int> drawn = Beyond_Cam_Layers::LayersOfTier(12, 17);
    std::ranges::sort(drawn);
    EXPECT_EQ(drawn, std::vector({10, 11, 12, 13}));
}

class SkyShows : public Stage {
protected:
    SkyShows() { world().SetActive(scene); }
};

TEST_F(SkyShows, LineArtIsHiddenUntilTheLastHiderGoes) {
    SpaceLineArtHider first = SpaceLineArt::AcquireHider(), second = SpaceLineArt::AcquireHider();
    first.Exit();
    first.Exit();
    EXPECT_TRUE(SpaceLineArt::AreSpaceLineArtsHidden());
    second = {};
    EXPECT_FALSE(SpaceLineArt::AreSpaceLineArtsHidden());
}

TEST_F(SkyShows, AHiderFromBeforeAResetIsVoid) {
    LogWatch log;
    SpaceLineArtHider old = SpaceLineArt::AcquireHider();
    SpaceLineArt::OnGardenReset();
    SpaceLineArtHider next = SpaceLineArt::AcquireHider();
    old.Exit();
    EXPECT_TRUE(SpaceLineArt::AreSpaceLineArtsHidden());
}

TEST_F(SkyShows, WhatHasFadedIsNotDrawnAndOthersKeepTheirLook) {
    SceneObject &faded = scene.Add("faded"), &other = scene.Add("other");
    Renderer* ball = SkyLooks::Make("s_mars", faded).GetInChildren<Renderer>();
    Renderer* twin = SkyLooks::Make("s_mars", other).GetInChildren<Renderer>();
    auto& fader = faded.Add<GeneralParticleFader>();
    Frame();
    fader.SetExternalFade(0);
    Frame();
    EXPECT_FALSE(ball->IsActive());
    EXPECT_TRUE(twin->IsActive());
    fader.SetExternalFade(0.5f);
    Frame();
    EXPECT_TRUE(ball->IsActive());
    EXPECT_EQ(fader.ShownOpacity(), 0.5f);
}

TEST(SkyFaders, DistanceBandsMeetAtTheirEdges) {
    FadeParticlesByDistance fade;
    fade.nearAlpha = 0.4f;
    fade.farAlpha = 0.8f;
    fade.enableVF = true;
    fade.vfFar = 2e6;
    for (auto [distance, alpha] :
         {std::pair{0.0, 0.0}, {950, 0.2}, {1250, 0.6}, {1750, 0.9}, {5000, 1}, {1.5e6, 0.5}, {3e6, 0}})
        EXPECT_NEAR(fade.AlphaAt(distance), alpha, 1e-6) << distance;
}

TEST_F(SkyShows, ANamedPlotKeepsItsLastPointsAndIsDrawnUnlessHidden) {
    scene.Add("plots").Add<DebugPlotV1>();
    DebugPlotV1::GetPlot("way", true)->maxCount = 3;
    DebugPlotV1::SetPlotRejectsRepeats("way", true);
    for (float x : {1, 2, 3, 4, 4}) DebugPlotV1::Plot("way", {x, 0, 0}, WHITE);
    const auto& points = DebugPlotV1::GetPlot("way", false)->data;
    ASSERT_EQ(points.size(), 3u);
    EXPECT_EQ(points.front().position.x, 2);
    Frame();
    EXPECT_FALSE(DebugLines::OfThisFrame().empty());
    DebugPlotV1::SetPlotVisible("way", false);
    Frame();
    EXPECT_TRUE(DebugLines::OfThisFrame().empty());
    DebugPlotV1::ClearPlots();
}

TEST_F(SkyShows, WithoutItsFileTheGalaxyIsEmpty) {
    LogWatch log;
    auto& galaxy = scene.Add("galaxy").Add<LoadMilkyway>([](LoadMilkyway& made) { made.starFile = "nowhere.stars"; });
    Pass(0.5);
    EXPECT_EQ(galaxy.StarCount(), 0u);
    EXPECT_LE(log.Errors(), 1);
}

TEST(SkyPlot, KeepsOneSampleInEachCooldownForAWhile) {
    DebugPlot plot;
    plot.SetPerSamplePlot(2, 3);
    for (int step = 0; step < 100; ++step) {
        for (int line : {1, 2}) plot.GetPlotEntry(line).CapturePoint({step, 0, 0});
        plot.EasyUpdate(0.125f, 0.5f, 2, false);
    }
    EXPECT_NEAR(double(plot.GetRecorder(1).Entries().size()), 4, 1);
    EXPECT_GT(plot.GetRecorder(1).Entries().front().point.x, 80);
    EXPECT_EQ(plot.GetRecorder(2).Entries().size(), 3u);
}

}   // namespace
}   // namespace game
