#pragma once

// Which cards a box can hold at the moment, and how likely each of them is.
namespace game {

class ItemInfo;
struct LootboxInfo;

// A card that stands in a pool twice is twice as likely to be drawn.
using CardPool = std::vector<ItemInfo*>;

// The first progress bar on which the card acts; the error item if there is none.
ItemInfo& FindEffectedProgBar(const ItemInfo& card);

// Each card of this kind that the box may give now, once: of its series, within the player's rank and below level 20.
CardPool GetAvailableEpics(const LootboxInfo& box);
CardPool GetAvailableRares(const LootboxInfo& box);
CardPool GetAvailableCommons(const LootboxInfo& box);
// The common cards of the box's series whose bodies the player has, or once had.
CardPool GetAvailableCommonsBeyond(const LootboxInfo& box);

// The cards that fill a box up: those of this progress bar, or else of all bars.
CardPool GetOrdinaryPool(const LootboxInfo& box, std::string_view generatorID);
// The ordinary cards that came with the last three ranks of the Beyond; all ordinary cards if none did.
CardPool GetRecentPool(const CardPool& ordinary, const LootboxInfo& box, bool isOfOneGenerator);

// The cards of a pool that can be drawn, each as often as its weight says: a draw is any one entry.
CardPool WeighByRank(const CardPool& pool);
// The cards of a pool, in which those of the bodies that earn most in the box's series come more often.
CardPool WeighByValue(const CardPool& pool, const LootboxInfo& box);

// For whoever writes content: the cards of the running simulation that no box gives at any rank. Prestige cards are
// meant to be such, and are left out.
std::vector<std::string> FindCardsThatNoBoxHolds();

}   // namespace game
