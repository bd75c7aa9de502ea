/*
 * Plays the ways between the worlds in the whole game: the rock that is tapped open, the doors and
 * ghosts, the choice of worlds and the way home. Tests of mere rules open the game without a scene
 * and set what is owned; the others open the tree, tap objects by name and let time pass before
 * they look. A change of world takes a while, so ArriveIn has to come before anything is done in
 * the next one. What is to outlast a Kill must have been saved.
 */
#include <gmock/gmock.h>

#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "gallery/widgets/SpareDoors.h"
#include "game/TransitionUI.h"
#include "items/ItemUnlocks.h"
#include "save/TimerManager.h"
#include "simulations/SideController.h"
#include "simulations/hub/Doors.h"
#include "simulations/hub/GhostPortal.h"
#include "simulations/hub/TappedRock.h"
#include "simulations/hub/WorldSwitcherButton.h"
#include "simulations/rules/UnlockRequirement.h"
#include "simulations/rules/Worlds.h"
#include "support/looks/Words.h"
#include "support/worlds/AmongDinosaurs.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CameraHandler.h"
#include "tree/nodes/RequirementPopup.h"
#include "tree/views/GameView.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;
using namespace game;

namespace {

class Hub : public AmongDinosaurs {
protected:
    static const WorldGate& Gate() { return WorldGate::Of(SimulationOrigin::Dinosaurs); }
    // Looks the tile up at each call, so that after a restart it is the one of the new scene. The
    // cast is unchecked and needs a tile that exists.
    static TappedRock& Rock() { return static_cast<TappedRock&>(*Gate().rock->lifeTile); }

    static void ReachTheRock() {
        Item("stat_ascend").SetOwned(1);
        // Goes one beyond each need, so that it is met whether the number has to be reached or
        // passed.
        for (const Req& need : Gate().rock->required) Item(need.id).SetOwned(need.need + 1);
    }
    // Adds a new door to the active scene and clicks it. When it asks, the click only brings up a
    // question, and the caller has to answer it.
    template <class Door>
    static void Knock(bool asks) {
        Door& door = world().Active().Add("door").Add<Door>();
        door.bShowPopup = asks;
        door.OnClick();
    }
    void ArriveIn(SimulationOrigin world) {
        // Waits for both, the new world and the end of the transition, since the world may have
        // changed while the transition still runs.
        PassUntil([=] { return GameScene::Simulation() == world && !TransitionUI::IsUnderWay(); });
    }
};

}   // namespace

TEST_F(Hub, APreviewCountsWhatIsDoneAndWhatLeadsUpToTheRest) {
    OpenWithoutScene();
    auto add = [](const char* id, double owned, std::vector<Req> needs = {}) {
        ItemInfo::RegisterMe({.type = id, .required = std::move(needs)}).SetOwned(owned);
    };
    add("done", 1);
    add("four", 4);
    add("half", 1, {{"done"}});
    add("none", 0, {{"done"}});
    add("far", 0, {{"half", 1}, {"none"}});

    PreviewInfo preview{.reqs = {{"done", 1}, {"four", 5}}};
    preview.ProcessReqs();
    // 1 of 1 is 100 and 4 of 5 is 80, which makes 90 on average.
    EXPECT_EQ(preview.CalculatePercentage(), 90);

    preview = {.reqs = {{"far", 1}}};
    preview.ProcessReqs();
    // The three are half, none and done; done is needed by both of the others.
    EXPECT_EQ(preview.reqs[0].additionalReqs.size(), 3) << "what two branches share counts once";
    // Four entries count, far and the three that lead up to it: 100 for done, 50 for half, 0 for
    // none and for far. 150 / 4 is 37.5, and the fraction is dropped.
    EXPECT_EQ(preview.CalculatePercentage(), 37);
    EXPECT_EQ(preview.reqs[0].GetCaption(true), "Research ???");
}

TEST_F(Hub, ADoorStandsFromItsLevelOnAndThatOfExplorationsAtAny) {
    OpenWithoutScene();
    for (const char* id : {"stat_ascend", "a_ascension", "item_sponge", "item_flat_worm", "tech_production"})
        Item(id).SetOwned(1);
    for (auto [world, level] :
         {std::pair{SimulationOrigin::Event, 0}, {SimulationOrigin::Dinosaurs, 4}, {SimulationOrigin::Beyond, 10}}) {
        const WorldGate& gate = WorldGate::Of(world);
        // One level short of the door: 3 for the dinosaurs, who need 4. The event needs 0 and has
        // nothing below it, so max keeps the level at 0 and the door stands already.
        Item("stat_total_player_level").SetOwned(std::max(level - 1, 0));
        EXPECT_EQ(gate.IsStanding(), level == 0) << level;
        EXPECT_EQ(gate.IsBehindLevel(), level > 0) << level;
        Item("stat_total_player_level").SetOwned(level);
        EXPECT_TRUE(gate.IsStanding() && !gate.IsBehindLevel()) << level;
    }
}

TEST_F(Hub, TheTwoHundredthTapCracksTheRockOnceAndThatIsSavedAtOnce) {
    Open();
    OpenTree();
    EXPECT_FALSE(Rock().IsNodeEnabled());
    // Until the needs of the rock are met, the tile is off and the gate refuses a tap that comes
    // past the tile too.
    EXPECT_FALSE(Gate().Tap());
    ReachTheRock();
    // Two taps short of 200. After the first of them the rock shows the 1 that is left, and the
    // second cracks it.
    Gate().taps->SetOwned(198);
    GameController::CenterMapOnItem(&*Gate().rock, false);
    Pass(2);

    ASSERT_TRUE(Tap("rock item_the_rock"));
    EXPECT_EQ(Rock().CountText(), "1");
    EXPECT_FALSE(Gate().IsOpen());
    ASSERT_TRUE(Tap("rock item_the_rock"));
    EXPECT_TRUE(Rock().IsCracking());
    // Once it cracks, neither another tap nor a second crack may take effect.
    EXPECT_FALSE(Gate().Tap() || Gate().Crack());

    // No save is asked for here, so the open gate and the 200 taps can only come from the one that
    // the crack itself made.
    Kill();
    Open();
    EXPECT_TRUE(Gate().IsOpen());
    EXPECT_FALSE(Rock().IsNodeEnabled());
    EXPECT_EQ(Gate().taps->owned(), 200);
}

TEST_F(Hub, TheRockTakesEachTapOfFingersThatDrum) {
    Open();
    OpenTree();
    ReachTheRock();
    GameController::CenterMapOnItem(&*Gate().rock, false);
    Pass(2);
    Vector2 place(GameController::camHandler->cam().WorldToScreen(Rock().object().WorldPosition()));
    pointers().Press(0, place);
    // Each round puts one finger down before it lifts the other, so the rock is never without a
    // finger. Five presses and four releases have happened when the count is read, and it is 4: a
    // tap counts when its finger lifts, even with another one down.
    for (int tap : {1, 0, 1, 0}) {
        pointers().Press(tap, place);
        Pass(0.1);
        pointers().Release(1 - tap, place);
    }
    EXPECT_EQ(Gate().taps->owned(), 4);
    pointers().Release(0, place);
}

TEST_F(Hub, WhoLeavesBeforeTheRockHasToldWhereItLeadsIsToldAtTheNextStart) {
    OpenWithoutScene();
    // Without a scene nothing can be shown, so the player leaves with an open gate and no word of
    // where it leads.
    Gate().Crack();
    SaveAndKill();
    readsUnaskedPanels = true;
    Open();
    GameController::LoadView(GameViewID::TREE);
    PassUntil([this] {
        // Tries at each check and ignores the result, as the panel may not be there yet.
        Tap("w_ok");
        return !GameController::instance();   // the intro of the dinosaurs has a scene to itself
    });
}

TEST_F(Hub, AGhostNamesTheLevelAtWhichItsWorldComesNear) {
    Open();
    OpenTree();
    for (auto [world, key] : {std::pair{SimulationOrigin::Dinosaurs, GhostPortal::PortalKey::Dino},
                              {SimulationOrigin::Beyond, GhostPortal::PortalKey::Beyond}}) {
        SceneObject& tree = GameController::GetView(GameViewID::TREE)->object();
        auto ghosts = tree.GetAllInChildren<GhostPortal>(Inactive::Include);
        // The list holds pointers: find gives an iterator, the first star the pointer and the
        // second the ghost. The projection reads currentKey through the pointer. The tree must
        // have a ghost for each key that is asked for.
        GhostPortal& ghost = **std::ranges::find(ghosts, key, &GhostPortal::currentKey);
        // Ghosts may be switched off in the tree, which is also why the search includes inactive
        // ones.
        ghost.object().SetActive(true);
        ghost.Show();
        Pass(0.5);
        EXPECT_THAT(WordsOn(ui().hud->object()), testing::HasSubstr(LocalizedUiText::Format(
                                                     "w_reach_research_lvl_x", WorldGate::Of(world).RequiredLevel())));
    }
}

TEST_F(Hub, TheWeakSpotCracksTheRockAtItsFirstTap) {
    Open();
    OpenTree();
    ReachTheRock();
    auto& spot = Rock().object().AddChild("weak spot").Add<DinoClickerFinalClicks>();
    // The spot is made by hand here, so it has to be told which rock it belongs to before the
    // click.
    spot.mass = Rock();
    PointerEvent event;
    spot.OnPointerClick(event);
    EXPECT_TRUE(Rock().IsCracking() && Gate().IsOpen());
    // Compares addresses: the shown info must be the very item that follows the rock.
    EXPECT_EQ(GameViewTechTree::CurrentInfo(), &Item("item_the_rock_after"));
}

TEST_F(Hub, WhoHasTheAchievementGetsTheRock) {
    OpenWithoutScene();
    Item("achievement_dinosaur").SetOwned(1);
    SaveAndKill();
    OpenWithoutScene();
    EXPECT_EQ(Item("item_the_rock").owned(), 1);
}

TEST_F(Hub, ALockedWorldShowsWhatItWaitsForAndAnOpenOneIsEntered) {
    Open();
    OpenTree();
    // Brings up the choice of worlds and changes nothing yet. The world that the player is in
    // cannot be tapped there, and a locked one shows what it needs.
    GhostPortal::OnHubWanted.Raise(GhostPortal::PortalKey::Future);
    Pass(1);
    EXPECT_FALSE(Tap("world MainSimulation"));
    EXPECT_TRUE(Tap("world Dinosaurs"));
    Pass(1);
    EXPECT_TRUE(Tap("needs item_flat_worm"));
    EXPECT_TRUE(Tap("w_ok"));
    EXPECT_TRUE(GameScene::IsMainSim());

    Gate().Crack();
    // With the gate open, the same event for the dinosaurs leads straight into their world,
    // without a tap.
    GhostPortal::OnHubWanted.Raise(GhostPortal::PortalKey::Dino);
    ArriveIn(SimulationOrigin::Dinosaurs);
    // Read at the very end from the main simulation: rank and prestige must still be known after
    // their world has been left.
    Item("stat_dino_rank").SetOwned(7);
    Item("stat_dino_prestige").SetOwned(2);
    Pass(2);
    EXPECT_TRUE(Tap("Worlds"));
    EXPECT_FALSE(Tap("world Dinosaurs"));
    EXPECT_TRUE(Tap("world MainSimulation"));
    ArriveIn(SimulationOrigin::MainSimulation);
    Item("stat_main_simulation_reset_count").SetOwned(1);
    Pass(2);
    const SceneObject& sign = FindLoaded<WorldSwitcherButton>()->GetIcon(SimulationOrigin::Dinosaurs)->object();
    // An hour leaves the geode waiting and the dot off. A timer of 0 seconds is over at once and
    // turns the dot on.
    for (Duration left : {3600_s, 0_s}) {
        TimerManager::StartTimer("FreeLootbox", left);
        Pass(1);
        EXPECT_EQ(sign.FindDescendant("dot")->IsActive(), left == 0_s)
            << "a free geode waits there in " << left.Seconds();
    }
    GhostPortal::OnHubWanted.Raise(GhostPortal::PortalKey::Future);
    Pass(1);
    EXPECT_THAT(WordsOn(*FindLoadedObject("world Dinosaurs")), testing::HasSubstr("Rank 7  Prestige 2"));
}

TEST_F(Hub, TheCardOfADoorLeadsThroughIt) {
    OpenWithoutScene();
    Gate().Crack();
    SaveAndKill();
    Open();
    OpenTree();
    SelectItem(Item("item_the_rock_after"));
    Pass(1);
    // Buying on this card is not a purchase but the step into the other world.
    EXPECT_TRUE(Tap("buy"));
    ArriveIn(SimulationOrigin::Dinosaurs);
}

TEST_F(Hub, ATileLeadsHomeFromAWorldThatThePlayerKnows) {
    using enum SimulationOrigin;
    for (auto [world, scene, rank, root] : {std::tuple{Dinosaurs, "lte_template", "stat_dino_rank", "d_archosaur"},
                                            {Beyond, "lte_beyond", "stat_beyond_rank", "s_sol"}}) {
        OpenWithoutScene(world);
        // At rank 1 the tile is not there to be tapped; it comes with rank 2, and without a
        // restart.
        Item(rank).SetOwned(1);
        SaveAndKill();
        Open(scene);
        GameController::CenterMapOnItem(&Item(root), false);
        Pass(2);
        EXPECT_FALSE(Tap("way home")) << scene;
        Item(rank).SetOwned(2);
        Pass(1);
        EXPECT_TRUE(Tap("way home")) << scene;
        // The first tap only brings up the question, and the second one on the same tile goes.
        Pass(1);
        EXPECT_THAT(WordsOn(ui().hud->object()), testing::HasSubstr("Go back to your own world?")) << scene;
        EXPECT_TRUE(Tap("way home")) << scene;
        ArriveIn(MainSimulation);
        // Ends the game, so that the next round can open it in another world.
        Close();
    }
}

TEST_F(Hub, AResetLeavesTheWayToTheOtherWorlds) {
    Open();
    OpenTree();
    auto isShown = [this] {
        Pass(1);
        return ui().object().FindDescendant("Worlds")->IsActive();
    };
    for (const char* mark : {"rebirth_simspeed", "stat_main_simulation_reset_count"}) {
        EXPECT_FALSE(isShown());
        Item(mark).SetOwned(1);
        EXPECT_TRUE(isShown()) << mark;
        // Taken back, so that the next mark has to bring the button by itself and the round begins
        // with it hidden.
        Item(mark).SetOwned(0);
    }
}

TEST_F(Hub, ADismissedQuestionCanBeAskedAgain) {
    Open();
    OpenTree();
    // Keeps the one door for both clicks, as Knock would make a new one each time and miss a door
    // that stays shut after its question was closed.
    auto& door = world().Active().Add("door").Add<UIEnterLteButton>();
    door.bShowPopup = true;
    door.OnClick();
    Pass(1);
    EXPECT_TRUE(Tap("close"));
    door.OnClick();
    Pass(1);
    EXPECT_TRUE(Tap("w_yes"));
    ArriveIn(SimulationOrigin::Dinosaurs);
}

TEST_F(Hub, EveryDoorLeadsWhereItSays) {
    using enum SimulationOrigin;
    struct Way {
        std::function<void()> open;
        std::vector<const char*> answers;
        SimulationOrigin goal;
    };
    Open();
    OpenTree();
    // The order matters, as each way starts in the world where the one before it ended: main
    // simulation, dinosaurs, back, dinosaurs, back. Only the first entry names its type, from
    // which the type of the list is deduced.
    for (const Way& way : {Way{[] { Knock<BtnLoadLteDino>(false); }, {}, Dinosaurs},
                           {[] { Knock<UIExitLteButton>(true); }, {"w_ok"}, MainSimulation},
                           {UIEnterLteButton::SecondPartOfMsg, {"w_ok", "w_ok"}, Dinosaurs},
                           {[] { Knock<UIExitSceneBtn>(true); }, {"world MainSimulation"}, MainSimulation}}) {
        way.open();
        for (const char* answer : way.answers) {
            Pass(1);
            ASSERT_TRUE(Tap(answer)) << answer;
        }
        ArriveIn(way.goal);
    }
}

TEST_F(Hub, TheViewOfTheSimulationIsTheChamber) {
    Open();
    OpenTree();
    BtnViewSimulation::ButtonPress();
    EXPECT_EQ(GameController::currentViewID, GameViewID::GARDEN_SIMULACRUM);
}

TEST_F(Hub, TheGoldenRockComesOutFromBehindTheHudWhenItAppears) {
    Open();
    OpenTree();
    const ItemInfo& rock = *WorldGate::Of(SimulationOrigin::Event).rock;
    Item("item_fish").SetOwned(1);   // the player may go to the tiles around it
    ui().hud->SetState(HudState::Split);
    Pass(1);
    CameraHandler& camera = *GameController::camHandler;
    auto isInSight = [&] { return ui().hud->WorldArea().Contains(Vector2(camera.cam().WorldToScreen(rock.position))); };
    constexpr Vector2 BEHIND_PANEL(100, 360);
    // Moves the camera by the way from the world point now seen at BEHIND_PANEL to the rock, which
    // puts the rock at that place on the screen.
    camera.PlaceAt(rock.position + camera.GetRootPosition() -
                   camera.cam().ScreenToWorld({BEHIND_PANEL, camera.CamDistance()}));
    Pass(1);
    // Without this the last check could pass although the camera never moved.
    ASSERT_FALSE(isInSight());
    // Meeting the last needs makes the rock appear, and the camera has to bring it into the free
    // part of the view by itself.
    for (const RequiredInfoParam& need : rock.reqInfos()) need.reqInfo->SetOwned(need.reqNeed + 1);
    Pass(3);
    EXPECT_TRUE(isInSight());
}

TEST_F(Hub, TheTreeOfTheDinosaursIsFoundAsItWasLeft) {
    OpenAt(3);
    GameController::CenterMapOnItem(&Item("d_ornithischia"), false);
    Pass(4);
    Vector3 place = GameController::camHandler->GetRootPosition();
    GameController::CurrentView()->DoZoomOperation(-1, 0.3f);
    Pass(1);
    float fov = GameController::camHandler->Fov();
    UIExitLteButton::SaveCamPos();
    GameController::instance()->Get<SideController>()->ToggleView();
    EXPECT_EQ(GameController::currentViewID, GameViewID::GARDEN_DINOS);
    // Saving from the garden must not overwrite the place in the tree, so the stored x still has
    // to be the one from before the toggle.
    UIExitLteButton::SaveCamPos();
    EXPECT_EQ(PlayerPrefsUtil::GetFloat("DinoTreeX"), place.x);

    UIExitLteButton::OnPressedJoin();
    ArriveIn(SimulationOrigin::MainSimulation);
    UIEnterLteButton::OnPressedJoin();
    ArriveIn(SimulationOrigin::Dinosaurs);
    Pass(2);
    EXPECT_NEAR(GameController::camHandler->GetRootPosition().x, place.x, 0.05);
    EXPECT_NEAR(GameController::camHandler->Fov(), fov, 0.1) << "as near as before";
}

TEST_F(Hub, TheReptilesOpenWithTheRanksThatAnnounceThemAndStayOpen) {
    OpenWithoutScene();
    for (auto [glitch, rank] : {std::pair{"glitch_turtle", 3}, {"glitch_snake", 12}, {"glitch_neoaves", 27}}) {
        // Tries both sides of the limit: the turtle is locked at rank 2 and open at rank 3.
        Item("stat_dino_rank").SetOwned(rank - 1);
        EXPECT_TRUE(Item(glitch).IsDinoRankLocked()) << glitch;
        Item("stat_dino_rank").SetOwned(rank);
        EXPECT_FALSE(Item(glitch).IsDinoRankLocked()) << glitch;
    }
    // Rank 1 alone would lock all three again; one prestige keeps even the one that needs rank 27
    // open.
    Item("stat_dino_rank").SetOwned(1);
    Item("stat_dino_prestige").SetOwned(1);
    EXPECT_FALSE(Item("glitch_neoaves").IsDinoRankLocked());
}

TEST_F(Hub, ATileBehindARankOfAnotherWorldIsSoldAndNeverGivenOnceThatIsReached) {
    Open();
    for (const char* rank : {"stat_dino_rank", "stat_beyond_rank"}) {
        ItemInfo& tile = ItemInfo::RegisterMe(
            {.type = std::string("behind ") + rank, .category = CategoryType::RESEARCH, .required = {{rank, 4}}});
        Item(rank).SetOwned(3);
        // True means that the tap was answered as one on a locked tile. At rank 4 the answer is
        // false, so the tap is left to the ordinary sale, and in both cases the tile is not handed
        // out.
        EXPECT_TRUE(AnswerLockedTap(tile, true));
        EXPECT_EQ(tile.owned(), 0);
        Item(rank).SetOwned(4);
        EXPECT_FALSE(AnswerLockedTap(tile, true));
        EXPECT_EQ(tile.owned(), 0);
    }
}
