/*
 * Plays two pages of the gallery gardens inside the whole game. Each test opens its page with a
 * tap, acts through the page's own components or through pointer input, and lets game time pass
 * before it looks, since bites and falling rocks take effect later than the call that starts them.
 */
#include "engine/input/Input.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "gallery/garden/SteeredShark.h"
#include "gallery/garden/ThrownRocks.h"
#include "tree/gardens/InGardens.h"
#include "tree/gardens/space/MassDriver.h"
#include "tree/gardens/space/Skyhook.h"

using namespace engine;

namespace game {

namespace {

using enum GameViewID;

class GalleryGardens : public WholeGame {
protected:
    void Show(const char* page) {
        StartProgram();
        world().Load("gallery gardens");
        Pass(0.2);
        ASSERT_TRUE(Tap(page));
    }
};

TEST_F(GalleryGardens, ABiteCostsFiveAndTheLastLeavesMeatThatHeals) {
    Show("Sharks");
    std::vector<SharkController*> sharks = FindLoadedObject("Sharks page")->GetAllInChildren<SharkController>();
    Ref<PlayerStats> player = sharks[0]->Get<PlayerStats>(), prey = sharks[1]->Get<PlayerStats>();
    sharks[1]->allowParentToAttacker = false;
    prey->CurrentHealt = 50;
    sharks[0]->AttackEvent();
    Pass(0.3);
    EXPECT_EQ(prey->CurrentHealt, 45);
    // The squeeze costs twice as much as the bite: 45 less 10 is 35.
    sharks[0]->AttackSqueeze();
    Pass(0.3);
    EXPECT_EQ(prey->CurrentHealt, 35);

    // Takes exactly what is left, so health reaches 0. By the next frame the prey is destroyed,
    // its Ref turns false and the meat exists.
    prey->ReduceHealt(35);
    Frame();
    EXPECT_FALSE(prey);
    Ref<Meat> meat = FindLoaded<Meat>();
    // Puts the meat within reach of the next bite.
    meat->object().SetWorldPosition(sharks[0]->biteDetector->WorldPosition() + Z_AXIS * 0.3f);
    player->CurrentHealt = 98;
    sharks[0]->AttackEvent();
    Pass(0.3);
    EXPECT_FALSE(meat);
    EXPECT_EQ(player->CurrentHealt, 100);
}

TEST_F(GalleryGardens, ARockFallsOnThePlanetAndLeavesASplat) {
    Show("Rocks");
    // Keeps the mesh from before the hit. The splat gives the renderer another mesh, so comparing
    // the two is enough to notice it.
    const MeshRenderer& ground = *FindLoaded<PaintTarget>()->Get<MeshRenderer>();
    auto before = ground.mesh;
    Vector2 beside(Camera::Main()->WorldToScreen({2.6f, 0, 0}));
    // Press and release arrive in separate frames, as they would from a real pointer.
    for (auto kind : {InputEvent::PointerDown, InputEvent::PointerUp}) {
        input().Add({.kind = kind, .position = beside});
        Frame();
        input().BeginFrame();
    }
    ASSERT_NE(FindLoaded<KillerRock>(), nullptr);
    EXPECT_EQ(FindLoadedObject("tree"), nullptr) << "nothing grows in empty space";
    // Waits until the rock is gone, for 5 seconds at most.
    PassUntil([] { return !FindLoaded<KillerRock>(); }, 5);
    EXPECT_NE(ground.mesh, before);
}

}   // namespace

}   // namespace game
