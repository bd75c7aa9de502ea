#include "game/GardenLoader.h"

#include "economy/Calculator.h"
#include "engine/scene/Template.h"
#include "game/LoadingFrameBudget.h"
#include "game/Preloader.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"

using namespace engine;

namespace game {

std::span<const GardenLoader::Garden> GardenLoader::GardenLoadOrder() {
    using enum GameViewID;
    static constexpr Garden GARDENS[] = {
        {GARDEN_MICRO, "garden/GardenMicro"},
        {GARDEN_OCEAN, "garden/GardenOcean", "item_primordial_soup"_id},
        {GARDEN_LAND, "garden/GardenLand"},
        {GARDEN_MAN, "garden/GardenAncientCiv20", "item_tetropods"_id},
        {GARDEN_ATOMIC, "garden/GardenAtom", "item_brain_50"_id},
        {GARDEN_MOON, "garden/GardenMoon", "k_reusable_rocket"_id},
        {GARDEN_MARS, "garden/GardenMars", "tech_mass_production"_id},
        {GARDEN_SINGULARITY, "garden/GardenSingularity", "tech_mass_production"_id, "achievement_singularity"_id},
        {GARDEN_SIMULACRUM, "garden/GardenSimulacrum"},
    };
    return GARDENS;
}

namespace {

bool IsOwned(const char* id) { return ItemInfo::FindItem(id).OwnsAnyAmountOf(); }

// One without a template isn't in the game yet.
bool IsOpen(const GardenLoader::Garden& garden) {
    if (Calculator::isAscending || !Template::Has(garden.path)) return false;
    if (*garden.preventLoadAch && IsOwned(garden.preventLoadAch)) return false;
    return !*garden.loadOnKey || IsOwned(garden.loadOnKey);
}

const GardenLoader::Garden* Find(GameViewID id) {
    auto gardens = GardenLoader::GardenLoadOrder();
    auto found = std::ranges::find(gardens, id, &GardenLoader::Garden::gardenId);
    return found == gardens.end() ? nullptr : &*found;
}

}   // namespace

void GardenLoader::OnCreate() {
    // What the player has just opened comes first.
    Calculator::OnItemBought.Connect(this, [this](ItemInfo& item) {
        for (const Garden& garden : GardenLoadOrder()) {
            if (item.type == garden.loadOnKey && IsOpen(garden)) QueueGardenLoad(garden, true);
        }
    });
}

void GardenLoader::InitiateGardenLoad() {
    for (const Garden& garden : GardenLoadOrder()) {
        if (IsOpen(garden)) QueueGardenLoad(garden, false);
    }
}

bool GardenLoader::Want(GameViewID id) {
    const Garden* garden = Find(id);
    if (!garden || !IsOpen(*garden)) return false;
    QueueGardenLoad(*garden, true);
    return true;
}

void GardenLoader::LoadGardenNow(GameViewID id) {
    const Garden* garden = Find(id);
    if (garden && Template::Has(garden->path)) Load(*garden);
}

void GardenLoader::QueueGardenLoad(const Garden& garden, bool prioritize) {
    if (loaded.contains(garden.gardenId)) return;
    auto place = std::ranges::find(gardenLoadQueue, &garden);
    if (place != gardenLoadQueue.end() && !prioritize) return;
    if (place != gardenLoadQueue.end()) gardenLoadQueue.erase(place);
    gardenLoadQueue.insert(prioritize ? gardenLoadQueue.begin() : gardenLoadQueue.end(), &garden);
    if (!loading.IsRunning()) loading = StartRoutine(LoadQueuedGardens());
}

Routine GardenLoader::LoadQueuedGardens() {
    co_await NextFrame();
    while (!gardenLoadQueue.empty() && !Calculator::isAscending) {
        if (Preloader::bLoadComplete && LoadingFrameBudget::HasTimeLeft()) {
            const Garden& next = *gardenLoadQueue.front();
            gardenLoadQueue.erase(gardenLoadQueue.begin());
            Load(next);
        }
        co_await NextFrame();
    }
}

void GardenLoader::Load(const Garden& garden) {
    if (loaded.insert(garden.gardenId).second) OnGardenLoaded.Raise(Template::Find(garden.path).Make(object()));
}

}   // namespace game
