#pragma once

#include "engine/base/Event.h"

namespace game {

class ItemInfo;

// Where a press on a mission takes the player.
class MissionRouting {
public:
    // Follows a mission that counts what the player does. False for a mission that asks for an item.
    static bool TryRouteMissionPress(std::string_view key);
    // Shows the way to an item, and its row in the store once it can be bought.
    static void LeadTo(ItemInfo& target);
    static void HideCards();   // they would hide the tile that the player is led to
    // Shows an item in photo mode. False while there is none to be photographed.
    static bool TryPhotograph(ItemInfo& subject);

    // The player should be led to this item in photo mode, or to a quantum charge.
    inline static engine::Event<ItemInfo&> OnPhotoWanted;
    inline static engine::Event<> OnQuantumChargeWanted;
};

// Lights the tiles from what the player can work on now up to a target, one after the other.
class BreadcrumbTrailEffect final : public engine::Component {
public:
    static constexpr size_t maxTrail = 8;

    static void ShowTrail(ItemInfo& target, bool sonarOnLast = false);
    static std::vector<ItemInfo*> GetTrailPath(ItemInfo& target);
    void StopTrail();

    void OnCreate() override { instance = this; }
    void OnDisable() override { StopTrail(); }

private:
    engine::Routine PingPath(std::vector<engine::Ref<ItemInfo>> path, bool sonarOnLast);
    void PlayEffect(const ItemInfo& item);

    inline static engine::Ref<BreadcrumbTrailEffect> instance;
    engine::RoutineHandle trail;
    std::vector<engine::Ref<engine::SceneObject>> trailObjs;
};

}   // namespace game
