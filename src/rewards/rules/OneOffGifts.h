#pragma once

#include "engine/base/Event.h"
#include "rewards/rules/Reward.h"

namespace game {

class ItemInfo;

// Some upgrades of the reality engine and some bundles bring something once, when they are bought: Varadodiz, logits, a
// level point.
struct OneOffGift {
    Reward::Kind kind = Reward::Kind::Varadodiz;
    double amount = 0;
};

// Gives at once what a purchase of the item brings. Called right after the purchase.
void GiveOneOffGift(const ItemInfo& item);
// Raised with each gift, so that a show can let it fly to the bank.
inline engine::Event<const ItemInfo&, const OneOffGift&> OnOneOffGift;

}   // namespace game
