#include "support/players/Reach.h"

#include <gtest/gtest.h>

#include "beyond/rules/Constellations.h"
#include "core/GameScene.h"
#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "events/rules/EventSchedule.h"
#include "items/Badge_Info.h"
#include "items/ItemCards.h"
#include "items/ItemMatchers.h"
#include "items/ItemRows.h"
#include "items/ItemTiles.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/PrimaryMissionController.h"
#include "save/SaveSystem.h"
#include "stores/rules/Artifacts.h"
#include "stores/rules/ModuleShelf.h"

namespace game {

namespace {

// Whether a store sells what the item needs, or what that needs in turn.
bool WaitsForAStore(const ItemInfo& item) {
    return std::ranges::any_of(item.required, [](const Req& req) {
        const ItemInfo& needed = ItemInfo::FindItem(req.id);
        return !req.OpensLock() && (needed.category == CategoryType::STORE || WaitsForAStore(needed));
    });
}

bool IsSoldHere(const ItemInfo& item) {
    bool isOfEngine = item.category == CategoryType::ASCENSION;
    return item.origin == GameScene::Simulation() && HasTile(item) && item.nodeType != NodeType::MANAGER &&
           (item.IsSoldInTree() || isOfEngine);
}

void ExpectChaptersToBeDone() {
    for (const MissionsV2::Mission* mission : primaryMissions()->Unit().AllMissions())
        EXPECT_TRUE(mission->collected) << "the mission " << mission->id << " is never done";
}

// A late rank of the dinosaurs can be left without two missions. Its last three are for those who like a challenge; of
// any other, the player has done a good part.
bool IsWithinReach(const Mission& mission, const Rank& rank) {
    constexpr size_t CHALLENGES = 3, LEAST_MISSIONS = 10;
    constexpr double GOOD_PART = 0.2;
    if (mission.complete) return true;
    size_t count = rank.missions.size(), place = size_t(&mission - rank.missions.data());
    return GameScene::IsDinosaurSim() && count >= LEAST_MISSIONS &&
           (place + CHALLENGES >= count || mission.earned >= mission.reqAmount * GOOD_PART);
}

void ExpectRanksToBeDone() {
    int number = 0;
    for (const Rank& rank : MissionController::GetMissionController()->rankRule) {
        ++number;
        for (const Mission& mission : rank.missions)
            EXPECT_TRUE(IsWithinReach(mission, rank))
                << "the mission on " << mission.reqItemId.Id() << " of rank " << number << " is never done";
    }
}

// Rare and epic cards come by chance, and the first card of the dinosaurs with a prestige.
void ExpectCardsToBeWon() {
    for (const ItemInfo* card : ItemInfoCacher::SelectItemsOfNodeType(NodeType::MANAGER))
        if (IsCommonCardMetatype(*card))
            EXPECT_TRUE(card->OwnsAnyAmountOf()) << "the card " << card->type << " is never won";
}

// Asks for the badges of past events: the present one goes on, and others have yet to come.
void ExpectBadgesToBeWon(const std::map<std::string, double>& firstHad) {
    int won = 0;
    for (const Badge_Info::Badge& badge : Badge_Info::LoadedDatabase().badgeInfos) {
        const ItemRows& tree = LoadedItemRows("events/" + badge.eventID + "/tree.txt");
        bool wasThere = std::ranges::any_of(tree, [&](auto& item) { return firstHad.contains(item.type); });
        if (!wasThere || badge.eventID == LteServer::lte()->id) continue;
        EXPECT_GT(badge.Level(), 0) << "the badge " << badge.itemId << " is never won";
        ++won;
    }
    EXPECT_GT(won, 30);
}

// A single thing that takes more than a third of all savings is priced by mistake.
bool IsWithinMeans(const ItemInfo& item) {
    return 3 * item.baseCost.c <= Calculator::bank().c &&
           (Artifacts::CostsVaradodiz(item) || item.baseCost.a * 3 <= Artifacts::GetDurireItemInfo().BigOwned());
}

void ExpectStoresToBeWithinReach() {
    auto ask = [](const ItemInfo& item) {
        if (item.OwnsAnyAmountOf()) return;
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
        ASSERT_TRUE(SaveSystem::SaveBeforeLeaving());
        Simulation::Start(world);
        for (auto& [id, item] : ItemInfo::items())
            if (IsSoldHere(*item) && !WaitsForAStore(*item))
                EXPECT_TRUE(item->OwnsAnyAmountOf() || firstHad.contains(id)) << id << " is never had";
        if (world == MainSimulation)
            ExpectChaptersToBeDone(), ExpectStoresToBeWithinReach(), ExpectBadgesToBeWon(firstHad);
        else ExpectRanksToBeDone(), ExpectCardsToBeWon();
        if (world != SimulationOrigin::Beyond) continue;
        for (const ItemInfo* constellation : Constellations::All())
            EXPECT_FALSE(constellation->locked()) << constellation->type << " never shows";
    }
}

}   // namespace game
