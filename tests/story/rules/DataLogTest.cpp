#include "story/rules/DataLog.h"

#include <gmock/gmock.h>

#include "chamber/rules/FutureBreach.h"
#include "economy/Calculator.h"
#include "engine/pictures/Sprite.h"
#include "engine/system/Resources.h"
#include "items/ItemLiterals.h"
#include "prestige/rules/RealityReboot.h"
#include "story/DataLogUI.h"
#include "support/Goods.h"
#include "support/WholeGame.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"

using namespace engine;
using namespace game;
using LocalizedUiText::Get;
using testing::ElementsAre, testing::HasSubstr, testing::StartsWith;

namespace {

class TheLog : public WholeGame {
protected:
    static std::vector<std::string> Texts(const char* table = "logs/main") {
        std::vector<std::string> texts;
        for (const DataLog::Block& block : DataLog::Read(*resources().Data(table)))
            if (!block.text.empty()) texts.push_back(block.text);
        return texts;
    }
    static bool Tells(const char* term, const char* table = "logs/main") {
        return std::ranges::any_of(Texts(table),
                                   [&](const std::string& text) { return text.find(Get(term)) != text.npos; });
    }
};

}   // namespace

TEST_F(TheLog, OfANewPlayerHasTheSoupEntropyAndTheWelcome) {
    OpenWithoutScene();
    EXPECT_THAT(Texts(), ElementsAre(Get("ach_primordial_soup"), HasSubstr("<sprite=0>"), Get("sty_chap_begins"),
                                     StartsWith(Get("ach_welcome") + "\n\n" + Get("w_intro1") + " ")));
    "item_dna"_item->dVar4 = 1;   // in an earlier run
    EXPECT_TRUE(Tells("sty_m_dna"));
}

TEST_F(TheLog, FollowsTheBreachRemarkByRemark) {
    OpenWithoutScene();
    "stat_future_breach_progress"_item->progress = 2;
    std::vector<std::string> texts = Texts();
    texts.resize(4);
    EXPECT_THAT(texts, ElementsAre(Get("w_the_end"), Get("k_future_breach_2"), Get("k_future_breach_1"),
                                   Get("ach_primordial_soup")));
    "stat_future_breach_progress"_item->SetOwned(1);
    EXPECT_TRUE(Tells("k_future_breach_4"));
    EXPECT_TRUE(Tells("k_new_tc_4"));
}

TEST_F(TheLog, TellsHowTheResearchGoesThroughoutALife) {
    OpenWithoutScene();
    auto buy = [&](const char* id) {
        ItemInfo& item = ItemInfo::FindItem(id);
        MeetNeeds(item);
        Calculator::GivePayment(item.cost() * 2.0);
        EXPECT_TRUE(Calculator::BuyItem(item)) << id;
    };
    auto reboot = [] {
        AssendReset::BigResetWithoutTransition();
        AssendReset::RebootUniverse();
    };
    const std::pair<std::string_view, std::function<void()>> LIFE[] = {
        {"sty_status_normal", [] {}},
        {"sty_status_processing", [&] { buy("item_brain_50"); }},
        {"sty_status_normal", reboot},   // a young world, in which nothing thinks
        {"sty_status_accel", [&] { buy("tech_information_technoligy"); }},
        {"sty_status_accel", reboot},
        {"sty_status_iteration", FutureBreach::CompleteFutureBreachPt1},
        {"sty_status_newinfo", FutureBreach::CompleteFutureBreachPt2},
        {"sty_status_caution", [&] { buy("k_agi"); }},
        {"sty_status_waiting", [&] { buy("t_mars_colony"); }},
        {"sty_status_waiting", reboot},
    };
    for (const auto& [status, happens] : LIFE) {
        happens();
        Pass(2);
        EXPECT_EQ(DataLog::StatusTerm(), status);
    }
}

TEST_F(TheLog, OfTheBeyondClosesAChapterWithTheNextRankAndTheLastByItsOwnRule) {
    OpenWithoutScene(SimulationOrigin::Beyond);
    for (const char* term : {"s_story_rank30_middle_1", "s_story_rank29_outro_1"}) localization().Set(term, term);
    "stat_beyond_rank"_item->SetOwned(29);
    EXPECT_FALSE(Tells("s_story_rank29_outro_1", "logs/beyond"));
    "stat_beyond_rank"_item->SetOwned(30);
    EXPECT_TRUE(Tells("s_story_rank29_outro_1", "logs/beyond"));
    ItemInfo::FindItem("s_cmb").SetOwned(9);
    EXPECT_FALSE(Tells("s_story_rank30_middle_1", "logs/beyond"));
    ItemInfo::FindItem("s_cmb").SetOwned(10);
    EXPECT_TRUE(Tells("s_story_rank30_middle_1", "logs/beyond"));
    EXPECT_EQ(DataLog::StatusTerm(), "sty_status_normal");
    localization().Reset();
}

TEST_F(TheLog, OfTheDinosaursGrowsAtItsEndWithTheRank) {
    OpenWithoutScene(SimulationOrigin::Dinosaurs);
    "stat_dino_rank"_item->SetOwned(36);
    std::vector<DataLog::Block> notes = DataLog::OfThisSimulation();
    EXPECT_EQ(notes.front().text, Get("sty_chap_life"));
    EXPECT_EQ(notes[notes.size() - 2].text, Get("sty_d_rank36"));
}

// Whatever is missing is an error in the log, and fails the test.
TEST_F(TheLog, HasWordsAndPicturesForAllThatItTells) {
    OpenWithoutScene();
    for (auto& [id, item] : ItemInfo::items())
        if (!item->IsErrorItem()) item->SetOwned(100);
    for (const char* table : {"logs/main", "logs/dinosaurs", "logs/beyond"}) {
        DataLog::Check(*resources().Data(table));
        for (const DataLog::Block& block : DataLog::Read(*resources().Data(table)))
            if (!block.icon.empty()) FindSprite(block.icon);
    }
    ExpectError("the term sty_m_nothing has no text");
    DataLog::Check(DataFile::Parse("when reached item_dna\n\ttext sty_m_dna | sty_m_nothing", "log"));
}

TEST_F(TheLog, OpensBesideTheAchievements) {
    Open();
    OpenTree();
    ui().ShowPanel("ui/UIAchievement");
    Pass(0.6);
    ASSERT_TRUE(Tap("w_datalog"));
    auto* page = ui().GetPanelContainer().GetInChildren<DataLogUI>();
    ASSERT_TRUE(page);
    EXPECT_TRUE(page->object().FindDescendant("chapter"));
    const Label& heading = *page->object().Parent()->FindDescendant("head")->GetInChildren<Label>();
    EXPECT_EQ(heading.Text(), Get("w_datalog"));
    size_t lines = page->object().GetAllInChildren<Label>().size();
    localization().OnLanguageChanged.Raise();
    Pass(0.1);
    EXPECT_EQ(page->object().GetAllInChildren<Label>().size(), lines) << "the log is told once, in any language";
    ASSERT_TRUE(Tap("w_datalog"));
    EXPECT_FALSE(page->object().FindDescendant("chapter"));
    EXPECT_EQ(heading.Text(), Get("achievements_title"));
}
