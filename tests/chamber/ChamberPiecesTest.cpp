#include <gtest/gtest.h>

#include "chamber/rules/ChamberShape.h"
#include "chamber/singularity/SingularityLevelUpCutscene.h"
#include "chamber/view/ChamberFleet.h"
#include "chamber/view/ChamberView.h"
#include "chamber/view/GlassNode.h"
#include "economy/Calculator.h"
#include "engine/figures/Figure.h"
#include "engine/scene/Scene.h"
#include "items/ItemUnlocks.h"
#include "prestige/engine/ModulePanel.h"
#include "prestige/rules/ResearchChips.h"
#include "support/Goods.h"
#include "support/WholeGame.h"
#include "support/looks/Words.h"
#include "support/worlds/Rebooting.h"
#include "ui/UIManager.h"
#include "ui/hud/HudMeter.h"
#include "ui/hud/UIPopupManager.h"

using namespace game;
using namespace engine;
using enum TerminusNodeState;

namespace {

class ChamberPieces : public WholeGame {
protected:
    ChamberPieces() {
        Open();
        OpenTree();
    }
    GlassNode& AddNode(ChamberGlitches::GlitchRow row = ChamberGlitches::glitchDict()[1]) {
        return GlassNode::AddTo(world().Active().Add("nodes"), row, [this](std::string_view) { return state; });
    }
    TerminusNodeState state = Undiscovered;
};

}   // namespace

TEST_F(ChamberPieces, ANodeKeepsTheLookOfAnEffectUntilThatEnds) {
    GlassNode& node = AddNode();
    node.DecodeEffect();
    node.RefreshPresentation();
    EXPECT_TRUE(node.undiscoveredHolder->IsActive());
    Pass(2.8, 0.1);
    EXPECT_TRUE(node.inProgressHolder->IsActive());
    EXPECT_EQ(node.modelContainer->Scale().x, 3);
    node.EndDecodePreview();
    EXPECT_FALSE(node.inProgressHolder->IsActive());

    node.SetCinematicPresentation(true);
    state = Complete;
    node.RefreshPresentation();
    EXPECT_FALSE(node.completeHolder->IsActive());
    node.SetCinematicPresentation(false);
    EXPECT_TRUE(node.completeHolder->IsActive());

    node.BreakNode();
    node.CrystallizeEffect();
    node.SetCinematicPresentation(false);
    EXPECT_TRUE(node.nullHolder->IsActive());
    EXPECT_FALSE(node.completeHolder->IsActive() || node.modelContainer->IsActive());
}

TEST_F(ChamberPieces, OnlyTheSelectedNodeShowsItsCardAgainWhenItChanges) {
    GlassNode &first = AddNode(), &second = AddNode(ChamberGlitches::glitchDict()[0]);
    first.ShowTooltip();
    second.ShowTooltip();
    std::vector<std::string> shown;
    ScopedConnection watching =
        GameViewMapRoom::OnInfoChanged.Connect([&](ItemInfo* info) { shown.push_back(info->type); });
    state = InProgress;
    for (GlassNode* node : {&first, &second, &second}) node->RefreshPresentation();
    EXPECT_EQ(shown, std::vector<std::string>{"glitch_fish"});
}

TEST_F(ChamberPieces, ANodeWithoutAnItemHoldsTheFallback) {
    EXPECT_TRUE(AddNode({"glitch_fish", "item_nobody_knows", ""}).modelContainer->FindDescendant("fallback"));
}

TEST_F(ChamberPieces, TheFleetSetsItsShardsOnTheSphereAndFliesHome) {
    ChamberFleet& fleet = ChamberFleet::AddTo(world().Active().Add("room"), 3);
    Vector3 home = fleet.nanobotPaths[2].nanobot->Position();
    fleet.PrimeAllNanobots();
    Pass(11, 0.1);
    ASSERT_TRUE(fleet.IsNanobotsFinished());
    EXPECT_LT(glm::distance(fleet.nanobotPaths[2].targetPos->Position(), ChamberShape::FibonacciSphere(33, 16)[2]),
              1e-3);
    EXPECT_LT(glm::distance(fleet.nanobotPaths[2].nanobot->Position(), home), 1e-3);
}

TEST_F(ChamberPieces, ATerminusNodeAdvancesWithoutTouchingTheBank) {
    ItemInfo& node = *"a_buy_speed"_item;
    node.tags.push_back(MetaTag::RE_MODULE);
    node.effects = {{"item_fish"}};
    double threshold = node.cost().d;
    SceneObject& card = TerminusNodePanel::Build(ui().GetPanelContainer());
    RectOf(card).PlaceAt(CENTER, {0, 0}, {200, 245});
    auto& panel = *card.Get<TerminusNodePanel>();
    panel.Init(nullptr, node);
    SceneObject& column = AddRect(ui().GetPanelContainer(), "column").PlaceAt(RIGHT, {0, 0}, {240, 200}).object();
    TerminusMissionHud::AddTo(column);
    auto press = [&] {
        panel.Refresh();
        Tap("advance a_buy_speed");
        return node.owned();
    };

    EXPECT_FALSE(IsWritten(node.DisplayName()));
    MeetNeeds(node);
    SetBits(threshold / 2);
    EXPECT_EQ(press(), 0);
    EXPECT_TRUE(IsWritten(node.DisplayName())) << "its name is known once its needs are met";
    SetBits(threshold);
    EXPECT_EQ(press(), 1);
    node.SetOwned(0);
    panel.Refresh();
    EXPECT_TRUE(panel.TryTriggerItem(Trigger::PRIMARY, true)) << "a controller's press does the same";
    EXPECT_EQ(press(), 1) << "its objective is open";
    "item_fish"_item->SetOwned(1);
    Pass(0.1);
    ASSERT_TRUE(Tap("terminus_node_activate"));
    EXPECT_EQ(node.owned(), 2);
    EXPECT_EQ(Calculator::bank().d, threshold);
    panel.Refresh();
    EXPECT_FALSE(card.IsActive() || column.FindChild("terminus objectives")->IsActive());
}

TEST_F(ChamberPieces, TheLevelUpOfAShardBurstsTenIconsAtMost) {
    SingularityLevelUpCutscene& cutscene = *SingularityLevelUpCutscene::Show(0.2f, 0.4f);
    cutscene.Close(25);
    cutscene.Close(1);
    size_t mostAtOnce = 0;
    for (int frame = 0; frame < 240; ++frame) {
        Frame();
        mostAtOnce = std::max(mostAtOnce, ui().Popups->ActiveCount());
    }
    EXPECT_EQ(mostAtOnce, 6) << "of ten in a second, each of which flies for 0.6 s";
    EXPECT_FALSE(LevelSequence::IsRunning());
}

TEST_F(ChamberPieces, TheLevelsMeterCountsItsPointsAndKeepsAFlashUntilItEnds) {
    OwnTheEngine();
    for (auto [id, owned] : {std::pair("stat_total_player_level", 5),
                             {"stat_level_points", 2},
                             {"stat_bonus_level_points", 1},
                             {"sim_score_entropy", 3},
                             {"sim_score_ideas", 2}})
        ItemInfo::FindItem(id).SetOwned(owned);
    EXPECT_EQ(ResearchChips::Available(), 2);

    Pass(0.1);
    const Image& bar = *ui().object().FindDescendant("level")->Get<HudMeter>()->bar;
    Color atRest = bar.GetColor();
    OnSimScoreUnlockFail.Raise();
    Pass(0.1);
    EXPECT_GT(bar.GetColor().r, 2 * bar.GetColor().g);
    Pass(0.5);
    EXPECT_EQ(bar.GetColor(), atRest);
}
