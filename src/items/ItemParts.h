#pragma once

#include "items/ItemTypes.h"

namespace game {

class ItemInfo;

// What an item asks for before it can be had: another item, a rank or a level.
//
// `need` is read in two ways. A lock opens once more than `need` are owned, so 0 asks for one. For all else `need`
// itself is enough.
struct Req {
    std::string id;
    double need = 0;
    ConnectionType type = ConnectionType::NONE;

    bool OpensLock() const;           // more than `need` are owned
    bool IsMet() const;               // at least `need` are owned; a currency of the Beyond may also lie in the bank
    ItemInfo* GetMatchedId() const;   // the required item, if there is one with this id

    // --- For tests and tools

    bool IsRankMet() const;   // the required progress bar has reached level `need`
};

// What an item does for another one, or for everything of one kind.
struct Effect {
    std::string id;          // the item it acts on; some kinds keep a tag or another key here
    double production = 0;   // how strong it is
    EffectMetaType type = EffectMetaType::STANDARD;
};

}   // namespace game
