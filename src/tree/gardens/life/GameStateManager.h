#pragma once

#include "core/InitializationTracker.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "items/ItemParts.h"

namespace game {

class GardenObject;
struct Purchase;

// Shows in a garden what the player owns of one item, and starts the reveal when that is bought for the first time.
class GameStateManager final : public engine::Component, public Quill::Util::IInit {
public:
    struct Instructions {
        enum class Intent : int { ACTIVE, DISABLE };   // whether the requirements show the object or hide it

        engine::Ref<engine::SceneObject> gameObject{};
        engine::Ref<engine::SceneObject> disabledGO{};   // shown exactly while the object is hidden
        std::vector<Req> required{};
        Intent intent = Intent::ACTIVE;
        bool showCutscene = false;
        bool locked = false;   // no requirement counts as met

        bool MeetsRequirement() const;
    };

    std::string itemID;
    std::vector<Instructions> instructions;

    void UpdateUnlockedItems();
    bool IsUnlocked(int index) const;
    void SelectFirst();   // and takes the camera there

    void Init() override;
    void Cleanup() override { purchases.Disconnect(); }
    void OnEnable() override;

private:
    void OnItemBought(const Purchase& purchase);
    GardenObject* SpawnLife(const Instructions& instruction);

    engine::ScopedConnection purchases;
};

}   // namespace game
