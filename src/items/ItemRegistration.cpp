#include "items/ItemRegistration.h"

#include "core/Room.h"
#include "economy/PriceSets.h"
#include "items/ItemDefs.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "items/ItemSprites.h"

namespace game {

namespace {

using Filter = bool (*)(const ItemDefinition&);

// Bars and cards of the other simulations pay into the main one.
bool IsBarOrCard(const ItemDefinition& item) {
    return item.nodeType == NodeType::PROGRESS_BAR || item.nodeType == NodeType::MANAGER;
}

// Upgrades of the reality engine that help wherever one plays, and what is sold for Varadodiz.
bool WorksEverywhere(const ItemDefinition& item) {
    using enum EffectMetaType;
    for (EffectMetaType effect :
         {TIME_FLUX_MAX, NANOBOT, VARADODIZ_DRIP_CAPACITY, VARADODIZ_DRIP_TIME, UNLOCK_RIDUVI_DRIP})
        if (item.ContainsEffect(effect)) return true;
    return item.category == CategoryType::STORE && item.baseCost.c > 0;
}

void Register(const ItemRows& rows) {
    for (const ItemDefinition& item : rows) ItemInfo::RegisterMe(item);
}

// The items of a tree belong to its simulation, whether they say so or not.
void RegisterTree(const std::string& tree, SimulationOrigin simulation, Filter filter = nullptr) {
    for (const ItemDefinition& item : LoadedItemRows("trees/" + tree)) {
        if (filter && !filter(item)) continue;
        ItemInfo& registered = ItemInfo::RegisterMe(item);
        if (item.origin == SimulationOrigin::Invalid) registered.origin = simulation;
    }
}

}   // namespace

void RegisterItems(SimulationOrigin simulation, const std::string& event) {
    using enum SimulationOrigin;
    ItemInfo::Clean(true);
    switch (simulation) {
        case Invalid: break;
        case MainSimulation:
            RegisterTree("main", MainSimulation);
            Register(ItemDefs::GetMainDefs());
            Register(ItemDefs::GetTagDefs());
            Register(ItemDefs::GetMetaDefs());
            RegisterTree("dinosaurs", Dinosaurs, IsBarOrCard);
            RegisterTree("beyond", Beyond, IsBarOrCard);
            PriceSets::ImportNewPrices();
            break;
        case Dinosaurs:
            RegisterTree("dinosaurs", Dinosaurs);
            Register(ItemDefs::GetMetaDefs());
            Register(ItemDefs::GetDinoAchievementDefs());
            RegisterTree("main", MainSimulation, WorksEverywhere);
            break;
        case Beyond:
            RegisterTree("beyond", Beyond);
            Register(ItemDefs::GetMetaDefs());
            SuppressSpriteForRuntimeProjection(*"a_neutrino_relic"_item);
            Register(ItemDefs::GetBeyondAchievementDefs());
            RegisterTree("main", MainSimulation, WorksEverywhere);
            break;
        case Event:
            Register(LoadedItemRows("events/items.txt"));
            if (!event.empty()) Rooms::CallAll(&Room::addEventItems, event);
            Register(ItemDefs::GetMetaDefs());
            Register(ItemDefs::GetTagDefs());
            RegisterTree("main", MainSimulation, WorksEverywhere);
            break;
    }
    OverwriteSpriteIndexes();
}

}   // namespace game
