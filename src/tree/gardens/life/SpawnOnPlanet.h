#pragma once

#include "core/GameViewID.h"
#include "engine/base/Vector.h"
#include "engine/scene/Component.h"
#include "tree/gardens/life/GardenObject.h"

namespace game {

struct Purchase;

// Fills the water of a garden: one small creature for each that the player owns, up to a limit. It can let all of them
// go and make them again, a few in each frame.
class SpawnOnPlanet final : public engine::Component {
public:
    static constexpr int MAX_ANIMALS = 50;

    struct Kind {
        engine::Ref<ItemInfo> item;
        GardenObject::Look look;
        bool isRooted = false;   // it grows on the ground; the others drift about the spawner
        std::vector<engine::Ref<GardenObject>> units{};
    };

    GameViewID viewID = GameViewID::NONE;
    std::vector<Kind> kinds;
    std::vector<engine::Vector3> groundPnts;   // in the spawner's space

    // It begins empty and torn down, and fills when its garden is shown.
    void Init();
    // Makes what is missing of this item, and answers its newest unit; null if it has none.
    GardenObject* SpawnLife(const ItemInfo& item);
    Kind* KindOf(const ItemInfo& item);   // null for what doesn't live here
    void DespawnAll();
    engine::Routine RespawnAllCR();
    int SpawnedRootCount() const;
    bool IsTornDown() const { return isTornDown; }

    void OnEnable() override { StartRoutine(RespawnAllCR()); }

private:
    void OnItemBought(const Purchase& purchase);
    static bool LacksUnits(const Kind& kind);
    GardenObject& PlaceOnSphere(Kind& kind);

    bool isTornDown = true;
    int populationVersion = 0;   // a respawn stops when this changes
};

}   // namespace game
