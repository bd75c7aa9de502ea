#pragma once

#include "engine/base/OrderedMap.h"

namespace game {

class ItemInfo;

// What ItemInfo::MakeSynthetic has made, and ItemInfo::items leaves out.
const engine::OrderedMap<std::string, ItemInfo*>& SyntheticItems();

}   // namespace game
