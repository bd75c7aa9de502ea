/*
 * Switches the price set as a remote setting, a new registration and a save would, and reads the
 * price of one item after each step. The chosen set is static and outlives the registry.
 */
#include "economy/PriceSets.h"

#include <gtest/gtest.h>

#include "items/ItemRegistration.h"
#include "save/SavedValue.h"
#include "support/FreshItems.h"

using namespace game;
using enum PriceSets::PricingSet;

namespace {

// Looks the item up at every call, because RegisterItems may have put another one in its place.
double PriceOfEarth() { return ItemInfo::FindItem("item_earth").baseCost.a.ToDouble(); }

}   // namespace

TEST(PriceSets, ReplacePricesUntilTheOldOnesAreChosenAgain) {
    FreshItems items;
    RegisterItems(SimulationOrigin::MainSimulation);
    double before = PriceOfEarth();
    PriceSets::UpdateFromRemote("1");
    EXPECT_EQ(PriceSets::GetSet(), TEST_A);
    double after = PriceOfEarth();
    EXPECT_LT(after, before);
    for (const char* nonsense : {"7", "-1", "many", ""}) PriceSets::UpdateFromRemote(nonsense);
    EXPECT_EQ(PriceSets::GetSet(), TEST_A);

    RegisterItems(SimulationOrigin::MainSimulation);
    EXPECT_EQ(PriceOfEarth(), after) << "a new registry has them, too";
    engine::OrderedMap<std::string, std::string> save;
    SavedValueBase::WriteAll(save);
    EXPECT_EQ(*save.Find("pricingSet"), "TEST_A");
    PriceSets::Choose(DEFAULT);
    EXPECT_EQ(PriceOfEarth(), before);
    SavedValueBase::ReadAll(save);
    EXPECT_EQ(PriceOfEarth(), after);
    // The choice would outlast this test, and others expect the default prices.
    PriceSets::Choose(DEFAULT);
}
