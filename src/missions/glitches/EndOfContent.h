#pragma once

#include "items/ItemParts.h"

namespace game {

class Ghost;
class ItemInfo;

// Shows placeholders where the content ends, once the player has come so far. It also knows the portals of the worlds
// that are still closed.
class ActiveInHierarchyComingSoon final : public engine::Component {
public:
    struct ComingSoonInstructions {
        enum class Intent : int { SET_ACTIVE, SET_DISABLE };
        std::string id;
        engine::Ref<Ghost> comingSoonNode;
        std::vector<Req> required{};   // without requirements: the end of the content
        Intent intent = Intent::SET_ACTIVE;
        bool ignore = false;
        bool hasOwnGate = false;   // something else shows and hides the node
    };
    std::vector<ComingSoonInstructions> instructions;
    engine::Ref<ItemInfo> endOfContent;   // as the scene found it

    static ActiveInHierarchyComingSoon* Instance() { return instance.Get(); }
    bool CheckIfNodeIsActive(std::string_view id);
    Ghost* GetComingSoonNode(std::string_view id) const;

    // Both functions answer the item "item_error" if there is no such item.
    // The item with which the last chapter ends. If that is a generator, it is what the mission before asks for.
    static ItemInfo& GetEndOfContent();
    static ItemInfo& GetMostRecentGenerator();   // the generator that the latest lock level brought

    void OnCreate() override;
    void OnDestroy() override;

private:
    const ComingSoonInstructions* Find(std::string_view id) const;
    void HideAll();
    void UpdateUnlockedItems();
    bool MeetsRequirement(const ComingSoonInstructions& instruction) const;

    inline static engine::Ref<ActiveInHierarchyComingSoon> instance;
};

// Behind the last of the five futures, the main tree goes on into the dark.
void AddEndOfTree(engine::SceneObject& tree);

}   // namespace game
