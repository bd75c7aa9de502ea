#include "beyond/sky/looks/MarsTerraformState.h"
#include "gallery/sky/Props.h"

#include "beyond/portal/MassClickObject.h"
#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "core/GameController.h"
#include "engine/physics/Collider.h"
#include "gallery/sky/BlackHoleRocks.h"
#include "presentation/effects/materials/Dissolve.h"
#include "prestige/rules/RealityReboot.h"
#include "simulations/hub/TappedRock.h"
#include "simulations/rules/Worlds.h"
#include "support/worlds/AmongTheStars.h"
#include "tree/camera/CameraHandler.h"
#include "ui/panels/UIBasePanel.h"

using namespace game;
using namespace engine;

class BeyondProps : public AmongTheStars {
protected:
    // Opens the main tree without the black hole.
    SceneObject& ClearTheGate() {
        Open();
        OpenTree();
        Item("stat_ascend").SetOwned(1);
        for (const Req& req : gate.rock->required) Item(req.id).SetOwned(req.need + 1);
        FindLoaded<MassClickObject>()->object().Destroy();
        Frame();
        return GameController::GetView(GameViewID::TREE)->object();
    }

    const WorldGate& gate = WorldGate::Of(SimulationOrigin::Beyond);
};

TEST_F(BeyondProps, APanTakesTheCameraForASecond) {
    OpenAt(2);
    SceneObject& sign = GameController::CurrentView()->object().AddChild("sign");
    sign.SetPosition({Vector2(GameController::camHandler->GetRootPosition()), -1});
    sign.Add<CircleCollider>();
    sign.Add<PanCamera>().targetPos = Item("s_earth").position;
    ASSERT_TRUE(Tap("sign"));
    EXPECT_FALSE(Tap("Bodies"));
    Pass(2);
    EXPECT_LT(glm::distance(Vector2(GameController::camHandler->GetRootPosition()), Vector2(Item("s_earth").position)),
              0.1f);
    EXPECT_FALSE(GameView::disableCamMovement);
    EXPECT_TRUE(Tap("Bodies"));
}

TEST_F(BeyondProps, WhatIsForAfarComesWithTheDistance) {
    OpenAt(18);
    ASSERT_TRUE(Tap("Sky"));
    GameViewBeyondGarden& garden = *GameViewBeyondGarden::instance;
    SceneObject &shell = garden.object().AddChild("shell"), &veil = shell.AddChild("veil");
    veil.Add<MeshRenderer>();
    auto& dissolve = veil.Add<DissolveController>([](DissolveController& made) { made.animated = false; });
    auto& far = garden.object().Add<Beyond_Garden_Show_Object_Distance>();
    far.showDist = 5000;
    far.objects = {shell};
    far.dissolves = {{dissolve, 10000, 20000, 0, 0.6f}};
    struct Case {
        double distance;
        bool hasShell;
        float veiled;
    };
    for (auto [distance, hasShell, veiled] :
         {Case{4000, false, 0}, {8000, true, 0}, {15000, true, 0.3f}, {50000, true, 0.6f}}) {
        garden.SetCamDistance(distance);
        Pass(2, 0.05);
        EXPECT_EQ(shell.IsActive(), hasShell) << distance;
        EXPECT_NEAR(veil.IsActive() ? dissolve.Value : 0, veiled, 0.01) << distance;
    }
}

TEST_F(BeyondProps, MarsStaysGreenOnceTheMainSimulationHasMadeItSo) {
    auto isGreen = [this] {
        OpenAt(3);
        GameController::LoadView(GameViewID::SOLAR);
        GameViewBeyondGarden::instance->ForceSelectItemByID("s_mars", true, false);
        PassUntil([] { return FindLoaded<MarsTerraformState>() != nullptr; }, 5);
        Frame();
        Color ground =
            FindLoaded<MarsTerraformState>()->object().GetInChildren<MeshRenderer>()->overrides.GetColor("_Low");
        Close();
        return ground.g > ground.r;
    };
    EXPECT_FALSE(isGreen());
    OpenWithoutScene();
    Item("t_mars_colony").SetOwned(1);
    Pass(2);
    AssendReset::BigResetWithoutTransition();   // the next run's Mars is red again
    SaveAndKill();
    EXPECT_TRUE(isGreen());
}

TEST_F(BeyondProps, TheGateAsARockHasStagesOfItsOwn) {
    MassClickObject& rock = MassClickObject::AddTo(ClearTheGate(), false);
    for (auto [taps, stage] : {std::pair{19, 1}, {20, 2}, {90, 4}, {180, 6}, {200, 7}}) {
        gate.taps->SetOwned(taps);
        Pass(0.1);
        EXPECT_EQ(rock.Stage(), stage) << taps;
    }
    for (int tap = 0; tap < 30; ++tap) rock.Tap({});
    EXPECT_TRUE(gate.IsOpen());
}

TEST_F(BeyondProps, ThePlainRockNeedsNoFinalTaps) {
    TappedRock& rock = BeyondRock::AddTo(ClearTheGate());
    gate.taps->SetOwned(199);
    rock.Tap({});
    EXPECT_TRUE(gate.IsOpen());
    PassUntil(UIBasePanel::HasActivePanels, 10);
}
