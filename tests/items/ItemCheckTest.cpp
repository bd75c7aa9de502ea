/*
 * Checks that an id used in code but defined nowhere is reported with "the code" as its asker, and
 * that a defined one is not.
 */
#include "items/ItemCheck.h"

#include <gmock/gmock.h>

#include "items/ItemLiterals.h"

using namespace game;
using testing::Contains;
using testing::Not;

namespace {

// Never called: that an id stands in the code is enough.
[[maybe_unused]] double Unused() { return "stat_misspelt"_item->owned() + "stat_dino_rank"_item->owned(); }

// The matcher copies the views, not the text, so pass literals.
auto IsFor(std::string_view id, std::string_view who) {
    return testing::Truly([=](const UndefinedItem& item) { return item.id == id && item.askedBy == who; });
}

}   // namespace

TEST(ItemCheck, FindsIdsThatNobodyDefines) {
    std::vector<UndefinedItem> undefined = FindUndefinedItems();
    EXPECT_THAT(undefined, Contains(IsFor("stat_misspelt", "the code")));
    EXPECT_THAT(undefined, Not(Contains(IsFor("stat_dino_rank", "the code"))));
}
