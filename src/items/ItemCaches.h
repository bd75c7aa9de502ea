#pragma once

#include "items/ItemInfo.h"

namespace game {

// What was worked out about an item. All of it is forgotten when the registry's caches are reset.
struct ItemInfo::Caches {};

}   // namespace game
