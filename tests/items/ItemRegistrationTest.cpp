#include "items/ItemRegistration.h"

#include <gmock/gmock.h>

#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"

using namespace game;

TEST(ItemRegistration, EverySimulationHasWhatBelongsToThePlayer) {
    using enum SimulationOrigin;
    for (SimulationOrigin simulation : {MainSimulation, Dinosaurs, Beyond}) {
        SCOPED_TRACE(engine::NameOf(simulation));
        RegisterItems(simulation);
        EXPECT_FALSE("stat_total_player_level"_item->IsErrorItem());
        EXPECT_EQ("effect_entropy_mult"_item->IsErrorItem(), simulation != MainSimulation);
        EXPECT_EQ("ac_trex_1"_item->IsErrorItem(), simulation != Dinosaurs);
        EXPECT_EQ("ab_sol_1"_item->IsErrorItem(), simulation != Beyond);
    }
}

TEST(ItemRegistration, TheTreeComesFirst) {
    RegisterItems(SimulationOrigin::MainSimulation);
    auto place = [](std::string_view id) {
        return std::ranges::find(ItemInfo::items(), id, [](const auto& entry) { return entry.first; }) -
               ItemInfo::items().begin();
    };
    EXPECT_LT(place("item_dna"), place("item_click_ideas"));
    EXPECT_LT(place("item_click_ideas"), place("effect_idle"));
    EXPECT_LT(place("effect_idle"), place("stat_currency"));
    EXPECT_EQ(ItemInfo::FindItem("item_dna").origin, SimulationOrigin::MainSimulation);
}
