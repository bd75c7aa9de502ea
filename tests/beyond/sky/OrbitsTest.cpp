#include "beyond/sky/camera/SolarCameraRig.h"
#include "beyond/sky/camera/SolarRotator.h"
#include "beyond/sky/orbits/ApplyFloatingOrigin.h"
#include "beyond/sky/orbits/LagrangePointOverride.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/orbits/OrbitMotion.h"
#include "beyond/sky/orbits/OrbitalConfig.h"
#include "beyond/sky/orbits/OrbitalPaths.h"
#include "beyond/sky/orbits/RotationMotionAboutAxis.h"
#include "beyond/sky/orbits/SolarRegistry.h"
#include "beyond/sky/rules/SpaceTime.h"
#include "engine/base/Lasting.h"
#include "engine/motion/Turns.h"
#include "gallery/sky/Ellipse.h"
#include "gallery/sky/SolarChordPath.h"
#include "support/Stage.h"
#include "tree/camera/CameraHandlerTarget.h"

using namespace engine;

namespace game {
namespace {

struct Sky final : Component, SolarRegistry {
    DVector3 origin;
    void OnAfterFrame() override {
        SolveTruePositions();
        SolveEnginePositions(origin);
    }
};

// A sun in a sky in which a "Gm" and a "d" are one unit each, and a day takes a second.
class Orbits : public Stage {
protected:
    Orbits() {
        world().SetActive(scene);
        garden.Add<UnitConversionRule>([](UnitConversionRule& rule) {
            rule.rules = {{"Gm"}, {"outer_moon_km"}, {"d", BaseUnit::Seconds}, {"h", BaseUnit::Seconds, 1.0 / 24}};
        });
        garden.Add<UnitsManager>([](UnitsManager& units) { units.isGlobal = true; });
        SpaceTime::SetRawSpeed(1);
        sun = &AddBody("s_sol", nullptr, {});
    }
    ~Orbits() override { LastingBase::ResetAll(); }

    SceneObject& AddBody(
        const char* name, SceneObject* parent, OrbitalElements elements,
        const std::function<void(SceneObject&)>& addMore = [](SceneObject&) {}) {
        BuildScope building;
        SceneObject &body = garden.AddChild(name), &plane = body.AddChild("plane");
        OrbitBindings& bindings = body.Add<OrbitBindings>();
        bindings.referencePlane = plane;
        bindings.rotationTarget = plane.AddChild("spin");
        bindings.isSun = !parent;
        bindings.whichParentReferencePlane = parent ? OrbitBindings::OrbitalReferencePlane::MeanOrbitalElements
                                                    : OrbitBindings::OrbitalReferencePlane::SystemEcliptic;
        if (parent) {
            bindings.parentBindings = parent->Get<OrbitBindings>();
            OrbitalConfig& config = body.Add<OrbitalConfig>();
            static_cast<OrbitalElements&>(config) = elements;
            config.rotationalPeriod = 24;
            body.Add<OrbitMotion>();
            body.Add<KeplerOrbit>();
        }
        addMore(body);
        return body;
    }
    SceneObject& AddStar(const DVector3& place) {
        SceneObject& star = garden.AddChild("star");
        star.Add<ApplyFloatingOrigin>([&](ApplyFloatingOrigin& placed) { placed.truePosition = place; });
        star.Add<CameraHandlerTarget>();
        return star;
    }
    static DVector3 PlaceOf(const SceneObject& body) { return body.Get<OrbitBindings>()->realSolution; }

    SceneObject& garden = scene.Add("garden");
    Sky& sky = garden.Add<Sky>();
    SceneObject* sun = nullptr;
};

TEST_F(Orbits, ThePhaseRunsByThePeriodAndItsSign) {
    SceneObject &forwards = AddBody("forwards", sun, {10, 0.6, 40}),
                &backwards = AddBody("backwards", sun, {10, 0, -40});
    EXPECT_DOUBLE_EQ(forwards.Get<OrbitalConfig>()->SemiMinorAxisRadius(), 8);
    EXPECT_NEAR(forwards.Get<KeplerOrbit>()->SolveUAtTime(0, 10, 0.2), 0.45, 1e-12);
    EXPECT_NEAR(backwards.Get<KeplerOrbit>()->SolveUAtTime(0, 10, 0.2), -0.05, 1e-12);
}

TEST_F(Orbits, AMoonFollowsItsPlanetInTheSameFrame) {
    SceneObject &planet = AddBody("planet", sun, {100, 0, 8, 30, 40}), &moon = AddBody("moon", &planet, {3, 0, 1});
    for (int frame = 0; frame < 20; ++frame) {
        Pass(0.05);
        EXPECT_NEAR(PlaceOf(planet).Magnitude(), 100, 1e-3);
        EXPECT_NEAR((PlaceOf(moon) - PlaceOf(planet)).Magnitude(), 3, 1e-4);
    }
    EXPECT_GT(std::abs(PlaceOf(planet).y), 1);
}

TEST_F(Orbits, AMoonFindsItsPlanetWheneverThatJoins) {
    SpaceTime::SetRawSpeed(0);
    SceneObject &planet = AddBody("planet", sun, {100, 0, 8}), &moon = AddBody("moon", &planet, {3, 0, 1});
    sky.UnregisterSGOForGO(planet);
    LogWatch log;
    for (int twice = 0; twice < 2; ++twice) Frame();
    EXPECT_EQ(log.Count("Failed to find SGO for: plane"), 1);
    sky.RegisterForSGO(planet);
    for (int twice = 0; twice < 2; ++twice) Frame();
    EXPECT_NEAR((PlaceOf(moon) - PlaceOf(planet)).Magnitude(), 3, 1e-3);
}

TEST_F(Orbits, ATelescopeStandsBehindItsPlanet) {
    SpaceTime::SetRawSpeed(0);
    SceneObject& planet = AddBody("planet", sun, {100, 0, 40});
    SceneObject& telescope = AddBody("telescope", &planet, {1, 0, 40}, [&](SceneObject& body) {
        auto& point = body.Add<LagrangePointOverride>();
        point.whichPoint = LagrangePointOverride::LagrangePoint::L2;
        point.l2Dist = 5;
        point.l2ReferencePlanet = planet;
        point.l2ReferenceOther = sun;
    });
    Frame();
    EXPECT_NEAR((PlaceOf(planet) - DVector3(100, 0, 0)).Magnitude(), 0, 1e-4);
    EXPECT_NEAR((PlaceOf(telescope) - DVector3(105, 0, 0)).Magnitude(), 0, 1e-4);
}

TEST_F(Orbits, WhatIsFarAwayIsExactFromNearby) {
    SceneObject& star = AddStar({1e12, 0, 0});
    sky.origin = {1e12 - 1, 0, 0};
    Frame();
    EXPECT_EQ(star.WorldPosition(), Vector3(1, 0, 0));
}

TEST_F(Orbits, ABodyKnowsWhatItCirclesAndASunCanGoOut) {
    SceneObject& planet = AddBody("planet", sun, {100, 0, 40});
    sun->FindChild("plane")->SetWorldPosition({5, 0, 0});
    EXPECT_EQ(planet.Get<OrbitMotion>()->OrbitParentIgnoreReferenceSystem(), sun->FindChild("plane"));
    EXPECT_EQ(planet.Get<OrbitBindings>()->GetParentPosition(), Vector3(5, 0, 0));
    EXPECT_EQ(sun->Get<OrbitBindings>()->GetParentPosition(), Vector3(0));
    EXPECT_EQ(OrbitMotionManager::GetSunBase(), sun);

    EXPECT_EQ(SunManager::FindClosestSun(), sun->Get<OrbitBindings>());
    SunManager::UnregisterSun(*sun->Get<OrbitBindings>());
    LogWatch log;
    EXPECT_EQ(SunManager::FindClosestSun(), nullptr);
}

TEST_F(Orbits, ADestroyedBodyLeavesTheRegistry) {
    SceneObject& planet = AddBody("planet", sun, {100, 0, 40});
    EXPECT_EQ(sky.DebugGetSGOPath(*sky.ResolveSGO(planet.FindChild("plane/spin"), false)), "s_sol > planet");
    planet.Destroy();
    Pass(0.1);
    EXPECT_EQ(sky.GardenObjects().size(), 1u);
    sky.UnregisterSGOForGO(*sun);
    EXPECT_TRUE(sky.GardenObjects().empty());
}

TEST_F(Orbits, AFrameCountsAsMuchAfterAMillionDays) {
    SceneObject& earth =
        AddBody("earth", sun, {300, 0, 365}, [](SceneObject& body) { body.Add<RotationMotionAboutAxis>(); });
    auto turnsInAFrame = [&, &spin = *earth.FindChild("plane/spin")] {
        SpaceTime::SetRawSpeed(SpaceTime::DefaultSpeed);
        Frame();
        Vector3 side = spin.Rotation() * X_AXIS;
        double phase = earth.Get<OrbitMotion>()->orbitProgress;
        Frame();
        return std::pair{glm::distance(side, spin.Rotation() * X_AXIS),
                         earth.Get<OrbitMotion>()->orbitProgress - phase};
    };
    auto [firstSpin, firstWay] = turnsInAFrame();
    SpaceTime::SetRawSpeed(1.01e6);
    Pass(1);
    auto [spin, way] = turnsInAFrame();
    EXPECT_GT(firstSpin, 0);
    EXPECT_NEAR(spin, firstSpin, firstSpin * 0.01);
    EXPECT_NEAR(way, firstWay, firstWay * 1e-6);
}

TEST_F(Orbits, ABodyTurnsByAPeriodThatIsSetAfterItWasBuilt) {
    SceneObject& star = AddBody("star", nullptr, {}, [](SceneObject& body) { body.Add<RotationMotionAboutAxis>(); });
    star.Get<RotationMotionAboutAxis>()->siderealRotationPeriod = 24;
    Pass(0.5);
    EXPECT_LT((star.FindChild("plane/spin")->Rotation() * X_AXIS).x, -0.9f);
}

TEST_F(Orbits, ALockedMoonShowsItsPlanetOneFace) {
    SceneObject& planet = AddBody("planet", sun, {100, 0, 400});
    SceneObject& moon = AddBody("moon", &planet, {3, 0.1, 2}, [](SceneObject& body) {
        body.Get<OrbitalConfig>()->isTidallyLocked = true;
        body.Add<RotationMotionAboutAxis>().tidalLockFix = true;
    });
    auto face = [&] {
        Pass(0.45);
        return glm::inverse(moon.FindChild("plane/spin")->WorldRotation()) *
               (PlaceOf(planet) - PlaceOf(moon)).Normalized().ToVec3();
    };
    Vector3 first = face();
    for (int i = 0; i < 3; ++i) EXPECT_NEAR(glm::distance(face(), first), 0, 1e-3);
}

TEST_F(Orbits, AVisitorCrossesTheRingOnceAndIsGone) {
    Ref visitor = AddBody("visitor", nullptr, {}, [](SceneObject& body) {
        body.Get<OrbitBindings>()->isSun = false;
        body.Add<OrbitMotion>();
        body.Add<SolarChordPath>().minSpeed = 200;
        body.Get<SolarChordPath>()->maxSpeed = 201;
    });
    Frame();
    DVector3 start = PlaceOf(*visitor);
    EXPECT_NEAR(start.Magnitude(), 525, 30);
    Pass(1);
    EXPECT_NEAR((PlaceOf(*visitor) - start).Magnitude(), 200, 2);
    Pass(5);
    EXPECT_FALSE(visitor);
}

TEST(Ellipse, BeginsAtItsHighestPoint) {
    Ellipse loop{.xAxis = 5, .yAxis = 2, .offset = {1, 1, 1}};
    EXPECT_EQ(loop.Evaluate(0), Vector3(1, 4, 3));
    EXPECT_LT(glm::distance(loop.Evaluate(0.25f), Vector3(6, 1, 1)), 1e-5);
}

// -- The camera's rig

TEST(SolarCameraRig, AnglesTurnTheShortWay) {
    for (auto [angle, fixed] : {std::pair{190, -170}, {180, 180}, {-180, 180}, {-190, 170}, {20, 20}})
        EXPECT_EQ(SolarCameraRig::FixEulerAxis(float(angle)), float(fixed)) << angle;
    EXPECT_NEAR(SolarCameraRig::Angle2DUnscaledDeg(-3, 3), 135, 1e-4);
    EXPECT_EQ(SolarCameraRig::Angle2DUnscaledDeg(0, 0), 0);
}

TEST(SolarRotator, TurnsAboutItsOwnAxesOrThoseOfItsParent) {
    SolarRotator own(Vector3(0, -270, 0)), parents = own;
    EXPECT_EQ(own.GetEuler().y, -270);
    own.ApplyRotation(AboutAxis(X_AXIS, 30), false);
    parents.ApplyRotation(AboutAxis(X_AXIS, 30), true);
    EXPECT_LT(glm::distance(own.GetEuler(), Vector3(30, 90, 0)), 0.01);
    EXPECT_LT(glm::distance(parents.GetQuaternion() * Z_AXIS, X_AXIS), 1e-5);
}

class SolarRig : public Orbits {
protected:
    SolarRig() {
        rig.tOuter_orbitDistanceLerpRate = 10;
        rig.orbitRadiusTarget = 20;
    }
    void Run(double seconds) {
        for (long left = std::lround(seconds * 60); left > 0; --left) rig.Update(1.f / 60);
    }

    SolarCameraStrategy strategy;
    SceneObject &outer = scene.Add("outer"), &inner = outer.AddChild("inner");
    SolarCameraRig rig{outer, inner, strategy, {}, 1000};
};

TEST_F(SolarRig, FliesOnlyWhileItLooksAtItsTarget) {
    inner.SetRotation(Euler({0, 90, 0}));
    EXPECT_EQ(SolarCameraRig::TransformToString(inner, true),
              "LPos: (0.000, 0.000, 0.000)\nLRot: (0.000, 90.000, 0.000)\nLUSc: 1.000\n");
    rig.Update(0.02f);
    EXPECT_DOUBLE_EQ(rig.orbitRadius, 1000);
    inner.SetRotation(Euler({0, 0, 0}));
    rig.Update(0.02f);
    EXPECT_NEAR(rig.orbitRadius, 804, 1e-3);
}

TEST_F(SolarRig, ANewTargetNeverMakesThePictureJump) {
    rig.SetRotationEuler({30, 50, 0});
    DVector3 before = rig.GetFloatingOrigin(), star(4e12, -1e12, 2e12);
    Vector3 look = inner.WorldRotation() * Z_AXIS;
    rig.SetNewTarget(SolarTransform(AddStar(star)), 50, false);
    rig.Update(1e-4f);
    EXPECT_LT((rig.GetFloatingOrigin() - before).Magnitude(), 0.1);
    EXPECT_LT(glm::distance(inner.WorldRotation() * Z_AXIS, look), 1e-3);

    Run(8);
    EXPECT_NEAR((rig.GetFloatingOrigin() - star).Magnitude(), 50, 0.1);
}

TEST_F(SolarRig, ACameraTurnedOverThePoleStaysUpsideDownForTheNextBody) {
    sun->Add<CameraHandlerTarget>();
    for (int drag = 0; drag < 2; ++drag) rig.ApplyCameraSpin({0, 60}, true);
    rig.SetNewTarget(SolarTransform(*sun), 50, true);
    EXPECT_LT((outer.Rotation() * Y_AXIS).y, -0.1);
}

TEST_F(SolarRig, ATimedMoveEndsByItselfOrWhenItsOwnHandleSaysSo) {
    CancelQueuedTerm older = rig.QueueZoomTo(5000, 1, false);
    rig.QueueEulerLerp({20, 80, 0}, {1, 1, 0}, 0.5f, false);
    rig.QueueZoomTo(1020, 1, false);
    LogWatch log;
    older.Cancel();
    EXPECT_EQ(log.Count("STALE CANCEL"), 1);
    Run(2);
    EXPECT_NEAR(rig.orbitRadiusTarget, 1020, 20);
    EXPECT_NEAR(EulerAngles(outer.Rotation()).y, 80, 0.01);

    CancelQueuedTerm circling = rig.QueueRotation2(AboutAxis(Y_AXIS, 10), 1, true);
    Run(3);
    circling.Cancel();
    Run(1);
    EXPECT_NEAR(EulerAngles(outer.Rotation()).y, 110, 0.5);
}

}   // namespace
}   // namespace game
