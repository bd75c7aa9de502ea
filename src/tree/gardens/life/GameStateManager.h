#pragma once

#include "core/InitializationTracker.h"
#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "items/ItemParts.h"
#include "tree/nodes/GameNodeMappingManager.h"

namespace game {

class GardenObject;
struct Purchase;

// Shows in a garden what the player owns of one item, and starts the reveal when the player first buys that item.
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

    using NodeCat = Tarn::Quill::GameNodeMappingManager::NodeCat;

    std::string itemID;
    NodeCat mapAsCategory = NodeCat::Garden1;   // the category under which others find the object by its item
    std::vector<Instructions> instructions;
    // These are refreshed whenever this manager shows something.
    std::vector<engine::Ref<GameStateManager>> linkedManagers;
    // In the Beyond these items count as bought, although they are no bars, missions or trophies.
    std::vector<std::string> ignoredInfos{"s_small_arms_speed", "stat_norma_arms"};
    bool ignoreReticle = false;   // "previous" and "next" pass the object by
    bool debugMode = false;       // logs every purchase

    void UpdateUnlockedItems(bool showImmediate = false);
    void ForceRefresh() { UpdateUnlockedItems(); }
    static void TriggerGSMRefresh() { OnGameStateManagerRefresh.Raise(); }   // refreshes every manager
    // The Beyond raises this event for an item that it opens without a purchase.
    inline static engine::Event<ItemInfo&> OnBeyondUnlockExceptionFound;

    bool IsUnlocked(int index) const;
    bool ShowsFirst() const;
    void SelectFirst(bool includeInactive = false);   // selects the first object, and takes the camera there

    // Plays the reveal again, for the debug menu.
    static void DebugTriggerNewLife(GameStateManager* target);

    void Init() override;
    void Cleanup() override;
    void OnEnable() override;

    // --- For tests and tools

    void UnlockAll() { SetLocked(false); }

    // --- Called by nobody today

    void LockAll() { SetLocked(true); }
    static void UpdateCamBgColor(const engine::Color& color);

private:
    void OnItemBought(const Purchase& purchase, bool bHackMode = false);
    bool CountsAsBought(const ItemInfo& item) const;
    bool IsCandidate(const Instructions& instruction) const;
    void Reveal(const Purchase& purchase, const Instructions& instruction);
    void SpawnLife(const Instructions& instruction);
    void SetLocked(bool isLocked);

    inline static engine::Event<> OnGameStateManagerRefresh;
    std::vector<engine::ScopedConnection> listeners;   // connected from Init to Cleanup
};

}   // namespace game
