#include "prestige/rules/UpgradeTexts.h"

#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "items/ItemRegistration.h"
#include "prestige/rules/UpgradeStatsStrings.h"
#include "support/FreshItems.h"
#include "support/Goods.h"
#include "support/Stage.h"
#include "support/looks/WithoutMarkup.h"
#include "text/CurrencyTexts.h"

using namespace game;
using enum EffectMetaType;
using Type = UpgradeStatsStrings::upgradeType;
using Part = UpgradeStatsStrings::upgradeSubType;

namespace {

class UpgradeTexts : public Stage {
protected:
    FreshItems items;

    std::string Tooltip(std::string id, Effect effect, double owned) {
        return WithoutMarkup(UpgradeStatsStrings::GetRealityEngineTooltip(Goods(
            {.type = std::move(id), .category = CategoryType::ASCENSION, .effects = {effect}, .startOwned = owned})));
    }
};

}   // namespace

TEST_F(UpgradeTexts, SayWhatAnUpgradeGivesNow) {
    Goods({.type = "soup",
           .origin = SimulationOrigin::MainSimulation,
           .tags = {MetaTag::PRIMORDIAL_SOUP},
           .startOwned = 1200,
           .baseIncomeRate = Cry::MakeA(1)});
    struct Case {
        const char* id;
        Effect effect;
        double owned;
        const char* text;
    };
    for (auto [id, effect, owned, text] : {
             Case{"a_entropy_doubler_3", {"", 1, ENTROPY_MULT}, 0, "All entropy ×2"},
             Case{"a_entropy_adder_1",
                  {"", 0.5, ENTROPY_MULT},
                  3,
                  "All entropy +0.5× for each step. Yours so far: ×2.5"},
             Case{"a_entropy_adder_2", {"", 0.5, ENTROPY_MULT}, 0, "All entropy +0.5× for each step. Yours so far: ×1"},
             Case{"a_idea_tap_custom",
                  {"", 0.02, IDEA_TAP_PERCENT_MULT},
                  0,
                  "Each click also brings +2% of a second's ideas (<sprite=1>0/s). Yours so far: +0"},
             Case{"a_primordial_capacitor_2",
                  {"", 0.01, ENTROPY_GAIN},
                  2,
                  "All entropy +0.01× for each generator in the soup (1,200). Yours so far: ×25"},
             Case{"a_compiler_compression_1",
                  {"", 0.07, ENTROPY_COMPILER_REDUCTION},
                  2,
                  "From the eleventh fill on, metabit canisters need -7% for each step. Yours so far: -14%"},
             Case{"a_compiler_compression_2",
                  {"", 0.07, ENTROPY_COMPILER_REDUCTION},
                  0,
                  "From the eleventh fill on, metabit canisters need -7% for each step. Yours so far: 0%"},
             Case{"a_varadodiz_speed_1", {"", 2, VARADODIZ_DRIP_TIME}, 1, "The synthesizer's time: -2 hours"},
             Case{"a_entropy_kickstarter",
                  {"", 10000, ENTROPY_MULT},
                  0,
                  "Entropy and ideas at the start of each run: +10,000 each"},
             Case{"a_idea_boost_by_time_6", {"", 1, IDEA_MULT}, 0, "All ideas ×2"},
             Case{"a_entropy_timechamber_max_increase_0", {"", 1}, 2, "Limit of entropy time chambers +1×"},
             Case{"a_metabit_timechamber_max_increase_0", {"", 1}, 2, "Limit of metabit time crystals +4×"},
             Case{"a_value", {"", 1}, 1, "Shows which generator adds most to your income, and sorts by it"},
             Case{"a_nanobot_7", {"", 1, NANOBOT}, 0, "One more nanobot joins the others"},
             Case{"a_nanobot_tap_speed_1", {"", 0.5, NANOBOT}, 3, "Clicks a second: +0.5. From this tile: 1.5/s"},
             Case{"a_nanobot_of_old", {"", 1, NANOBOT}, 0, ""},
             Case{"a_unheard_of", {"", 1}, 1, ""},
         }) {
        SCOPED_TRACE(id);
        EXPECT_EQ(Tooltip(id, effect, owned), text);
    }
}

TEST_F(UpgradeTexts, UpgradesThatNoTreeHasYetHaveTheirStrengthAndTheirWords) {
    Goods({.type = "stat_total_entropy_bit_fill_count", .startOwned = 3});
    Goods({.type = "stat_total_idea_bit_fill_count", .startOwned = 2});
    Goods({.type = "item_legs",
           .origin = SimulationOrigin::MainSimulation,
           .category = CategoryType::RESEARCH,
           .startOwned = 1});
    struct Case {
        const char* id;
        Stat stat;
        EffectMetaType kind;
        double value;
        const char* text = "";
    };
    using enum Stat;
    for (auto [id, stat, kind, value, text] :
         {Case{"a_idle_4", entropyMultiplier, ENTROPY_MULT, 6}, Case{"a_idle_4", ideaMultiplier, IDEA_MULT, 6},
          Case{"a_speed_2", entropyMultiplier, ENTROPY_MULT, 1, "All entropy +0.5× for each step. Yours so far: ×1"},
          Case{"a_speed_3", entropyMultiplier, ENTROPY_MULT, 1, "Metabits +0.5× for each step. Yours so far: ×1"},
          Case{"a_click_pow_9", entropyMultiplier, ENTROPY_MULT, 2},
          Case{"a_entropy_multiplier_1", entropyMultiplier, ENTROPY_MULT, 2},
          Case{"a_entropy_converter_3", EntrobitMultiplier, ENTROPY_BITS_MULT, 8,
               "Metabits ×1.5 for each metabit canister filled in this run (3). Yours so far: ×8"},
          Case{"a_entropy_converter_4", Stat::SimulationSpeed, SIMULATION_SPEED, 4},
          Case{"a_entropy_converter_5", Stat::SimulationSpeed, SIMULATION_SPEED, 4},
          Case{"a_entropy_converter_6", Stat::SimulationSpeed, SIMULATION_SPEED, 4},
          Case{"a_entropy_allNode_capacitor_0", entropyMultiplier, ENTROPY_MULT, 2.25, "All entropy"},
          Case{"a_tick_multiplier_0", entropyMultiplier, ENTROPY_MULT, 2.25,
               "Sets the reality engine's time token earning power to ×0.5."}}) {
        SCOPED_TRACE(id);
        const ItemInfo& upgrade =
            Goods({.type = id, .category = CategoryType::ASCENSION, .effects = {{"", 0.5, kind}}, .startOwned = 2});
        upgradeStats().MarkStale();
        EXPECT_EQ(upgradeStats().GetMultiplierValue(stat, upgrade, upgrade.effects[0]), value);
        std::string words = WithoutMarkup(UpgradeStatsStrings::GetRealityEngineTooltip(upgrade));
        EXPECT_TRUE(*text ? words.starts_with(text) : words.empty()) << words;
    }
}

TEST_F(UpgradeTexts, ATimeChamberShowsHowFarItIs) {
    TimeManager::instance().totalTimeCurSim = engine::Duration::Seconds(1800);
    EXPECT_EQ(Tooltip("a_entropy_boost_by_time_0", {"", 1, ENTROPY_TIME_GAIN}, 1),
              "All entropy grows while this run lasts, for up to 1h. Yours so far: ×3.000 / 5.000");
    TimeManager::instance().totalTimeCurSim = engine::Duration::Seconds(3600);
    upgradeStats().MarkStale();
    EXPECT_EQ(Tooltip("a_entropy_boost_by_time_0", {"", 1, ENTROPY_TIME_GAIN}, 1),
              "All entropy grows while this run lasts, for up to 1h. Yours so far: ×5 / 5");
}

TEST_F(UpgradeTexts, EveryUpgradeOfTheRealityEngineHasOne) {
    RegisterItems(SimulationOrigin::MainSimulation);
    for (auto& [id, item] : ItemInfo::items())
        if (item->category == CategoryType::ASCENSION) item->SetOwned(2);
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->category != CategoryType::ASCENSION || item->effects.empty() || item->nodeType == NodeType::NONE)
            continue;   // modules and research chips stand in panels of their own
        std::string text = UpgradeStatsStrings::GetRealityEngineTooltip(*item);
        EXPECT_FALSE(text.empty()) << id;
        EXPECT_EQ(text.find('{'), text.npos) << id << ": " << text;
        EXPECT_EQ(text.find("99999"), text.npos) << id << " counts in wholes: " << text;
    }
}

TEST_F(UpgradeTexts, AnAmountFollowsItsOwnCurrency) {
    RegisterItems(SimulationOrigin::MainSimulation);
    ItemInfo& pond = Goods({.type = "pond", .startOwned = 1, .baseIncomeRate = Cry::MakeA(1000)});
    ItemInfo& school = Goods({.type = "school", .startOwned = 1, .baseIncomeRate = Cry::MakeB(1000)});
    std::vector<const ItemInfo*> upgrades;
    for (auto& [id, item] : ItemInfo::items())
        if (item->category == CategoryType::ASCENSION) item->SetOwned(2), upgrades.push_back(item);
    auto texts = [&upgrades] {
        Calculator::SetRateCache();
        std::vector<std::string> all;
        for (const ItemInfo* upgrade : upgrades) all.push_back(UpgradeStatsStrings::GetRealityEngineTooltip(*upgrade));
        return all;
    };
    for (auto [generator, icon] : {std::pair(&pond, entropyText), {&school, ideaText}}) {
        std::vector<std::string> before = texts();
        generator->baseIncomeRate = generator->baseIncomeRate * 50.0;
        std::vector<std::string> after = texts();
        int changed = 0;
        for (size_t i = 0; i < upgrades.size(); ++i) {
            if (after[i] == before[i]) continue;
            ++changed;
            EXPECT_NE(after[i].find(icon), std::string::npos) << "changes with " << icon << ": " << after[i];
        }
        EXPECT_GT(changed, 0) << icon;
    }
}

TEST_F(UpgradeTexts, AStatisticListsWhatIsInIt) {
    Goods({.type = "a_weak", .title = "Weak", .effects = {{"", 0.5, ENTROPY_MULT}}, .startOwned = 1});
    Goods({.type = "a_strong", .title = "Strong", .effects = {{"", 1, ENTROPY_MULT}}, .startOwned = 2});
    Goods({.type = "a_other", .title = "Other", .effects = {{"", 1, ENTROPY_MULT}}});
    UpgradeStatsStrings::Columns columns = UpgradeStatsStrings::GetUpgradeStrings(Type::entropyGen, Part::multiple);
    EXPECT_EQ(WithoutMarkup(columns.left), "All entropy\nStrong (2)\nWeak\n");
    EXPECT_EQ(WithoutMarkup(columns.right), "×6\n×4\n×1.5\n");
    EXPECT_EQ(UpgradeStatsStrings::GetUpgradeStrings(Type::entropyGen, Part::speed).left, "");

    for (int type = 0; type <= int(Type::currentSimStats); ++type) {
        for (int part = 0; part <= int(Part::ideabitMultiple); ++part) {
            auto [left, right] = UpgradeStatsStrings::GetUpgradeStrings(Type(type), Part(part));
            EXPECT_EQ(std::ranges::count(left, '\n'), std::ranges::count(right, '\n')) << type << " " << part;
        }
    }
}
