#include "InGardens.h"
#include "engine/animation/Animator.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "gallery/effects/DrawingFixes.h"
#include "gallery/effects/ReflectSelf.h"
#include "gallery/garden/SteeredShark.h"
#include "items/Achievement.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/motion/Movers.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/SpawnOnPlanet.h"
#include "tree/gardens/pieces/AnalogClock.h"
#include "tree/gardens/pieces/ArtScreens.h"
#include "tree/gardens/pieces/BodyScan.h"
#include "tree/gardens/pieces/DanceParty.h"
#include "tree/gardens/pieces/DiseaseEradication.h"
#include "tree/gardens/pieces/SharkAttack.h"
#include "tree/gardens/pieces/TapGags.h"
#include "tree/gardens/space/MassDriver.h"
#include "tree/gardens/space/OrbitalLaunches.h"
#include "tree/gardens/space/OrbitalProtection.h"
#include "tree/gardens/space/Skyhook.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {
namespace {

using enum GameViewID;

class SetPieces : public InGardens {
protected:
    SetPieces() {
        Open();
        OpenTree();
    }
    static void Click(PointerClickHandler& target) {
        PointerEvent click;
        target.OnPointerClick(click);
    }
    static void Restart(Component& piece) {
        piece.SetEnabled(false);
        piece.SetEnabled(true);
    }
};

// -- In space

TEST(FlightProfile, LeavesTheBarrelOnTimeWhateverTheCurve) {
    FlightProfile even({}, 828, 3, 1200);
    EXPECT_NEAR(even.DistanceAt(1.5f), 207, 0.01);
    EXPECT_NEAR(even.DistanceAt(3), 828, 0.01);
    EXPECT_LT(even.DistanceAt(5.16f), 2028);
    EXPECT_EQ(even.DistanceAt(5.18f), 2028);
    for (const Curve& curve : {Curve{{0, 0}, {1, 5}}, Curve{{0, 0}, {1, 0}}})
        EXPECT_NEAR(FlightProfile(curve, 828, 3, 1200).DistanceAt(2.9999f), 828, 0.5);
}

TEST_F(SetPieces, TheMassDriverFiresAVolleyAndOnceForEachSelection) {
    auto& launcher = See<MassDriverController>(GARDEN_MOON, "k_lunar_mass_driver");
    SceneObject& mass = *launcher.object().FindDescendant("mass");
    Restart(launcher);
    launcher.gardenObject->Select();
    launcher.gardenObject->Select();
    EXPECT_EQ(launcher.ShotsFired(), 2) << "the first of the volley, and one for two quick selections";
    launcher.Advance(3);
    EXPECT_EQ(launcher.ActiveProjectileCount(), 4) << "one more than it has masses";
    EXPECT_NEAR(mass.Position().z, 828, 0.01);
    launcher.Advance(20);
    EXPECT_FALSE(launcher.IsFiring() || mass.IsActive()) << "nothing by itself while it is selected";
    GardenObject::Deselect();
    Pass(5.1);
    EXPECT_GT(launcher.ShotsFired(), 4);
    launcher.SetEnabled(false);
    Frame();
    EXPECT_EQ(mass.Position(), Vector3(0));
    EXPECT_EQ(launcher.object().FindDescendant("mass (pooled)"), nullptr);

    launcher.SetEnabled(true);
    launcher.gardenObject->Select();
    launcher.Advance(30);
    ASSERT_FALSE(launcher.IsFiring());
    launcher.PlayVolley();
    EXPECT_EQ(launcher.ShotsFired(), 1);
}

TEST_F(SetPieces, TheTetherCatchesTheShipAndThrowsItBehindMars) {
    auto& story = See<SkyhookAnimation>(EARTH, "k_skyhook");
    Pass(3);
    Restart(story);
    Pass(1.99, 0.01);
    EXPECT_LT(glm::distance(story.ship->WorldPosition(), story.tetherTip->WorldPosition()), 0.1);
    Pass(5.5, 0.01);
    Vector3 eye = Camera::Main()->object().WorldPosition(), mars(story.mars->Extent());
    Vector3 behind = mars + DirectionOf(mars - eye) * 1.3f * story.mars->Extent().w;
    EXPECT_LT(glm::distance(story.ship->WorldPosition(), behind), 0.3);
    Pass(0.1);
    EXPECT_FALSE(story.ship->IsActive());
    EXPECT_TRUE(story.shipTrail->IsActive()) << "the trail fades";
    Pass(10);
    EXPECT_TRUE(story.ship->IsActive());
}

TEST_F(SetPieces, TheSatelliteBurnsOnlyDebrisThatThePlayerSees) {
    auto& swarm = See<OrbitalProtectionAnimation>(EARTH, "k_orbital_protection");
    swarm.particleCount = 1000;
    Restart(swarm);
    EXPECT_EQ(swarm.debris->Particles().size(), 297u);
    int framesOfFire = 0;
    for (int frame = 0; frame < 400; ++frame) {
        Frame(0.05);
        std::optional<Vector3> dot = swarm.Burning();
        EXPECT_EQ(swarm.laser->IsEnabled(), dot.has_value());
        EXPECT_TRUE(!dot || swarm.VisibleFromCamera(*dot));
        framesOfFire += dot.has_value();
    }
    EXPECT_GT(framesOfFire, 10);
    EXPECT_FALSE(swarm.VisibleFromCamera(glm::inverse(swarm.object().WorldRotation()) * Vector3(0, 0, 12)));
}

TEST_F(SetPieces, RocketsLiftOffInTurnAndWaitWhileThePlayerLooks) {
    auto& port = See<OrbitalCivGardenController>(EARTH, "k_daily_launch");
    auto flying = [&] {
        return std::ranges::count_if(port.rockets, [&](auto& rocket) { return port.IsRocketInFlight(rocket.Get()); });
    };
    port.LaunchForUnlock();
    EXPECT_EQ(flying(), 1);
    port.Advance(5);
    EXPECT_EQ(flying(), 3);
    port.orbitalCivGardenObject->Select();
    Pass(8);
    port.Advance(100);
    EXPECT_EQ(flying(), 0);
    port.LaunchAllRockets();
    EXPECT_EQ(flying(), 3);
    Pass(8);
    EXPECT_EQ(flying(), 0);
    GardenObject::Deselect();
    port.Advance(100);
    EXPECT_EQ(flying(), 3);
    EXPECT_TRUE(port.rockets[0]->IsIn("automatic launch"));
}

// -- In the cities

TEST_F(SetPieces, TheClockStrikesTwelveAtMidnightUnlessThePlayerLeaves) {
    auto& clock = See<AnalogClock>(GARDEN_ATOMIC, "tech_big_ben");
    auto strokesWithin = [&](double seconds) {
        std::vector<int> strokes;
        for (double passed = 0; passed < seconds; passed += 0.1) {
            clock.burstWaves->Clear();
            Frame(0.1);
            if (!clock.burstWaves->Particles().empty()) strokes.push_back(int(std::lround(passed)));
        }
        return strokes;
    };
    clock.useSystemTime = false;
    clock.testHour = 23, clock.testMinute = 45;
    Restart(clock);
    Pass(0.1);
    EXPECT_NEAR(EulerAngles(clock.minuteHand->Rotation()).z, 90, 0.01);
    clock.testHour = clock.testMinute = 0;
    EXPECT_EQ(strokesWithin(55), (std::vector{17, 20, 23, 26, 29, 32, 35, 38, 41, 44, 47, 50}));
    EXPECT_TRUE(Achievement::IsMarked("achievement_big_ben"));

    clock.SetTime(0, 1);
    clock.ForceChime();
    Visit(EARTH);
    Visit(GARDEN_ATOMIC);
    EXPECT_TRUE(strokesWithin(20).empty());
}

TEST_F(SetPieces, TheWallCoversItsScreensInTurnAndItsReflectionFollows) {
    auto& wall = See<ArtScreenController>(GARDEN_ATOMIC, "tech_mass_media");
    SceneObject& reflection = wall.object().Add<ReflectSelf>().Reflect();
    wall.autoShuffle = false;
    wall.transition = ArtScreenController::Transition::BlackFade;
    wall.outSequence = wall.inSequence = ArtScreenController::TransitionSequence::Simultaneous;
    Click(wall);
    Pass(2);
    wall.outSequence = ArtScreenController::TransitionSequence::WaveUp;
    std::vector<ArtScreen*> screens = wall.OrderScreens(wall.outSequence);
    Click(wall);
    Pass(1);
    EXPECT_EQ(screens.front()->transSR->GetColor(), BLACK);
    EXPECT_EQ(screens.back()->transSR->GetColor().a, 0);
    EXPECT_EQ(reflection.GetInChildren<ArtScreenMirror>()->transSR->GetColor(), BLACK);
    Pass(2.5);
    EXPECT_EQ(screens.front()->transSR->GetColor().a, 0);
}

TEST(ArtScreenContentCatalog, PicksItsCollectionsSevenTimesInThirty) {
    ArtScreenContentCatalog catalog;
    catalog.curatedCollections = {{"one", {}}};
    EXPECT_EQ(catalog.PickContentID(), 0) << "there is no broad pool";
    catalog.broadContentGroups = {"PrimarySimulation"};
    int curated = 0;
    for (int pick = 0; pick < 3000; ++pick) curated += catalog.PickContentID() == 0;
    EXPECT_NEAR(curated, 700, 80);
    catalog.curatedSelectionWeight = catalog.broadSelectionWeight = 0;
    EXPECT_EQ(catalog.PickContentID(), ArtScreenContentCatalog::BROAD_POOL_CONTENT_ID);
}

TEST_F(SetPieces, TheScanGivesBackWhatItFound) {
    auto& scan = See<BodyScanController>(GARDEN_ATOMIC, "k_optimized_human");
    Ref<MeshRenderer> body = scan.targetRenderers.front();
    EXPECT_GT(body->slotOverrides[1].Number("_ScanLength"), 0);
    scan.targetRenderers.clear();
    Frame();
    EXPECT_TRUE(body->slotOverrides.empty());
}

TEST_F(SetPieces, ADiseaseIsBurntAwayAlsoWhileTimeStandsStill) {
    using enum DiseaseEradicationController::Phase;
    auto& clinic = See<DiseaseEradicationController>(GARDEN_ATOMIC, "k_disease_eradication");
    auto shown = [&] {
        return std::ranges::count_if(clinic.diseases, [](auto& disease) { return disease->IsActive(); });
    };
    Lock::Hold stillness = clocks().StandStill();
    Restart(clinic);
    Pass(4);
    EXPECT_EQ(clinic.CurrentPhase(), Firing);
    EXPECT_TRUE(clinic.crossHairs->IsActive() && clinic.object().GetInChildren<LineRenderer>()->IsEnabled());
    Pass(5);
    EXPECT_EQ(shown(), 0);
    EXPECT_FALSE(clinic.crossHairs->IsActive() || clinic.object().GetInChildren<LineRenderer>()->IsEnabled());
    PassUntil([&] { return clinic.CurrentPhase() == Growing; }, 10);
    EXPECT_EQ(shown(), 1);
}

TEST_F(SetPieces, FireworksGiveInputAndHudBackAlsoWhenCutShort) {
    auto& show = See<FireworkGuy>(GARDEN_MAN, "tech_rocket");
    for (bool isCutShort : {false, true}) {
        show.guy->ApplyCamSettings();
        Click(show);
        Click(show);
        Pass(4.5);
        EXPECT_TRUE(show.explosion->IsActive());
        EXPECT_FALSE(UIManager::IsInputEnabled);
        if (isCutShort) GameController::LoadView(EARTH);
        else Pass(5);
        EXPECT_TRUE(UIManager::IsInputEnabled && show.rocket->object().IsActive());
        EXPECT_NE(ui().hud->GetState(), HudState::Unloaded);
    }
}

TEST_F(SetPieces, TheKnightLosesHisArmAtTheSixthBlow) {
    auto& knight = See<FleshWoundTrigger>(GARDEN_MAN, "t_feudalism");
    for (int blow = 1; blow <= 6; ++blow) {
        EXPECT_FALSE(Achievement::IsMarked("ach_flesh_wound"));
        Click(knight);
    }
    Frame();
    EXPECT_TRUE(knight.animator->IsIn("wounded") && Achievement::IsMarked("ach_flesh_wound"));
}

// -- In the ocean

TEST_F(SetPieces, TheThirdSpinningWormStartsFifteenSecondsOfParty) {
    "item_flat_worm"_item->SetOwned(3);
    "store_cos_rave_flatworm"_item->SetOwned(1);
    GameView& ocean = Visit(GARDEN_OCEAN);
    std::vector<RaveWorm*> worms = ocean.object().GetAllInChildren<RaveWorm>();
    ASSERT_EQ(worms.size(), 3u);
    for (size_t index : {0u, 1u, 1u}) worms[index]->WormTapped();
    EXPECT_FALSE(DanceParty::instance->IsOn());
    worms[2]->WormTapped();
    Pass(14.8);
    EXPECT_EQ(AudioController::getSingleton().CurrentBgmID(), "bgmDanceParty");
    Pass(0.4);
    EXPECT_FALSE(DanceParty::instance->IsOn() || AudioController::getSingleton().raveMusicPlaying);
    EXPECT_TRUE(Achievement::IsMarked("ach_flatworm_rave"));

    worms[0]->WormTapped();
    ocean.Spawner->DespawnAll();
    Frame();
    EXPECT_EQ(RaveWorm::TotalSpinning(), 0);
}

TEST_F(SetPieces, AHuntPutsFishAndCircleBackHoweverItEnds) {
    "item_fish"_item->SetOwned(1);
    auto& shark = See<Shark_Attack>(GARDEN_OCEAN, "item_shark");
    Ref<SceneObject> fish = Shark_Attack::fishList->front();
    auto isOver = [&] { return shark.swim->IsEnabled() && !shark.swim->object().FindChild("anchor"); };
    PassUntil([&] { return !fish->IsActive(); });
    PassUntil(isOver, 5);
    EXPECT_TRUE(fish->IsActive());

    PassUntil([&] { return !fish->IsActive(); });
    Restart(shark);
    Frame();
    EXPECT_TRUE(isOver() && fish->IsActive());

    PassUntil([&] { return !fish->IsActive(); });
    Visit(EARTH);
    EXPECT_TRUE(isOver() && fish->IsActive());

    Visit(GARDEN_OCEAN);
    PassUntil([&] { return !isOver(); });
    fish->Destroy();
    PassUntil(isOver, 2);
}

}   // namespace
}   // namespace game
