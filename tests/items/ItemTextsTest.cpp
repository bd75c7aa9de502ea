/*
 * Compares the texts that players read about items, letter by letter and with their markup:
 * effects of cards and generators, names, descriptions, missing needs and trophy tooltips. The
 * fixture sets short English terms of its own, so that the expected strings depend on how a text
 * is put together and not on the wording of the shipped language. Many texts also depend on the
 * current simulation, which is global, so those tests set it before they ask. The last two tests
 * use no fixture and read the language as it is.
 */
#include <gtest/gtest.h>

#include "items/CardTexts.h"
#include "items/ItemEffectText.h"
#include "items/ItemNeeds.h"
#include "items/ItemRegistration.h"
#include "items/TrophyTexts.h"
#include "support/FreshItems.h"
#include "support/looks/Speaking.h"

using namespace game;
using enum EffectMetaType;
using enum SimulationOrigin;

namespace {

class ItemTexts : public testing::Test {
protected:
    // The members are built before this body runs, so the terms are set on top of the English that
    // is already in place. A test may set further terms, or replace these, before it asks for a
    // text.
    ItemTexts() {
        for (auto [term, text] : {
                 std::pair{"item_fish", "Fish"},
                 {"w_sec", "sec"},
                 {"times_speed", "{0} speed"},
                 {"times_payout", "{0} payout"},
                 {"times_discount", "{0} discount"},
                 {"d_auto1", "Automated"},
                 {"card_taps_gain", "{0} gains"},
                 {"card_taps_gain_share", "{0} gains {1}"},
                 {"more_from_fossil_taps", "{0} Fossil tap"},
                 {"w_fossil_tap", "Fossil tap"},
                 {"s_tap_dust", "Stardust tap"},
                 {"w_idle_income", "of income"},
                 {"d_incPay", "Raises {0}."},
                 {"d_incPay2", "Raises all."},
                 {"d_incSpeed", "Faster."},
                 {"s_epic_speed_effect_2", "Faster {0}."},
                 {"stype_celestial_body", "bodies"},
                 {"stype_star", "stars"},
                 {"effect_automate_target", "Runs {0}."},
                 {"effect_automate_speed_target", "Runs {0} fast."},
                 {"ui_zero_bank", "Empties!"},
             }) {
            localization().Set(term, text);
        }
        // The effects in the tests below point at this item by its type, and its coloured name
        // appears in their texts.
        ItemInfo::RegisterMe({.type = "item_fish"});
    }

    // Members are destroyed in reverse order, so the language goes first and the items after it.
    FreshItems items;
    Speaking english{"en"};
};

}   // namespace

TEST_F(ItemTexts, OfCardsSayWhatTheyDoNowAndNext) {
    struct Case {
        EffectMetaType kind;
        SimulationOrigin simulation;
        double owned;
        bool showChange;
        const char* text;
    };
    constexpr const char* FISH = "<color=#f9dc6a>Fish</color>";
    // The factors follow from the number owned. A STANDARD card automates with the first and
    // doubles the speed from the second on, so 3 owned give 2 * 2 = 4. A PAYOUT card doubles with
    // the first already, so 2 owned give 4 and the next would give 8. With showChange the next
    // factor follows in blue, but not where nothing is owned yet. The same kind can name its
    // target, a whole group or nothing at all, depending on the simulation.
    for (auto& [kind, simulation, owned, showChange, expected] : {
             Case{STANDARD, Event, 0, false, "Runs @."},
             Case{STANDARD, Event, 1, true, "Runs @. <b>×1 <sprite=7> <color=#3bc6e3>×2</color> speed\n</b>"},
             Case{STANDARD, Event, 3, false, "Runs @ fast. <b>×4 speed\n</b>"},
             Case{PAYOUT, Event, 0, true, "Raises @.\n"},
             Case{PAYOUT, Beyond, 2, true, "Raises @.\n<b>×4 <sprite=7> <color=#3bc6e3>×8</color> payout\n</b>"},
             Case{PAYOUT_EPIC, Dinosaurs, 1, false, "Raises all.  <b>×1.5\n</b>"},
             Case{SPEED_EPIC, Beyond, 1, false, "Faster <color=#f9dc6a>bodies</color>. <b>×2 speed\n</b>"},
             Case{SPEED_EPIC, Dinosaurs, 0, false, "Faster."},
             Case{CLICK_RARE, Dinosaurs, 1, false, "<b><color=#bea0ff>Fossil tap</color></b> gains <b>+40%</b>"},
             Case{CLICK_RARE, Beyond, 0, false, "<b><color=#bea0ff>Stardust tap</color></b> gains"},
             Case{CLICK_RARE, Event, 5, false, " of income"},
             Case{DINO_PRESTIGE, Dinosaurs, 2, true, "Raises all.  <b>×1.5 <sprite=7> <color=#3bc6e3>×2</color>\n</b>"},
             Case{PAYOUT_RARE, Beyond, 0, false, "Raises <color=#f9dc6a>stars</color>.\n<b>×1 payout\n</b>"},
             Case{ZERO_BANK, Event, 0, false, "\n <color=red>Empties!</color>"},
         }) {
        SCOPED_TRACE(fmt::format("{} in {}, {} owned", engine::NameOf(kind), engine::NameOf(simulation), owned));
        GameScene::SetSimulation(simulation);
        std::string text = expected;
        // The @ in an expected text stands for the coloured name of the fish. One is replaced, so
        // a case can hold no more than one.
        if (size_t at = text.find('@'); at != text.npos) text.replace(at, 1, FISH);
        // The same card serves all the cases; the effect's kind and the number owned are what
        // change.
        ItemInfo card({.type = "s_solar_winds",
                       .nodeType = NodeType::MANAGER,
                       .effects = {{"item_fish", 1, kind}},
                       .startOwned = owned});
        EXPECT_EQ(GetEffectText(card, showChange, true), text);
    }
}

TEST_F(ItemTexts, OfCardPanelsPreviewTheFirstLevelAndEndWithTheLast) {
    GameScene::SetSimulation(Dinosaurs);
    auto lines = [](EffectMetaType kind, double owned, bool showChange) {
        return GetCardEffectStrings(ItemInfo({.effects = {{"", 1, kind}}, .startOwned = owned}), showChange);
    };
    using Lines = std::vector<std::string>;
    // With none owned the panel shows what the first level would give, in grey, or in blue when
    // the change is asked for.
    EXPECT_EQ(lines(PAYOUT, 0, false), Lines{"<b><color=#525252>×2 payout</color></b>"});
    EXPECT_EQ(lines(PAYOUT, 0, true), Lines{"<b><color=#3bc6e3>×2 payout</color></b>"});
    // 19 doublings make 524288 and the twentieth makes 1048576. Level 20 is the last, so the line
    // after this one expects no next value even though the change is asked for.
    EXPECT_EQ(lines(PAYOUT, 19, true), Lines{"<b>×524288 <sprite=7> <color=#3bc6e3>×1048576</color> payout</b>"});
    EXPECT_EQ(lines(PAYOUT, 20, true), Lines{"<b>×1048576 payout</b>"});
    EXPECT_EQ(lines(STANDARD, 1, false), Lines{"Automated"});
    // The first level automates and the second doubles the speed, in a string of its own. The
    // outer parentheses keep the macro from taking the comma between the strings as the end of its
    // argument.
    EXPECT_EQ(lines(STANDARD, 2, false), (Lines{"Automated", "<b>×2 speed</b>"}));
    EXPECT_EQ(lines(DISPATCH_DISCOUNT, 1, true), Lines{"<b><color=#3bc6e3>×3 discount</color></b>"});
    EXPECT_EQ(lines(CLICK_RARE, 1, false), Lines{"<b>+40% Fossil tap</b>"});
}

TEST_F(ItemTexts, OfGeneratorsAndBarsCountWhatTheyEarn) {
    localization().Set("generator_gives", "Produces {0}");
    localization().Set("generators_give", "{0} producing {1}");
    localization().Set("d_earn", "Earns {0} every {1}");
    ItemDefinition fish{
        .type = "item_fish", .category = CategoryType::UPGRADE, .startOwned = 2, .baseIncomeRate = Cry::MakeA(5)};
    // The first line tells what one generator earns, 5 a second, and the second what both earn
    // together, 2 * 5 = 10.
    EXPECT_EQ(GetEffectText(ItemInfo(fish), false, true),
              "Produces <color=white><b><sprite=0>5</b></color>/sec\n"
              "<b><color=#f9dc6a>×2</color></b> producing <color=white><b><sprite=0>10</b></color>/sec");

    GameScene::SetSimulation(Dinosaurs);
    fish.nodeType = NodeType::PROGRESS_BAR;
    // For a progress bar this is the length of a round in seconds, so 90 is shown as 1m 30s. The
    // amount covers both that are owned.
    fish.dVar3 = 90;
    EXPECT_EQ(GetEffectText(ItemInfo(fish), false, true),
              "Earns <color=white><b><sprite=0>10</color></b> every <color=white><b>1m 30s</color></b>");
}

TEST_F(ItemTexts, NamesComeFromTheLanguageOrTheItem) {
    // No term exists for this type yet, so the item's own title and description are shown. Further
    // down the same object is asked again after the terms were set, and must answer with them
    // instead of what it said before.
    ItemInfo& plain = ItemInfo::RegisterMe({.type = "item_new", .title = "New", .description = "Brand new."});
    EXPECT_EQ(plain.DisplayName(), "New");
    EXPECT_EQ(plain.Description(), "Brand new.");
    localization().Set("told_elsewhere", "Somebody large.");
    // A description can itself be the name of a term, and is then looked up.
    EXPECT_EQ(ItemInfo({.type = "y", .description = "told_elsewhere"}).Description(), "Somebody large.");
    localization().Set("item_new", "Translated");
    localization().Set("item_new_desc", "Told well.");
    EXPECT_EQ(plain.DisplayName(), "Translated");
    EXPECT_EQ(plain.Description(), "Told well.");
    EXPECT_EQ(ItemInfo({.type = "x", .displayType = "item_new"}).DisplayName(), "Translated");
    // A counter tells nothing about itself, although item_new_desc has a text by now.
    EXPECT_EQ(ItemInfo({.type = "item_new", .category = CategoryType::STAT}).Description(), "");
    // The number at the end of the type is written in Roman numerals, 20 as XX.
    ItemInfo numbered({.type = "a_entropy_tap_20", .category = CategoryType::ASCENSION});
    EXPECT_TRUE(numbered.DisplayName().ends_with(" XX")) << numbered.DisplayName();
}

TEST_F(ItemTexts, OfAchievementsTellWhatTheyWereGivenFor) {
    ItemInfo& first = ItemInfo::RegisterMe({.type = "ach_first_fish", .category = CategoryType::ACHIEVEMENT});
    // The asterisk parts one term into two texts: the description before it and the explanation
    // after it. The asterisk itself appears in neither.
    localization().Set("ach_first_fish_desc", "It swims.*Your first fish");
    EXPECT_EQ(first.Description(), "It swims.");
    EXPECT_EQ(first.Explanation(), "Your first fish");

    // An achievement for a number of things tells that number, which is in its table.
    ItemInfo& many = ItemInfo::RegisterMe({.type = "ac_fish_5", .category = CategoryType::ACHIEVEMENT});
    EXPECT_EQ(many.Explanation(), "Fish × 1,000");
}

// The item that a store entry opens may stand in the tree of another simulation.
TEST_F(ItemTexts, OfStoreEntriesTellWhatTheyOpen) {
    GameScene::SetSimulation(MainSimulation);
    // The entry is built from its type, category and tag alone, so what it opens and what it
    // boosts must be found from the type.
    auto describe = [](std::string entry) {
        return ItemInfo({.type = std::move(entry), .category = CategoryType::STORE, .tags = {MetaTag::STORE_NODE}})
            .Description();
    };
    EXPECT_EQ(describe("store_sea_pen"), "New in the tree: Sea Pen\nEntropy ×1.25");
    EXPECT_EQ(describe("store_volcano"), "New in the tree: Volcano\nDinosaur speed ×1.5");
    EXPECT_EQ(describe("store_voyager_1"),
              "New in the tree: Voyager 1\n<color=#e7a4da>Oort cloud</color>: production ×2\n"
              "It also looks back once, at a pale blue dot.");
    // A description of the entry's own replaces the whole generated text. The boost then goes into
    // the sentence as a phrase, and no longer as the line with ×1.5.
    localization().Set("store_volcano_desc", "With it, the ash {boost}.");
    EXPECT_EQ(describe("store_volcano"), "With it, the ash makes dinosaurs 1.5 times as fast.");
}

TEST(ItemNeeds, AreNamedWhenAGlitchIsOpenFromAnEarlierRun) {
    FreshItems items;
    Speaking english{"en"};
    RegisterItems(MainSimulation);
    // The glitch is made owned directly while what leads to it isn't, so the needs have to be
    // worked out and named with that gap in place.
    ItemInfo::FindItem("glitch_turtle").SetOwned(1);
    EXPECT_EQ(GetMissingNeeds(ItemInfo::FindItem("item_shells")), "Needs Reptiles first.");
    EXPECT_EQ(GetMissingNeeds(ItemInfo::FindItem("store_sputnik")),
              "Needs Simulation Level, Space Race, Satellites first.")
        << "its lock level has no name";
}

TEST(TrophyTexts, SpeakOfAKindOrOfEverything) {
    FreshItems items(Beyond);
    Speaking english{"en"};
    // The first trophy is for one kind of body, named by its tag, and gets a sentence with the
    // factor behind it. The id "all" gets a wording of its own.
    EXPECT_EQ(GetBeyondTrophyTooltip({"BEYOND_MOON", 5, PAYOUT_EPIC}),
              "Raises the payout of every <sprite=43><color=#fdc645>moon</color>. ×5");
    EXPECT_EQ(GetBeyondTrophyTooltip({"all", 3, SPEED_EPIC}),
              "<color=yellow>Everything in the Beyond</color>: speed ×3");
}
