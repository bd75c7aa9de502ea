#pragma once

#include "items/ItemInfo.h"

namespace game {

// The id of an item as content gives it. The item is looked up once for each registry, so that missions outlast the
// reboot that makes all items anew.
class ItemById {
public:
    ItemById(std::string id = "") : id(std::move(id)) {}
    ItemById(const char* id) : id(id) {}

    const std::string& Id() const { return id; }
    bool operator==(std::string_view other) const { return id == other; }

    // An id that nobody has gives the item "item_error".
    ItemInfo& operator*() const {
        if (std::exchange(fromRegistry, ItemInfo::RegistryVersion()) != ItemInfo::RegistryVersion())
            found = &ItemInfo::FindItem(id);
        return *found;
    }
    ItemInfo* operator->() const { return &**this; }

private:
    std::string id;
    mutable ItemInfo* found = nullptr;
    mutable int64_t fromRegistry = -1;
};

}   // namespace game
