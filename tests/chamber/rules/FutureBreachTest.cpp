#include "chamber/rules/FutureBreach.h"

#include <gmock/gmock.h>

#include "economy/Calculator.h"
#include "prestige/rules/AscensionCanisters.h"
#include "prestige/rules/RealityReboot.h"
#include "support/Goods.h"
#include "support/WholeGame.h"
#include "support/worlds/Experiment.h"
#include "tree/nodes/TileState.h"

using namespace game;

namespace {

class Breach : public WholeGame {
protected:
    Breach() { OpenWithoutScene(); }

    void Restart() {
        Frame();
        Kill();
        OpenWithoutScene();
    }
    static void Buy(std::string_view id, bool byNanobots = false) {
        ItemInfo& item = ItemInfo::FindItem(id);
        MeetNeeds(item);
        Calculator::GivePayment(item.cost());
        ASSERT_TRUE(Calculator::BuyItem({.item = &item, .sound = false, .inBackground = byNanobots})) << id;
    }
    static void Reboot() {
        AssendReset::BigResetWithoutTransition();
        AscensionCanisters::PayForLastRun();
        AssendReset::RebootUniverse();
    }
};

}   // namespace

TEST_F(Breach, TheExperimentGrowsWithWhatWasReachedAndWaitsForTheChapters) {
    for (const char* id : {"item_amino_acid", "item_dna", "item_prokaryotic_cell", "item_eukayoitc_cell", "item_sponge",
                           "item_jelly_fish", "item_flat_worm", "item_fish", "item_lizard", "item_mammal",
                           "item_monkey", "tech_survival", "item_humen", "tech_production"})
        ItemInfo::FindItem(id).dVar4 = 1;
    "tech_culture"_item->SetOwned(1);   // given, and never bought
    EXPECT_EQ(FutureBreach::GetFutureBreachProgress(), 41);
    "tech_emergent_technoligy"_item->SetOwned(1);
    EXPECT_EQ(FutureBreach::GetFutureBreachProgress(), 85);
    ReachTheEmergentNodes();
    EXPECT_EQ(FutureBreach::GetFutureBreachProgress(), 99);
    FinishTheExperiment();
    EXPECT_EQ(FutureBreach::GetFutureBreachProgress(), 100);
    EXPECT_TRUE(primaryMissions()->IsValidationReady());
}

TEST_F(Breach, FourPurchasesBringARemarkEachAlsoAcrossReboots) {
    std::vector<int> remarks;
    engine::ScopedConnection listening = FutureBreach::OnRemark.Connect([&](int step) { remarks.push_back(step); });
    for (const char* id : {"k_spaceplane", "tech_biotech", "k_clean_energy"}) Buy(id);
    Buy("k_brain_computer_interface", true);
    EXPECT_THAT(remarks, testing::ElementsAre(1, 2)) << "nobody worries about the nanobots";
    Reboot();
    Restart();
    for (const char* id : {"k_spaceplane", "k_clean_energy", "tech_machine_learning"}) Buy(id);
    EXPECT_THAT(remarks, testing::ElementsAre(1, 2, 3, 4));
}

TEST_F(Breach, TheChamberStaysBrokenUntilPartOneIsSaved) {
    FutureBreach::Crash();
    Restart();
    EXPECT_TRUE(AssendReset::pendingBrokenChamber);
    EXPECT_FALSE(FutureBreach::IsPostFutureBreach());

    FutureBreach::CompleteFutureBreachPt1();
    Restart();
    EXPECT_TRUE(FutureBreach::IsPostFutureBreach());
    EXPECT_FALSE(AssendReset::pendingBrokenChamber);
    EXPECT_TRUE(AssendReset::pendingNanobotTutorial);
    EXPECT_EQ(Calculator::GetMainSimPrestigeCount(), 1);
}

TEST_F(Breach, TheFutureStaysOpenThroughRebootsAndRestarts) {
    "k_spaceplane"_item->SetOwned(1);
    EXPECT_EQ(TileStateOf(*"t_space_station"_item), TileState::Hidden);
    FutureBreach::CompleteFutureBreachPt2();
    EXPECT_FALSE("t_space_station"_item->locked());
    EXPECT_EQ(TileStateOf(*"t_commercial_space"_item), TileState::ToCome);
    EXPECT_EQ(TileStateOf(*"k_reusable_rocket"_item), TileState::Hidden);
    Reboot();
    EXPECT_TRUE("item_the_future"_item->OwnsAnyAmountOf());
    Restart();
    EXPECT_TRUE("item_the_future"_item->OwnsAnyAmountOf());
    EXPECT_EQ(Singularity::Level(), 1);
}

TEST(BreachTaps, ComeBackFromAnyPercentage) {
    struct Case {
        double percent;
        int goal, taps;
    };
    for (auto [percent, goal, taps] : {Case{37.5, 100, 37},
                                       {100.0 / 30 * 7, 30, 7},
                                       {-5, 100, 0},
                                       {std::nan(""), 100, 0},
                                       {250, 100, 100},
                                       {50, 0, 0}})
        EXPECT_EQ(FutureBreach::GetRestoredClickCount(percent, goal), taps) << percent << " % of " << goal;
}
