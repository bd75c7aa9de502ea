/*
 * Keeps a garden's creatures in step with what the player owns. Spawn looks up the group of an
 * item and either makes the units that are missing or finds or shows objects that the garden
 * already has. Made units are recorded in both `spawnedRoots` and `objCount`, which have to change
 * together, because the count decides how many are still missing. Purchases lead to a reveal or to
 * units that grow in, while DespawnAll and RespawnAllCR empty and refill the garden, with
 * `populationVersion` ending a refill that has been overtaken.
 */
#include "tree/gardens/life/SpawnOnPlanet.h"

#include "core/CrashReporter.h"
#include "core/FirstRunVariant.h"
#include "core/GameController.h"
#include "core/MemoryStatsLogger.h"
#include "economy/Calculator.h"
#include "engine/base/EnumNames.h"
#include "engine/base/RandomPlaces.h"
#include "engine/motion/Turns.h"
#include "items/ItemDefs.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "presentation/effects/motion/Movers.h"
#include "rewards/rules/Grants.h"
#include "tree/gardens/life/GardenLandscape.h"
#include "tree/gardens/loading/LoadingFrameBudget.h"
#include "tree/gardens/pieces/SharkAttack.h"
#include "tree/gardens/reveal/Reveal.h"

using namespace engine;

namespace game {

namespace {

// Decides how Spawn treats an item. The first three groups get units of their own, while the last
// two rely on objects that already stand in the garden.
enum class Group { Counted, Flock, Shark, Landscape, Civilisation };

struct Members {
    Group group;
    std::vector<std::string_view> ids;
};
// The ids are compared with `ItemInfo::type` as text, so their spelling has to match exactly.
// Their order is also the order in which Population lists the items and a respawn makes them.
const Members GROUPS[] = {
    {Group::Counted,
     {"item_amino_acid", "item_dna", "item_prokaryotic_cell", "item_eukayoitc_cell", "item_sponge", "item_jelly_fish",
      "item_flat_worm", "item_fish", "item_lizard", "item_mammal", "item_monkey", "item_humen"}},
    {Group::Flock,
     {"item_turtles", "item_crocodillians", "item_lizards", "item_snakes", "item_galliformes", "item_anseriformes",
      "item_paleognathae", "item_neoaves"}},
    {Group::Shark,
     {"item_shark_leopard", "item_shark_tiger", "item_shark_whale", "item_shark_white", "item_shark_hammer",
      "item_shark_megalodon"}},
    {Group::Landscape, {"m_rover", "m_human_expedition", "m_settlement", "m_martian_factory", "m_first_city"}},
    {Group::Civilisation,
     {"tech_money", "tech_science", "tech_economy", "tech_information_technoligy", "tech_philosophy", "tech_mass_media",
      "tech_empire", "tech_emergent_technoligy", "tech_mass_production"}},
};
// Fractions are dropped: 24 owned give no unit, 60 give two, and 125 or more give five.
constexpr int OWNED_FOR_ONE_OF_A_FLOCK = 25, LARGEST_FLOCK = 5;

std::optional<Group> GroupOf(const ItemInfo& item) {
    for (const auto& [group, ids] : GROUPS) {
        if (std::ranges::count(ids, item.type) > 0) return group;
    }
    return {};
}

// Whether the camera stays on the tree after a purchase: one variant of the first minutes keeps a new player there.
bool StaysOnTheTree(const ItemInfo& item) {
    return useFTUERadical_1 &&
           (item.type == "item_amino_acid" || item.type == "item_dna" || item.type == "item_prokaryotic_cell");
}

}   // namespace

void SpawnOnPlanet::Init(bool deferPopulation) {
    // A budget of 0 makes no units but still marks the spawner as torn down if some are missing.
    // The groups that only show existing objects ignore the budget, so they are handled at once
    // even when the rest is deferred.
    for (const ItemInfo* item : Population()) Spawn(*item, deferPopulation ? 0 : NO_LIMIT);
    if (!showsPurchases) return;
    Calculator::OnPurchase.Connect(this, [this](const Purchase& purchase) {
        if (!Holds(*purchase.item)) return;
        OnItemBought(*purchase.item, false, IsNewLife(purchase), DeservesReveal(purchase), purchase.inBackground);
    });
    Grants::OnShark.Connect(this, [this](ItemInfo* shark) {
        // The event may carry no shark. One that lives here is treated as a first purchase.
        if (shark && Holds(*shark))
            OnItemBought(*shark, false, true, DeservesReveal({.item = shark, .isFirstEver = true}));
    });
}

bool SpawnOnPlanet::Holds(const ItemInfo& item) const { return ItemDefs::GetItemView(item) == viewID && GroupOf(item); }

// The land garden begins empty, whatever the player owns.
std::vector<ItemInfo*> SpawnOnPlanet::Population() const {
    std::vector<ItemInfo*> items;
    // Purchases still reach this garden, because Holds doesn't ask Population. The first of them
    // makes all units that are missing by then, not just one.
    if (viewID == GameViewID::GARDEN_LAND) return items;
    for (const Members& members : GROUPS) {
        for (std::string_view id : members.ids) {
            ItemInfo* item = ItemInfo::FindItemOrNull(id);
            if (item && ItemDefs::GetItemView(*item) == viewID) items.push_back(item);
        }
    }
    return items;
}

int SpawnOnPlanet::GetUnitCount(std::string_view itemID) const {
    // Only SpawnHelper counts units, so items of the groups Landscape and Civilisation stay at 0
    // here.
    auto found = objCount.find(itemID);
    return found == objCount.end() ? 0 : found->second;
}

std::vector<GardenObject*> SpawnOnPlanet::FirstOfEachKind() const {
    std::vector<GardenObject*> firsts;
    for (GardenObject* life : object().GetAllInChildren<GardenObject>()) {
        if (std::ranges::find(firsts, life->item, &GardenObject::item) == firsts.end()) firsts.push_back(life);
    }
    return firsts;
}

SceneObject& SpawnOnPlanet::GetQuantumChargeParent() const {
    // Falls back from a random place to the holder itself, and without a holder to the spawner.
    if (!quantumChargeHolder) return object();
    const auto& places = quantumChargeHolder->Children();
    return places.empty() ? *quantumChargeHolder : *engine::random().Pick(places);
}

// -- Making units

SceneObject* SpawnOnPlanet::SpawnLife(const ItemInfo& item) { return Spawn(item, NO_LIMIT); }

SceneObject* SpawnOnPlanet::Spawn(const ItemInfo& item, int budget) {
    std::optional<Group> group = GroupOf(item);
    if (!group || !item.OwnsAnyAmountOf()) return nullptr;
    switch (*group) {
        case Group::Counted: return SpawnHelper(item, item.owned(), MAX_ANIMALS, budget);
        case Group::Flock: return SpawnHelper(item, item.owned() / OWNED_FOR_ONE_OF_A_FLOCK, LARGEST_FLOCK, budget);
        // One shark stands for its kind, however many are owned.
        case Group::Shark: return SpawnHelper(item, 1, 1, budget);
        case Group::Landscape: {
            auto* landscape = object().GetInChildren<GardenLandscape>(Inactive::Include);
            if (!landscape) return nullptr;
            // An item without an object of its own is represented by the whole landscape.
            SceneObject* first = landscape->GetGoFromType(item);
            return first ? first : &landscape->object();
        }
        case Group::Civilisation: break;
    }
    SceneObject* last = nullptr;
    if (!holder) return last;
    for (const auto& work : holder->Children()) {
        // Several children may bear the item's name. All of them are shown, and the last is
        // returned.
        if (work->name == item.type) (last = work.get())->SetActive(true);
    }
    return last;
}

SceneObject* SpawnOnPlanet::SpawnHelper(const ItemInfo& item, double wanted, int most, int budget) {
    // The limit is applied before the conversion, so that a huge owned amount can't overflow the
    // int. With 1000 owned, a limit of 50 and 48 units present, 2 are missing, and a budget of 1
    // makes one of them. If fewer are owned than stand here, nothing is made or removed.
    int missing = int(std::min<double>(wanted, most)) - GetUnitCount(item.type);
    if (missing > 0 && budget == 0) isTornDown = true;
    SceneObject* last = nullptr;
    for (int left = std::min(missing, budget); left > 0; --left) {
        last = &PlaceOnSphere(item);
        spawnedRoots.emplace_back(last);
        ++objCount[item.type];
        // Each fish stands twice in the list, so sharks still choose all of them alike.
        if (item.type == "item_fish") Shark_Attack::fishList->insert(Shark_Attack::fishList->end(), 2, last);
    }
    return last;
}

SceneObject& SpawnOnPlanet::PlaceOnSphere(const ItemInfo& item) {
    ItemInfo& record = ItemInfo::FindItem(item.type);
    auto found = std::ranges::find(kinds, item.type, &Kind::itemID);
    // A copy, because the look is changed for this one unit and then moved away.
    Kind kind = found == kinds.end() ? Kind() : *found;
    // Sharks leave here, so neither the random size nor the reveal settings below apply to them.
    if (GroupOf(item) == Group::Shark) return PlaceShark(record, kind);

    // Without ground points a sponge is placed like any wanderer.
    bool isRooted = item.type == "item_sponge" && !groundPnts.empty();
    // The first few units are larger, so that they are found in a garden that is nearly empty.
    kind.look.size *= float(engine::random().Range(0.8, 1.2)) + 2.5f / float(GetUnitCount(item.type) + 2);
    // A wanderer's object turns its back to where it goes.
    kind.look.yaw = isRooted ? float(engine::random().Range(0, 360)) : 180;
    GardenObject& unit = GardenObject::Add(object(), record, std::move(kind.look));
    if (isRooted) {
        // Sponges spread from the middle, where nothing hides the first ones.
        std::span<const Vector3> taken(groundPnts.data(),
                                       std::min(groundPnts.size(), 8 * (GetUnitCount(item.type) + size_t(1))));
        // The first sponge picks among the first 8 points, the third among the first 24, until all
        // are open. This requires `groundPnts` to be ordered from the middle outwards.
        unit.object().SetPosition(engine::random().Pick(taken) + Y_AXIS * 0.05f);
    } else {
        // The first one is shown from all sides. In the middle, no volcano at the rim hides it.
        bool isFirst = GetUnitCount(item.type) == 0;
        Vector2 home = RandomWithinOne<Vector2>() * spread * (isFirst ? 0.25f : 1.f);
        // What swims in the ocean keeps its depth, or the worm and the fish would stand on their heads.
        bool keepsDepth = viewID == GameViewID::GARDEN_OCEAN;
        unit.object().SetPosition({home.x, keepsDepth ? engine::random().Range(-2.0, 2.5) : 0, home.y});
        Wander& wander = unit.object().Add<Wander>();
        wander.flat = keepsDepth;
        if (!keepsDepth) wander.StartingOffset();
    }
    // A wanderer turns all the time, so the reveal shows it from the front of the garden, not from the wanderer's own
    // front.
    unit.newLifeYRotationOffset = 0;
    unit.useWorldYRotationOffset = true;
    return unit.object();
}

SceneObject& SpawnOnPlanet::PlaceShark(ItemInfo& item, const Kind& kind) {
    SceneObject& unit = object().AddChild("circle of " + item.type);
    unit.SetPosition({0, kind.circleHeight, 0});
    SceneObject& pivot = unit.AddChild("Pivot");
    // Divides by the owned amount, which must not be 0. With 4 owned, the pivot is turned by 90
    // degrees plus a random angle.
    pivot.SetRotation(Euler({0, float(360 / item.owned() + engine::random().Range(0, 360)), 0}));
    MakeCircle(unit, pivot, GardenObject::Add(pivot, item, kind.look).object(), kind.circleRadius);
    // The garden object sits two levels below this root, which is why TryGetNewLifeCutsceneTarget
    // searches the children.
    return unit;
}

void SpawnOnPlanet::RunCircle() {
    for (int i = 0; i < numPoints; ++i) {
        // With 20 points the steps are 18 degrees: point 0 lies at `radiusY` on the far axis,
        // point 5 at `radiusX` on the x axis.
        float angle = glm::radians(360.f) * float(i) / float(numPoints), far = std::cos(angle) * radiusY;
        character.Make(object()).SetPosition({std::sin(angle) * radiusX, vertical ? far : 0, vertical ? 0 : far});
    }
    if (isCircular) radiusY = radiusX;
}

// -- Purchases

void SpawnOnPlanet::OnItemBought(ItemInfo& item, bool cutTo, bool firstPurchase, bool mayReveal, bool isPatient) {
    if (firstPurchase && mayReveal && !StaysOnTheTree(item)) {
        // The references are checked when the reveal calls this, since the spawner or the item may
        // be gone by then. The unit is made in here, so the function must return without spawning.
        auto spawnLife = [self = Ref(this), life = Ref(item)] {
            return self && life ? self->SpawnForReveal(*life) : nullptr;
        };
        return StartReveal(item, viewID, REVEAL_IN_WATER, spawnLife, {.isPatient = isPatient});
    }
    if (cutTo && !StaysOnTheTree(item) && GameController::currentViewID != viewID)
        GameController::LoadView(viewID, &item);
    // SpawnLife appends to the list, so everything from this index on is new. The size is taken
    // after the view is loaded, to leave out units that the loading itself may have added.
    size_t before = spawnedRoots.size();
    SpawnLife(item);
    for (size_t index = before; index < spawnedRoots.size(); ++index)
        TryGetNewLifeCutsceneTarget(spawnedRoots[index].Get())->GrowIn();
}

GardenObject* SpawnOnPlanet::TryGetNewLifeCutsceneTarget(const SceneObject* spawnedLife) {
    return spawnedLife ? spawnedLife->GetInChildren<GardenObject>(Inactive::Include) : nullptr;
}

// Where the garden has room for no more of a kind, the reveal shows one that is there.
GardenObject* SpawnOnPlanet::SpawnForReveal(const ItemInfo& item) {
    // SpawnLife gives null when no unit was missing. The search below sees active creatures only,
    // so the result can still be null.
    if (GardenObject* made = TryGetNewLifeCutsceneTarget(SpawnLife(item))) return made;
    for (GardenObject* life : FirstOfEachKind()) {
        if (life->item == &item) return life;
    }
    return nullptr;
}

void OceanGardenHolder::ListenForTeeth() {
    Calculator::OnItemBought.Connect(this, [this](ItemInfo& item) {
        if (item.type != "item_replace_teeth"_id || !oceanSpawner) return;
        // Kinds that aren't owned or already swim here are skipped by Spawn and SpawnHelper. The
        // search result is used unchecked, so GROUPS must keep its row of sharks.
        for (std::string_view id : std::ranges::find(GROUPS, Group::Shark, &Members::group)->ids)
            oceanSpawner->SpawnLifeShark(ItemInfo::FindItem(id));
    });
}

// -- All creatures at once

void SpawnOnPlanet::DespawnAll() {
    // Stops a respawn that is waiting for its next frame, which would otherwise refill the garden.
    ++populationVersion;
    for (const Ref<SceneObject>& unit : std::exchange(spawnedRoots, {})) {
        if (!unit) continue;
        // Removes both entries of a fish, so that no shark can choose one that is gone.
        std::erase(*Shark_Attack::fishList, unit);
        unit->Destroy();
    }
    // Left as they were, the counts would make a respawn believe that nothing is missing.
    objCount.clear();
    isTornDown = true;
    MemoryStatsLogger::LogPoint(fmt::format("gardenDespawn:{}", NameOf(viewID)));
}

Routine SpawnOnPlanet::RespawnAllCR(std::function<bool()> shouldStop) {
    // Raising the number also ends an older respawn, so that only the latest one goes on.
    int version = ++populationVersion;
    if (isTornDown) CrashReporter::Breadcrumb("garden", "respawn_start", NameOf(viewID));
    std::vector<ItemInfo*> population = Population();
    // References instead of plain pointers, because an item may vanish while the routine waits
    // between frames.
    for (const Ref<ItemInfo>& item : std::vector<Ref<ItemInfo>>(population.begin(), population.end())) {
        // Repeats until a pass adds nothing. With 3 owned and none present, the count goes to 1, 2
        // and 3, and a fourth pass ends the loop. Items that are never counted get exactly one
        // pass.
        for (int before = -1; item && GetUnitCount(item->type) != before;) {
            while (!LoadingFrameBudget::HasTimeLeft()) co_await NextFrame();
            // Checked after the wait, as anything may have changed in the frames between. Leaving
            // here keeps `isTornDown` as it is, so an unfinished refill still counts as torn down.
            if (populationVersion != version || (shouldStop && shouldStop()) || !item) co_return;
            before = GetUnitCount(item->type);
            Spawn(*item, 1);
        }
    }
    // A visit that found the garden intact logs nothing.
    if (std::exchange(isTornDown, false)) MemoryStatsLogger::LogPoint(fmt::format("gardenRespawn:{}", NameOf(viewID)));
}

}   // namespace game
