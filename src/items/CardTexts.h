#pragma once

namespace game {

class ItemInfo;

// The kind of bodies that a rare card or a probe of the Beyond acts on; its own name if it has none.
std::string RareTargetName(const ItemInfo& card);

}   // namespace game
