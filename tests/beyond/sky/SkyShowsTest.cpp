#include "beyond/sky/camera/SolarCameraUtil.h"
#include "beyond/sky/debug/DebugPlot.h"
#include "beyond/sky/debug/DebugPlotV1.h"
#include "beyond/sky/debug/DebugVis.h"
#include "beyond/sky/garden/Beyond_Cam_Layers.h"
#include "beyond/sky/hud/BeyondGardenHud.h"
#include "beyond/sky/labels/BeyondLabelOverride.h"
#include "beyond/sky/labels/Occlusion.h"
#include "beyond/sky/lines/SpaceLineArt.h"
#include "beyond/sky/lines/SpaceLineArtGroupController.h"
#include "beyond/sky/looks/Faders.h"
#include "beyond/sky/looks/LoadMilkyway.h"
#include "beyond/sky/looks/Sizers.h"
#include "beyond/sky/looks/SkyLooks.h"
#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/DebugLines.h"
#include "engine/render/Particles.h"
#include "gallery/sky/SpareFaders.h"
#include "gallery/sky/SpareSmallBehaviours.h"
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

// Without a garden the camera counts as 100 units away.
TEST_F(SkyShows, AFlatThingFadesWithTheAngleButOnlyFromAfar) {
    scene.Add("camera").Add<Camera>();
    SceneObject& disc = scene.Add("disc");
    auto& fader = disc.Add<DirectionalFader>();
    fader.useForward = disc;
    fader.SetExternalFade(0.8f);
    struct Case {
        const char* when;
        float turn;
        double near, far;
        bool eitherSide;
        float opacity;
    };
    for (Case one : {Case{"it faces the camera", 180, 0, 0, false, 0.8f},
                     {"it is seen at a slant", 120, 0, 0, false, 0.4f},
                     {"it is seen from behind", 0, 0, 0, false, 0},
                     {"both sides count", 0, 0, 0, true, 0.8f},
                     {"the camera is near", 0, 200, 300, false, 0.8f},
                     {"the camera is half way out", 0, 50, 150, false, 0.4f}}) {
        disc.SetRotation(Euler({0, one.turn, 0}));
        fader.disableDirectionalFadeBelowDistanceNear = one.near;
        fader.disableDirectionalFadeBelowDistanceFar = one.far;
        fader.absoluteDot = one.eitherSide;
        Frame();
        EXPECT_NEAR(fader.ShownOpacity(), one.opacity, 1e-5) << one.when;
    }
}

TEST_F(SkyShows, BodiesShrinkToTheirTrueSizeBeforeAnybodyIsTold) {
    auto& manager = scene.Add("garden").Add<SolarGardenCelestialBodyResizeManager>();
    SceneObject& planet = scene.Add("planet");
    planet.Add<CelestialBodySizer>([&](CelestialBodySizer& sizer) {
        sizer.modify = planet;
        sizer.realDiameter = 2;
        sizer.diameterUnits = "";
    });
    std::vector<float> told;
    ScopedConnection listening = manager.OnResize().Connect([&] { told.push_back(planet.Scale().x); });
    EXPECT_EQ(planet.Scale().x, 50);
    for (float part : {0.5f, 0.5f, 1.f}) {
        manager.globalSizeU = part;
        Pass(0.2);
    }
    EXPECT_EQ(told, std::vector({26.f, 2.f}));

    Destroy(manager);
    Pass(0.2);
    EXPECT_EQ(planet.Scale().x, 50);
}

TEST_F(SkyShows, ABeltThatIsShownAgainHasTheSameRocks) {
    UnitsManager::RegisterConversionRule(BaseUnit::Meters, "Gm", 2);
    SceneObject& belt = scene.Add("belt");
    auto& rocks = belt.Add<ParticleSystem>([](ParticleSystem& made) {
        made.source = ParticleStyle::Source::Ring;
        made.playsAtOnce = false;
        made.most = 20;
        made.speed = 0;
        made.lifetime = 1000;
    });
    scene.Add("field").Add<ResizeAsteroidField>([&](ResizeAsteroidField& field) { field.asteroidFields = {{rocks}}; });
    Pass(0.1);
    ASSERT_EQ(rocks.Particles().size(), 20u);
    EXPECT_EQ(rocks.extent.x, 2 * 389);
    Vector3 first = rocks.Particles().front().position;

    belt.SetActive(false);
    rocks.Stop(true);
    belt.SetActive(true);
    Pass(0.1);
    ASSERT_EQ(rocks.Particles().size(), 20u);
    EXPECT_EQ(rocks.Particles().front().position, first);
}

TEST_F(SkyShows, RulesForOneObjectAreMergedAndAskedForByTheirFlags) {
    using enum DebugVisConstants;
    constexpr Color RED{1, 0, 0, 1}, BLUE{0, 0, 1, 1};
    SceneObject &planet = scene.Add("planet"), &other = scene.Add("other");
    scene.Add("rules").Add<DebugVisManager>().debugList = {
        {true, ReferencePlane, {.visColorA = RED, .debugLength = 2, .genericDebugFlagA = true}, {planet}},
        {true, ReferencePlane, {.visColorA = BLUE, .debugLength = 3}, {planet}},
        {false, ReferencePlane, {.debugLength = 100}, {planet}},
        {true, ReferencePlane, {.debugLength = 7}, {}}};
    auto merged = DebugVisUtil::TryDebugVis(&planet, ReferencePlane, DebugVisUtil::FlagA);
    ASSERT_TRUE(merged);
    EXPECT_EQ(merged->visColorA, RED);
    EXPECT_EQ(merged->debugLength, 6);
    EXPECT_FALSE(DebugVisUtil::TryDebugVis(&planet, ReferencePlane, DebugVisUtil::FlagB));
    EXPECT_FALSE(DebugVisManager::TrySelect(&planet, OrbitalElements));
    EXPECT_FALSE(DebugVisManager::TrySelect(&other, ReferencePlane));
    EXPECT_EQ(DebugVisManager::TrySelect(nullptr, ReferencePlane).value().debugLength, 7);
    DebugVisManager::Instance->globalDebug.debugLength = 10;
    EXPECT_EQ(DebugVisManager::GetDebugInfoNonAlloc(planet).debugLength, 60);
    EXPECT_EQ(DebugVisManager::GetDebugInfoNonAlloc(other).debugLength, 10);
}

TEST_F(SkyShows, LineArtTakesFrameAndFadeFromTheGroupsAboveIt) {
    auto& outer = scene.Add("outer").Add<SpaceLineArtGroupController>([](SpaceLineArtGroupController& group) {
        group.localScaleModifier = 2;
        group.displacement = {0, 0, 50};
        group.fade = {.innerFadeBeginFade = 100, .scaleFadeByScale = true};
    });
    auto& inner = scene.Add("inner").Add<SpaceLineArtGroupController>([&](SpaceLineArtGroupController& group) {
        group.parentGroup = outer;
        group.enableFade = true;
    });
    auto& spokes = scene.Add("spokes").Add<SpaceLineArt>([&](SpaceLineArt& art) {
        art.tran = outer.object();
        art.lineGroup = inner;
        art.drawWhat = SpaceLineArt::LineArtType::DrawLines;
        art.ringRadii = {5, 10};
        art.numLines = 4;
    });
    Frame();
    spokes.RunUpdate();
    EXPECT_EQ(inner.CalcFadeFraction(100), 0.5f);
    EXPECT_EQ(inner.CalcAlphaAndVisibility(100), 0.5f);
    EXPECT_FALSE(inner.CalcAlphaAndVisibility(3e7));
    std::vector<LineDebugInfo> ends = spokes.DebugCubes();
    ASSERT_EQ(ends.size(), 8u);
    EXPECT_EQ(ends.front().truePosition, Vector3(0, 0, 100));
    EXPECT_NEAR(glm::distance(ends.back().truePosition, ends.front().truePosition), 20, 1e-4);
}

TEST(SpaceLineArtGroupController, MeasuresInSpaceOrInAPlane) {
    using Group = SpaceLineArtGroupController;
    EXPECT_EQ(Group::DistanceFunction({1, 1, 1}, {3, 4, 7}), 7);
    EXPECT_EQ(Group::DistanceSquaredFunction({1, 1, 1}, {4, 9, 5}, Group::Plane{{1, 0, 0}, {0, 0, 1}}), 25);
}

TEST_F(SkyShows, ASpriteAndASphereFollowDistanceAndFader) {
    scene.Add("camera").Add<Camera>();
    SceneObject& mark = scene.Add("mark");
    mark.SetPosition({0, 0, 505});
    auto& sprite = mark.Add<SpriteRenderer>();
    mark.Add<SpriteColorChangerByDistance>([&](auto& changer) { changer.fadeBasedOnTarget = mark; });

    auto& fader = scene.Add("fader").Add<BaseFader>();
    fader.SetExternalFade(0.25f);
    auto& sphere = scene.Add("sphere").Add<MeshRenderer>();
    sphere.object().Add<VibeSphereController>([&](VibeSphereController& vibe) {
        vibe.fader = fader;
        vibe.minAlpha = 0.2f;
        vibe.maxAlpha = 0.6f;
    });
    Frame();
    EXPECT_NEAR(sprite.GetColor().a, 0.5, 1e-5);
    EXPECT_NEAR(sphere.overrides.GetColor("_Color").a, 0.5, 1e-5);
}

TEST_F(SkyShows, ALabelDependsOnTheDistance) {
    auto& sun = scene.Add("sun").Add<BeyondLabelOverride>();
    sun.customLabel = "Sun";
    sun.extraCases = {{"Solar System", 10}, {"A star", 100}};
    for (auto [distance, label] :
         {std::pair{5.0, "Sun"}, {10.0, "Solar System"}, {50.0, "Solar System"}, {100.0, "A star"}, {1e9, "A star"}})
        EXPECT_EQ(sun.ResolveLabel(distance * distance), label) << distance;
}

TEST_F(SkyShows, AShellOfStarsCanBeKeptFromBeingCulled) {
    SceneObject& shell = scene.Add("shell");
    shell.Add<BeyondCreateStars>([](BeyondCreateStars& stars) { stars.numberOfStars = 50; });
    const Renderer& stars = *shell.GetInChildren<Renderer>();
    EXPECT_NEAR(stars.Extent().w, 700, 300);
    shell.Add<BoundsHack>();
    Frame();
    EXPECT_GT(stars.Extent().w, 1e17);
}

TEST_F(SkyShows, PlacesWithAnOriginOfTheirOwnMoveWhenThatDoes) {
    auto &home = scene.Add("home").Add<SolarOrigin>(), &neighbour = scene.Add("neighbour").Add<SolarOrigin>();
    home.solarOrigin = {1e12, 0, 0};
    neighbour.solarOrigin = {1e12 + 3, 0, 0};
    home.ApplyAsOrigin();
    Frame();
    EXPECT_EQ(neighbour.object().Position(), Vector3(3, 0, 0));
    LastingBase::ResetAll();
}

TEST_F(SkyShows, AToolWrapsAnObjectAndDrawsItsAxesWhereTheyWere) {
    SceneObject &parent = scene.Add("parent"), &child = parent.AddChild("child");
    parent.SetPosition({5, 0, 0});
    child.SetRotation(Euler({0, 90, 0}));
    child.Add<AxesVisualizer>();
    SceneObject& wrapper = SolarCameraUtil::CreateWrapperParent(child);
    EXPECT_EQ(child.Parent(), &wrapper);
    Frame();
    ASSERT_EQ(DebugLines::OfThisFrame().size(), 3u);
    EXPECT_LT(glm::distance(DebugLines::OfThisFrame().back().to, Vector3(25, 0, 0)), 1e-4);

    SolarCameraUtil::ReparentToGrandparent(child, wrapper);
    EXPECT_EQ(child.Parent(), &parent);

    Quaternion half = SolarCameraUtil::GenerateAxisQuaternion({0, 90, 0}, 0.5f, glm::mat3(1));
    EXPECT_LT(glm::distance(half * X_AXIS, AboutAxis(Y_AXIS, 45) * X_AXIS), 1e-5);
}

TEST(SkyFaders, DistanceBandsMeetAtTheirEdges) {
    FadeParticlesByDistance fade;
    fade.nearAlpha = 0.4f;
    fade.farAlpha = 0.8f;
    fade.enableVF = true;
    fade.vfFar = 2e6;
    for (auto [distance, alpha] :
         {std::pair{0.0, 0.0}, {950, 0.2}, {1250, 0.6}, {1750, 0.9}, {5000, 1}, {1.5e6, 0.5}, {3e6, 0}})
        EXPECT_NEAR(fade.BandAt(distance).Alpha(), alpha, 1e-6) << distance;
}

TEST_F(SkyShows, DustFadesInAsTheCameraLeavesIt) {
    scene.Add("camera").Add<Camera>();
    SceneObject& dust = scene.Add("dust");
    dust.SetPosition({0, 0, 1750});
    auto& specks = dust.Add<ParticleSystem>();
    dust.Add<FadeParticlesByDistance>().targetTransform = dust;
    Frame();
    EXPECT_NEAR(specks.tint.a, 0.5, 1e-5);
}

TEST_F(SkyShows, ANamedPlotKeepsItsLastPointsAndIsDrawnUnlessHidden) {
    scene.Add("plots").Add<DebugPlotV1>();
    DebugPlotV1::GetPlot("way", true)->maxCount = 3;
    DebugPlotV1::SetPlotRejectsRepeats("way", true);
    for (float x : {1, 2, 3, 4, 4}) DebugPlotV1::Plot("way", {x, 0, 0}, WHITE);
    DebugPlotV1::Plot("way", {4, 0, 0}, {1, 1, 0.999999f, 1});   // the same colour, computed anew
    const auto& points = DebugPlotV1::GetPlot("way", false)->data;
    ASSERT_EQ(points.size(), 3u);
    EXPECT_EQ(points.front().position.x, 2);
    Frame();
    EXPECT_FALSE(DebugLines::OfThisFrame().empty());
    DebugPlotV1::Editor_ToggleAllFreezes();
    DebugPlotV1::Plot("way", {5, 0, 0}, WHITE);
    EXPECT_EQ(points.back().position.x, 4);
    DebugPlotV1::SetPlotVisible("way", false);
    Frame();
    EXPECT_TRUE(DebugLines::OfThisFrame().empty());
    DebugPlotV1::Editor_ClearPlots();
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
    plot.ClearAllPlots();
    EXPECT_TRUE(plot.GetRecorder(1).Entries().empty());
}

TEST(SkyPlot, KeepsAndMarksTheSampleOfAnEvent) {
    DebugPlot plot;
    for (int step = 0; step < 4; ++step) {
        plot.GetPlotEntry(1).CapturePoint({step, 0, 0});
        plot.EasyUpdate(0.1f, 10, 10, step == 2);
    }
    const auto& kept = plot.GetRecorder(1).Entries();
    ASSERT_EQ(kept.size(), 2u);
    EXPECT_EQ(std::tuple(kept[0].flagEvent, kept[1].flagEvent, kept[1].point.x), std::tuple(false, true, 2));
}

TEST_F(SkyShows, APlotMarksWhereAnObjectIsAndAGapWhereThereIsNone) {
    SceneObject& planet = scene.Add("planet");
    planet.SetPosition({3, 0, 0});
    DebugEntry there, gap;
    EXPECT_EQ(there.CaptureTransform(&planet).point, Vector3(3, 0, 0));
    EXPECT_TRUE(there.axes && there.bConnected);
    EXPECT_FALSE(gap.CaptureTransform(nullptr).bConnected);
}

}   // namespace
}   // namespace game
