#pragma once

#include "core/Cry.h"
#include "engine/base/Event.h"

namespace game {

class ItemInfo;

// Some upgrades of the reality engine and some bundles bring something once, when they are bought: Varadodiz, logits, a
// level point.
struct OneOffGift {
    Cry amount;   // for the bank
    double logits = 0, levelPoints = 0;
    bool IsNothing() const { return amount.IsZero() && logits == 0 && levelPoints == 0; }
};

// Gives at once what a purchase of the item brings. Called right after the purchase.
OneOffGift GiveOneOffGift(const ItemInfo& item);
// Raised with each gift, so that a show can let it fly to the bank.
inline engine::Event<const ItemInfo&, const OneOffGift&> OnOneOffGift;

}   // namespace game
