/*
 * Builds filters for item effects, joins them and counts what they match among the registered
 * items. The fixture gives each filter test a fresh set of items, so one card with three effects
 * accounts for all the numbers. A separate table sorts the tags of the Beyond.
 */
#include "gallery/rules/EffectFilters.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "gallery/rules/BeyondTags.h"
#include "support/FreshItems.h"

using namespace game;
using namespace game::ItemEffectMatcherUtil;
using enum EffectMetaType;

struct EffectFilters : testing::Test {
    FreshItems items;
};

TEST_F(EffectFilters, AreJoinedAndMultiplied) {
    // Two effects are fish and two are PAYOUT, but only the first is both. The card is owned
    // twice, which decides the multiplier further down.
    ItemInfo& card = ItemInfo::RegisterMe({.type = "card",
                                           .effects = {{"fish", 1, PAYOUT}, {"fish", 1, STANDARD}, {"soup", 1, PAYOUT}},
                                           .startOwned = 2});
    auto count = [](Filter filter) { return ItemEffectMatcher(std::move(filter)).Count(); };
    EXPECT_EQ(count(CreateEffectFilterByTypeId("fish")), 2u);
    EXPECT_EQ(count(CreateEffectFilterMetaType(PAYOUT)), 2u);
    EXPECT_EQ(count(CreateAnd({CreateEffectFilterByTypeId("fish"), CreateEffectFilterMetaType(PAYOUT)})), 1u);
    // A list of no types matches nothing, while joining no conditions lets all three effects
    // through.
    EXPECT_EQ(count(CreateEffectFilterAnyMetaType({})), 0u);
    EXPECT_EQ(count(CreateAnd({})), 3u);

    // The owned amount picks the entry: 2 owned gives table[2], which is 3. One matching item
    // yields 3, and two matching effects of that item yield 3 * 3 = 9.
    const std::array<float, 3> table{1, 2, 3};
    EXPECT_EQ(CalcMultOwned(ItemInfoMatcher(ItemInfoMatcher::MatchAllItems), table), 3);
    EXPECT_EQ(CalcMultOwned(ItemEffectMatcher(CreateEffectFilterByTypeId("fish")), table), 9);

    engine::LogWatch log;
    EffectCounts seen{{&card.effects[0], 3}, {&card.effects[1], 1}};
    CheckForMissing("same", seen, seen);
    EXPECT_EQ(log.Errors(), 0);
    // The second list lacks the first effect, which was seen 3 times. That is one error with a sum
    // of 3.
    CheckForMissing("cards", seen, {{&card.effects[1], 1}});
    EXPECT_EQ(log.Count("cards: mismatches! errors=1, errorSum=3: \n\tfish: PAYOUT, 1"), 1);
}

TEST(BeyondTags, TellKindsOfBodiesFromOtherTags) {
    using enum MetaTag;
    // A tag with a card is also a kind in each row here, but a kind need not have a card.
    struct Case {
        MetaTag tag;
        bool isKind, hasCard;
    };
    for (auto [tag, isKind, hasCard] :
         {Case{BEYOND_HISTORIC, false, false}, Case{BEYOND_SERIES_1, false, false},
          Case{BEYOND_EPIC_TROPHY, false, false}, Case{BEYOND_CELESTIAL, true, false},
          Case{BEYOND_NEUTRON_STAR, true, false}, Case{BEYOND_PLANET, true, true}, Case{BEYOND_TERMINUS, true, true}}) {
        EXPECT_EQ(isBeyondTag(tag), isKind) << int(tag);
        EXPECT_EQ(isBeyondRareTag(tag), hasCard) << int(tag);
    }
}
