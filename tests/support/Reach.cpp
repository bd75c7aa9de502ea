/*
 * Goes through the main simulation, the dinosaurs and the Beyond in turn, and fails the test for
 * what a player could not get there. Missions and stores are asked about only in the main
 * simulation, constellations only in the Beyond. The checks read the global items and bank, so
 * they hold for whichever simulation was started last.
 */
#include "support/Reach.h"

#include <gtest/gtest.h>

#include "beyond/rules/Constellations.h"
#include "core/GameScene.h"
#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "items/ItemTiles.h"
#include "missions/rules/PrimaryMissionController.h"
#include "save/SaveSystem.h"
#include "stores/rules/Artifacts.h"
#include "stores/rules/ModuleShelf.h"

namespace game {

namespace {

// One such requirement is enough. The item is then left out of the check of each world, and in the
// stores it may be locked without failing.
bool WaitsForAStore(const ItemInfo& item) {
    return std::ranges::any_of(item.required, [](const Req& req) {
        return ItemInfo::FindItem(req.id).category == CategoryType::STORE && !req.OpensLock();
    });
}

bool IsSoldHere(const ItemInfo& item) {
    bool isOfEngine = item.category == CategoryType::ASCENSION;
    return item.origin == GameScene::Simulation() && HasTile(item) && item.nodeType != NodeType::MANAGER &&
           (item.IsSoldInTree() || isOfEngine);
}

void ExpectMissionsToBeDone() {
    for (const MissionsV2::Mission* mission : primaryMissions()->Unit().AllMissions())
        EXPECT_TRUE(mission->collected) << "the mission " << mission->id << " is never done";
}

// A single thing that takes more than a third of all savings is priced by mistake.
bool IsWithinMeans(const ItemInfo& item) {
    // With 300 in the bank, a cost of 100 passes and one of 101 fails.
    return 3 * item.baseCost.c <= Calculator::bank().c &&
           (Artifacts::CostsVaradodiz(item) || item.baseCost.a * 3 <= Artifacts::GetDurireItemInfo().BigOwned());
}

void ExpectStoresToBeWithinReach() {
    auto ask = [](const ItemInfo& item) {
        if (item.OwnsAnyAmountOf()) return;
        // For an empty list all_of is true, so an item without requirements counts as unlocked.
        EXPECT_TRUE(std::ranges::all_of(item.required, &Req::OpensLock) || WaitsForAStore(item))
            << item.type << " stays locked";
        EXPECT_TRUE(IsWithinMeans(item)) << item.type << " is too dear";
    };
    for (const ModuleShelf& shelf : {ModuleShelf::OneTime(), ModuleShelf::Stackable()})
        for (const StoreTable::ModuleRow& row : shelf.Rows())
            for (const StoreTable::Module& module : row.modules) ask(ItemInfo::FindItem(module.id));
    for (bool isCubeStore : {false, true})
        for (const ItemInfo* item : Artifacts::Listed(isCubeStore)) ask(*item);
}

}   // namespace

void ExpectEverythingWithinReach(const std::map<std::string, double>& firstHad) {
    using enum SimulationOrigin;
    for (SimulationOrigin world : {MainSimulation, Dinosaurs, SimulationOrigin::Beyond}) {
        // A failed save leaves the function here, before another simulation replaces the one that
        // wasn't saved.
        ASSERT_TRUE(SaveSystem::SaveBeforeLeaving());
        Simulation::Start(world);
        // What is no longer owned still passes if its id is in firstHad.
        for (auto& [id, item] : ItemInfo::items())
            if (IsSoldHere(*item) && !WaitsForAStore(*item))
                EXPECT_TRUE(item->OwnsAnyAmountOf() || firstHad.contains(id)) << id << " is never had";
        if (world == MainSimulation) ExpectMissionsToBeDone(), ExpectStoresToBeWithinReach();
        if (world != SimulationOrigin::Beyond) continue;
        for (const ItemInfo* constellation : Constellations::All())
            EXPECT_FALSE(constellation->locked()) << constellation->type << " never shows";
    }
}

}   // namespace game
