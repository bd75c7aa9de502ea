#pragma once

namespace game {

class ItemInfo;
struct OneOffGift;

// Lets a gift fly from the finger that bought it to the place where it is kept.
void ShowOneOffGift(const ItemInfo& item, const OneOffGift& gift);

}   // namespace game
