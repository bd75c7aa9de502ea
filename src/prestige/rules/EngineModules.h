#pragma once

namespace game {

class ItemInfo;

// Modules of the reality engine that are first unlocked and, once their objectives are met, activated. A module's cost
// is a threshold that the bank must reach; nothing is paid.
class EngineModules {
public:
    static constexpr size_t MOST_OBJECTIVES = 3;
    enum class State { NeedsLevel, NeedsBank, CanBeUnlocked, Researching, Ready, Activated };

    static bool IsEngineModule(const ItemInfo& item);
    static State StateOf(const ItemInfo& node);
    static ItemInfo* Current();   // the module of the lowest level that is unlocked and not activated

    static std::vector<ItemInfo*> Objectives(const ItemInfo& node);
    static bool IsComplete(const ItemInfo& objective);
    static int CompletedObjectives(const ItemInfo& node);

    // Takes a module one step further, and saves; false if it can't take a step now.
    static bool Advance(ItemInfo& node);
};

}   // namespace game
