#include "beyond/starbox/Stars.h"
#include "rewards/boxes/LootBoxController.h"
#include "rewards/boxes/LootboxCutsceneBeyond.h"
#include "stores/cards/CardFace.h"
#include "support/WholeGame.h"
#include "support/looks/WellDrawn.h"
#include "support/looks/Words.h"
#include "support/worlds/Cards.h"

using namespace engine;

namespace game {
namespace {

class StarBox : public WholeGame {
protected:
    StarBox() {
        StartProgram();
        world().Load("gallery stars");
        Pass(0.2);
    }
    static Stars& Star() { return *static_cast<LootboxCutsceneBeyond&>(*PrizeCutsceneBase::currentPrizeCutscene).star; }
    void Grant(const char* id) {
        PrizeQueue::GrantBox(id);
        Pass(1);
    }
};

TEST_F(StarBox, IsTappedThroughItsPhasesAndShowsWhatWasCredited) {
    for (const char* id : {"yellow_dwarf", "s2_blue_giant"}) {
        SCOPED_TRACE(id);
        Grant(id);
        double copies = AllCopies();
        EXPECT_FALSE(Press("skip"));
        for (int i = 0; i < 6; ++i) Press("prize");
        EXPECT_EQ(Star().Phase(), 0);   // taps between two phases don't count

        PassUntil([] { return Press("prize"), Star().WasOpened(); });
        PassUntil([] { return Press(UIBasePanel::ActivePanel() ? "reward" : "prize"), !PrizeQueue::IsWaiting(); });
        EXPECT_EQ(AllCopies(), copies);
    }
}

TEST_F(StarBox, TellsOfItsStar) {
    Grant("s2_blue_giant");
    PassUntil([] { return Press("prize"), FindLoadedObject("star data") != nullptr; });
    Pass(6);
    const SceneObject* facts = FindLoadedObject("star data");
    ASSERT_TRUE(facts);
    EXPECT_GT(AlphaOf(*facts), 0.9f);
    EXPECT_NE(WordsOn(*facts).find("light years away"), std::string::npos) << WordsOn(*facts);
}

TEST_F(StarBox, ARedDwarfCanBeSkippedToItsSummary) {
    Grant("red_dwarf");
    ASSERT_TRUE(Tap("skip"));
    EXPECT_FALSE(UIBasePanel::ActivePanel());
    Pass(1.4);
    EXPECT_GT(Star().Phase(), 0);
    ASSERT_TRUE(Tap("reward"));
    Pass(1);
    EXPECT_FALSE(LootBoxController::IsInCutscene());
}

TEST_F(StarBox, WhoeverHasSeenEnoughTakesTheRestAtOnce) {
    Grant("s2_blue_giant");
    PassUntil([] { return Press("prize"), Star().WasOpened(); });
    Pass(1);
    EXPECT_FALSE(Press("claim_all"));   // the cards come with another tap
    Press("prize");
    Pass(1);
    ASSERT_TRUE(Tap("claim_all"));
    EXPECT_TRUE(IsWritten("What you found"));
    ASSERT_TRUE(Tap("reward"));
    Pass(1);
    EXPECT_FALSE(LootBoxController::IsInCutscene());
}

TEST_F(StarBox, ANewCardComesFaceDownAndIsTurnedByATap) {
    ASSERT_TRUE(Tap("new card"));
    Pass(0.6);
    CardFace& face = *ui().object().GetInChildren<CardFace>();
    EXPECT_TRUE(face.IsFaceDown());
    Tap("prize");
    Pass(1.6);
    EXPECT_FALSE(face.IsFaceDown());
    Pass(0.5);
    EXPECT_TRUE(IsWritten("1 / 1") && face.art->object().IsActiveInScene());
    Tap("prize");
    Pass(0.5);
    EXPECT_FALSE(PrizeQueue::IsWaiting());
}

TEST(StarCatalogue, GivesEachBoxAStarOfItsGroup) {
    for (auto [id, group] :
         {std::pair{"pebble", 0}, {"universe_rank_up", 1}, {"s2_red_dwarf_b", 3}, {"s2_blue_giant", 5}})
        EXPECT_EQ(StarDatabase_Lootbox::Loaded().GetStarDataForID(id).type, group) << id;

    LogWatch log;
    StarDatabase_Lootbox stars;
    stars.LoadFromCSV(
        "Name,Luminosity L,Solar Mass M,Distance (LY),Absolute Magnitude,Type,Spectral Class,Notes\n"
        "Far,1,,\"1,000\",04.20,1,G2,x\nBroken,1,1,1,1,,G2,x\n");
    EXPECT_EQ(log.Errors(), 1);
    EXPECT_EQ(stars.GetStarDataForID("blue_giant").distance, "1,000");
}

TEST(StarCatalogue, CallsStarsOfOneClassTheSameAndHasThemInOneGroup) {
    std::map<std::string, std::pair<std::string, int>> classes;
    for (const LootboxStarData& star : StarDatabase_Lootbox::Loaded().lootboxStarData) {
        std::pair said(star.Kind(), star.type);
        EXPECT_EQ(said, classes.emplace(star.spectralType, said).first->second) << star.starName;
    }
}

TEST(StarCatalogue, TellsAStarsKindByItsClassAndMagnitude) {
    for (auto [letter, magnitude, kind] : {std::tuple{"B", "11", "s_dwarf_white"},
                                           {"M", "12", "s_dwarf_red"},
                                           {"M", "16", "s_dwarf_brown"},
                                           {"K", "-2", "s_giant"},
                                           {"O", "-6", "s_super_giant"},
                                           {"G", "4.8", "s_lootbox_main"},
                                           {"M", "", "s_lootbox_main"}})
        EXPECT_EQ((LootboxStarData{.starAbsMagnitude = magnitude, .spectralType = letter}.Kind()), kind);
}

}   // namespace
}   // namespace game
