#pragma once

namespace game {

class ItemInfo;
struct OneOffGift;

// A gift flies from the finger that bought it to where it is kept.
void ShowOneOffGift(const ItemInfo& item, const OneOffGift& gift);

}   // namespace game
