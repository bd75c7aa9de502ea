#pragma once

namespace game {

class ItemInfo;

// Collects over a frame which lines of the tree have to be updated, so that each is updated only once. What changes
// around an item also concerns what it requires and what requires it.
class ConnectionUpdates {
public:
    static void TriggerUpdateAll();

    // Ends the collection. Calls `updateAll` if the whole tree was asked for, or else `update` for each item.
    static void Handle(const std::function<void(ItemInfo&)>& update, const std::function<void()>& updateAll);

    // --- For tests and tools

    static void TriggerUpdateConnections(ItemInfo& forInfo);
};

}   // namespace game
