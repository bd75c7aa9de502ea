#pragma once

#include "core/TextLiteral.h"
#include "items/ItemInfo.h"

namespace game {

// The ids of all "..."_item and "..."_id literals in the program.
std::vector<std::string>& ItemIdsInCode();

// An item that a rule knows by its id. It is looked up once for each registry, so that asking again costs nothing:
//
//     if ("stat_dino_rank"_item->owned() > 15) ...
//
// The ids of all these literals are known when the program starts: see ItemCheck.h.
class ItemInCode {
public:
    explicit ItemInCode(const char* id) : id(id) { ItemIdsInCode().push_back(id); }

    // As with FindItem, an id that nobody has gives the item "item_error".
    ItemInfo& operator*() const {
        ItemInfo* item = OrNull();
        return item ? *item : ItemInfo::FindItem(id);
    }
    ItemInfo* operator->() const { return &**this; }

    ItemInfo* OrNull() const {
        if (std::exchange(fromRegistry, ItemInfo::RegistryVersion()) != ItemInfo::RegistryVersion()) {
            found = ItemInfo::FindItemOrNull(id);
        }
        return found;
    }

    const std::string& GetId() const { return id; }

private:
    std::string id;
    mutable ItemInfo* found = nullptr;
    mutable int64_t fromRegistry = -1;
};

namespace detail {

// One ItemInCode for each id, made before the program starts.
template <TextLiteral ID>
inline const ItemInCode ITEM_IN_CODE{ID.text};

}   // namespace detail

inline namespace literals {

template <TextLiteral ID>
const ItemInCode& operator""_item() {
    return detail::ITEM_IN_CODE<ID>;
}

// The id alone, for tables and comparisons. The start-up check knows these, too.
template <TextLiteral ID>
constexpr const char* operator""_id() {
    (void)&detail::ITEM_IN_CODE<ID>;
    return ID.text;
}

}   // namespace literals

}   // namespace game
