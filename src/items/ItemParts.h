#pragma once

#include "items/ItemTypes.h"

namespace game {

// What an item asks for before it can be had: another item, a rank or a level.
struct Req {
    std::string id;
    double need = 0;   // the lock wants more than this
    ConnectionType type = ConnectionType::NONE;
};

// What an item does for another one, or for everything of one kind.
struct Effect {
    std::string id;         // the item it acts on; some kinds keep a tag or another key here
    double production = 0;  // how strong it is
    EffectMetaType type = EffectMetaType::STANDARD;
};

}   // namespace game
