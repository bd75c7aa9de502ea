#include "events/rock/Geode.h"

#include "engine/physics/RigidBody.h"
#include "events/rock/GeodeSpawner.h"
#include "support/worlds/InEvent.h"
#include "tree/gardens/reveal/UINewLifeController.h"
#include "tree/views/GameViewTechTree.h"

namespace game {
namespace {

using namespace engine;

class RockGarden : public InEvent {
protected:
    void OpenGardenWith(std::initializer_list<const char*> owned) {
        StartRules("rock");
        for (const char* id : owned) Item(id).SetOwned(1), Item(id).didShowCutscene = true;
        SaveSystem::SaveGameAndWait();
        Open("EventGame");
        Pass(2);
        ASSERT_TRUE(Tap("Garden"));
    }
    static RockEventGeode* Geode() { return FindLoaded<LteSpawnController_Rock>()->activeRock.Get(); }
    static int Loose(const RockEventGeode& geode) {
        return int(std::ranges::count_if(geode.frags, [](auto& piece) { return !piece->rb->isKinematic; }));
    }
};

TEST_F(RockGarden, AGeodeOpensAtTheThirdTapWhateverWasHitAndTheNextOneFalls) {
    OpenGardenWith({"lte_rock_r_quartz", "lte_rock_r_amethyst"});
    const std::function<void()> WAYS[] = {
        [] { EXPECT_TRUE(Press("geode")); },
        [] { Geode()->HandleClick(nullptr, Vector3(0)); },
        [] { pointers().Press(LEFT_BUTTON, {700, 690}), pointers().Release(LEFT_BUTTON, {700, 690}); },
    };
    for (const auto& tap : WAYS) {
        Ref<RockEventGeode> geode = Geode();
        EXPECT_EQ(geode->id, "lte_rock_r_quartz");   // the agate is missing, so the amethyst doesn't come
        for (int taps = 0; taps < 3; ++taps) {
            EXPECT_FALSE(geode->WasOpened());
            tap();
            Pass(0.2);
        }
        EXPECT_TRUE(geode->WasOpened());
        EXPECT_EQ(Loose(*geode), int(geode->frags.size()));
        for (int taps = 0; taps < 3; ++taps) Geode()->OnBGClick();
        EXPECT_EQ(Loose(*Geode()), 0);   // the geode is still in the sky
        Pass(2.2);
        EXPECT_FALSE(geode);
    }
}

TEST_F(RockGarden, EachTapBreaksOffItsShareWhichFallsToTheGroundAndLetsLightOut) {
    OpenGardenWith({"lte_rock_r_quartz"});
    RockEventGeode& geode = *Geode();
    auto height = [&](size_t piece) { return geode.frags[piece]->object().WorldPosition().y; };
    const float top = height(1), back = height(7);
    geode.HandleClick(geode.frags[8].Get(), Vector3(0));
    EXPECT_EQ(Loose(geode), 4);
    EXPECT_NEAR(geode.innerLight->intensity, 1 / 3.f, 1e-4);
    EXPECT_EQ(GameViewTechTree::CurrentInfo(), &Item("lte_rock_r_quartz"));
    Pass(2);
    EXPECT_NEAR(height(1), top - 3.5, 2);
    EXPECT_NEAR(height(7), back, 0.4);
}

TEST_F(RockGarden, ANewKindFallsInAtItsPurchase) {
    OpenGardenWith({"lte_rock_g_magma", "lte_rock_r_olivine"});
    EXPECT_FALSE(Geode());
    Buy("lte_rock_r_quartz");
    PassUntil(
        [] { return UINewLifeController::newLifeInstance && UINewLifeController::newLifeInstance->TryClickOK(); });
    PassUntil([] { return Geode()->allowClick; }, 6);
    EXPECT_EQ(Geode()->id, "lte_rock_r_quartz");
}

}   // namespace
}   // namespace game
