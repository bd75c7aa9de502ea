#include "chamber/breach/FutureRock.h"

#include "chamber/breach/FutureBreachSequence.h"
#include "chamber/breach/GhostFutureNode.h"
#include "chamber/rules/FutureBreach.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/animation/Tint.h"
#include "engine/text/TextRenderer.h"
#include "support/Stage.h"
#include "support/WholeGame.h"
#include "support/looks/Speaking.h"
#include "support/worlds/Experiment.h"
#include "tree/camera/CameraHandler.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;
using namespace game;

namespace {

class Rock : public WholeGame {
protected:
    Rock() {
        Open();
        FinishTheExperiment();
        FutureBreach::CompleteFutureBreachPt1();
        Calculator::GivePayment(Cry::MakeA(1));
        GoThere();
    }
    void GoThere() {
        GameController::CenterMapOnItem(&*"item_the_future"_item, false);
        Pass(1);
    }
    static FutureRock& rock() { return *FutureRock::Instance(); }
    static FutureBreachSequence& sequence() { return *rock().breachSequence; }
    void Hit(int times) {
        for (int i = 0; i < times; ++i) {
            ASSERT_TRUE(Press("future rock"));
            Pass(0.1, 0.05);
        }
    }
    static void ExpectAllGivenBack() {
        EXPECT_TRUE(UIManager::IsInputEnabled);
        EXPECT_FALSE(GameView::disableCamMovement);
        const ScreenEffects& effects = GameController::camHandler->cam().effects;
        EXPECT_EQ(effects.inversion, 0);
        EXPECT_EQ(effects.vignette.aberration, 0);
        EXPECT_EQ(effects.bloom.strength, GameController::CurrentView()->bloomStrength);
    }

    // What one would see, but for spins and sparks.
    static std::string Picture() {
        std::string picture;
        for (FutureBreachLine* line : rock().holder->GetAllInChildren<FutureBreachLine>())
            picture += fmt::format("{:.2f}/{:.2f} ", line->Fill(), line->BackgroundAmount());
        for (const auto& layer : sequence().figure.layers) picture += fmt::format("{:.2f} ", layer->ReadDissolve());
        for (const auto& cell : sequence().figure.cells) {
            picture += fmt::format("\n{:.2f} {:.2f}", cell->bgDiamond->Scale().x, cell->splitDiamond->Scale().x);
            for (const auto& half : cell->halves)
                picture += fmt::format(" {:.2f} {:.2f} {}", half.root->Scale().x, half.model->Position().x,
                                       Tint(*half.model).Get().Name());
        }
        return picture;
    }
};

using Channels = Stage;

}   // namespace

TEST_F(Channels, RunOnlyTheCompletionOfTheLastPlay) {
    SceneObject& owner = scene.Add("owner");
    FutureBreachAnimation animations;
    std::string completed;
    animations.Play(owner, 3, 0.2_s, Linear, [](float) {}, false, [&] { completed += "first"; });
    animations.Play(owner, 3, 0.4_s, Linear, [](float) {}, false, [&] { completed += "second"; });
    animations.Play(owner, 4, 1_s, Linear, [](float) {}, false, [&] { completed += "stopped"; });
    Pass(0.6);
    animations.Stop();
    EXPECT_FALSE(animations.IsAnimating());
    Pass(1);
    EXPECT_EQ(completed, "second");
}

TEST(BreachStages, TakeTwoTapsAndOneInTurnOutOfThirty) {
    std::vector<int> stages;
    for (int click : {0, 1, 2, 3, 4, 5, 6, 30}) stages.push_back(FutureBreachSequence::GetStageIndex(click, 30));
    EXPECT_EQ(stages, std::vector({-1, 0, 0, 1, 2, 2, 3, 19}));
}

TEST_F(Rock, ComesBackAsItWasAfterAnyNumberOfTaps) {
    ui().black->SetColor(BLACK);   // the first taps come while the world is still appearing
    FadeTo(*ui().black, 0, 1_s).InRealTime();
    for (int taps : {3, 17, 32, 37, 48, 63, 72, 83, 97}) {
        Hit(taps - sequence().AcceptedClicks());
        Pass(2.5, 0.1);
        ExpectAllGivenBack();
        EXPECT_EQ(ui().black->GetColor().a, 0);
        std::string played = Picture();
        sequence().Initialize(taps + 0.5, false);
        EXPECT_EQ(sequence().AcceptedClicks(), taps);
        EXPECT_EQ(Picture(), played) << taps;
    }
}

TEST_F(Rock, HasAGhostInItsPlaceUntilItStands) {
    const SceneObject& ghost = *rock().object().Parent()->FindDescendant("future ghost");
    EXPECT_FALSE(ghost.IsActive());
    "tech_emergent_technoligy"_item->SetOwned(1);
    "tech_machine_learning"_item->SetOwned(0);
    Pass(1);
    EXPECT_FALSE(rock().IsNodeEnabled());
    EXPECT_TRUE(ghost.IsActive());
}

TEST_F(Rock, CountsDownToItsGoal) {
    sequence().settings.maxClicks = 5;   // fewer than it has stages
    rock().ResetBreachProgress();
    Hit(7);
    EXPECT_EQ(rock().txtClicks->Text(), "13");
    int taps = sequence().AcceptedClicks();
    EXPECT_TRUE(ClickFutureBreach::TryGamepadClickAnyDinoRock());
    EXPECT_EQ(sequence().AcceptedClicks(), taps + 1);
    EXPECT_FALSE(rock().PortalUnlocked());
    EXPECT_FALSE(rock().JumpToBreachStage(21));
    EXPECT_TRUE(rock().JumpToBreachStage(16));
    EXPECT_EQ(sequence().CurrentStage(), 16);
    EXPECT_EQ(FutureBreach::RockTaps(20), 16);
    Speaking language("ru");
    EXPECT_EQ(rock().info->Text(), "клика до будущего") << "the words follow the language and the four taps left";
}

TEST_F(Rock, KilledAtAnyMomentOfItsEndingPlaysItAgain) {
    rock().JumpToBreachStage(20);
    Hit(4);
    for (double seconds : {0.0, 1.0, 4.0, 8.0, 12.0}) {
        SCOPED_TRACE(seconds);
        Pass(seconds, 0.1);
        EXPECT_FALSE(UIManager::IsInputEnabled);
        Kill();
        Open();
        GoThere();
        ExpectAllGivenBack();
        EXPECT_FALSE(FutureBreach::IsFutureBreachPt2Finished());
        EXPECT_EQ(rock().txtClicks->Text(), "0");
        Hit(1);
    }
    PassUntil(FutureBreach::IsFutureBreachPt2Finished);
    Pass(1);
    EXPECT_TRUE(Tap("w_ok"));
    Pass(0.5);
    EXPECT_TRUE(Tap("w_ok"));
    ExpectAllGivenBack();
    EXPECT_TRUE(ui().hudCanvasGroup->CanInteract());
    EXPECT_FALSE(rock().IsNodeEnabled());

    SceneObject& tree = *rock().object().Parent();
    EXPECT_EQ(tree.GetAllInChildren<GhostFutureNode>().size(), 5u);
    "t_commercial_space"_item->SetOwned(1);
    Pass(0.1);
    EXPECT_FALSE(tree.FindDescendant("ghost_k_future_space")->IsActive()) << "the shard's tile is there now";
}

TEST_F(Rock, OpensTheFutureAlsoWhenItsEndingIsStopped) {
    ui().hud->SetState(HudState::Split);
    ASSERT_TRUE(rock().PlayBreachEnding());
    Pass(1);
    EXPECT_EQ(ui().hud->GetState(), HudState::Unloaded) << "an open panel would push the show aside";
    GameController::LoadView(GameViewID::EARTH);
    PassUntil(FutureBreach::IsFutureBreachPt2Finished);
    ExpectAllGivenBack();
}

TEST_F(Rock, OpensTheFutureAlsoWhenItsFigureLacksAPiece) {
    EXPECT_EQ(sequence().GetConfigurationError(), std::nullopt);
    sequence().figure.sparkleDiamond->Destroy();
    Frame();
    EXPECT_TRUE(sequence().GetConfigurationError()->starts_with("Assign the sparkle diamond"));
    sequence().figure.layers[FutureBreachFigure::L2]->object().Destroy();
    Frame();
    EXPECT_EQ(sequence().GetConfigurationError(), "Stage 2 has an unassigned target.");
    rock().SkipTheRock();
    Hit(1);
    EXPECT_TRUE(FutureBreach::IsFutureBreachPt2Finished());
}

TEST_F(Rock, LeadsToTheCreditsAtTheEndOfTheLastRoads) {
    FutureBreach::CompleteFutureBreachPt2();
    ItemInfo& last = *"k_optimized_human"_item;
    GameController::CenterMapOnItem(&last, false);
    Pass(2, 0.05);
    for (ItemInfo* end : {&last, &*"k_human_prosperity"_item}) {
        EXPECT_FALSE(Press("future credits"));
        end->SetOwned(1);
        Pass(1, 0.05);
    }
    ASSERT_TRUE(Press("future credits"));
    EXPECT_TRUE(ui().GetPanelContainer().FindDescendant("Credits"));
}
