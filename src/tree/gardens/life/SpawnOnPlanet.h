#pragma once

#include "core/GameViewID.h"
#include "engine/base/Vector.h"
#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "tree/gardens/life/GardenObject.h"

namespace game {

// Fills a garden with creatures that come in numbers: a small one for each that the player owns, up to a limit; a shark
// of each kind; the rows of Mars. The spawner can let all its creatures go and make them again, a few in each frame.
class SpawnOnPlanet final : public engine::Component {
public:
    // Distance and height of the camera for objects without a camera target.
    static constexpr float defaultFollowDist = 20, defaultFollowViewHeight = 4.5f;

    // The look of an item's units. An item without a kind has its own figure.
    struct Kind {
        std::string itemID;
        GardenObject::Look look;
        float circleRadius = 5, circleHeight = 0;   // the circle in which a shark swims
    };

    GameViewID viewID = GameViewID::NONE;
    int MAX_ANIMALS = 50;
    std::vector<Kind> kinds;
    bool showsPurchases = false;               // otherwise state managers do
    float spread = 0;                          // how far from the spawner creatures that wander have their homes
    std::vector<engine::Vector3> groundPnts;   // where sponges grow, in the spawner's space
    // The holder's children are hidden until the player owns the item after which each is named.
    engine::Ref<engine::SceneObject> holder;
    engine::Ref<engine::SceneObject> quantumChargeHolder;   // its children are the places where a charge may appear
    float quantumChargeScale = 0.22f;

    // With `deferPopulation` no creature is made yet, and the spawner counts as emptied until it makes them.
    void Init(bool deferPopulation);
    // Makes the creatures of an item that are still missing. Returns the last creature that was made, or another object
    // that stands for the item; null if there is none.
    engine::SceneObject* SpawnLife(const ItemInfo& item);
    void SpawnLifeShark(const ItemInfo& item) { SpawnLife(item); }
    // `mayReveal` is false for a purchase that nobody watches, and `isPatient` is for one that wasn't made by hand.
    void OnItemBought(ItemInfo& item, bool cutTo, bool firstPurchase, bool mayReveal = true, bool isPatient = false);
    static GardenObject* TryGetNewLifeCutsceneTarget(const engine::SceneObject* spawnedLife);

    bool Holds(const ItemInfo& item) const;               // whether the item lives here, owned or not
    std::vector<GardenObject*> FirstOfEachKind() const;   // only creatures that can be seen
    int GetUnitCount(std::string_view itemID) const;
    int SpawnedRootCount() const { return int(spawnedRoots.size()); }
    engine::SceneObject& GetQuantumChargeParent() const;

    bool IsTornDown() const { return isTornDown; }
    void DespawnAll();
    engine::Routine RespawnAllCR(std::function<bool()> shouldStop = {});

    // A ring of copies of `character`, for laying out a garden by hand.
    engine::Template character;
    int numPoints = 20;
    float radiusX = 0, radiusY = 0;
    bool isCircular = false, vertical = true;

    // Gifts change what the player owns without a purchase, so each visit looks for missing creatures.
    void OnEnable() override { StartRoutine(RespawnAllCR()); }

    // --- For tests and tools

    void RunCircle();

private:
    static constexpr int NO_LIMIT = std::numeric_limits<int>::max();

    std::vector<ItemInfo*> Population() const;
    engine::SceneObject* Spawn(const ItemInfo& item, int budget);
    engine::SceneObject* SpawnHelper(const ItemInfo& item, double wanted, int most, int budget);
    engine::SceneObject& PlaceOnSphere(const ItemInfo& item);
    engine::SceneObject& PlaceShark(ItemInfo& item, const Kind& kind);
    GardenObject* SpawnForReveal(const ItemInfo& item);

    std::vector<engine::Ref<engine::SceneObject>> spawnedRoots;   // the oldest first
    std::map<std::string, int, std::less<>> objCount;
    bool isTornDown = false;
    int populationVersion = 0;   // a respawn stops when this changes
};

// Brings the sharks into the ocean once the player buys their teeth.
class OceanGardenHolder final : public engine::Component {
public:
    engine::Ref<SpawnOnPlanet> oceanSpawner;

    void ListenForTeeth();
};

}   // namespace game
