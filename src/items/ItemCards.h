#pragma once

#include "items/ItemInfo.h"

// Cards are items whose level is the number of them that is owned, and whose progress are the copies that were
// collected towards the next level. Managers are the cards of a single progress bar.
namespace game {

// --- How rare a card is

EffectMetaType getManagerEffectType(const ItemInfo& card);   // the first effect's type, or NONE
bool IsRare(const ItemInfo& card);
bool IsEpic(const ItemInfo& card);   // by the card's first effect; prestige cards are epic, too

// These four look at all effects of the card. Prestige cards are a kind of their own here.
bool IsCommonCardMetatype(const ItemInfo& card);
bool IsRareCardMetatype(const ItemInfo& card);
bool IsEpicCardMetatype(const ItemInfo& card);
bool IsPrestigeMetatype(const ItemInfo& card);

// The number of the picture in texts that shows whom a rare or epic card helps, such as all that swim.
std::optional<int> SignOf(const ItemInfo& card);
std::string NameWithSign(const ItemInfo& item);   // with the picture in front for rare cards

// --- Levels

int CardLevel(const ItemInfo& card);       // 0 to 20, whatever a save says
int CardCopies(const ItemInfo& card);      // collected towards the next level, and never less than none
int CopiesNeeded(const ItemInfo& card);    // for the next level
bool IsDiscovered(const ItemInfo& card);   // the player has a copy or a level of it
bool IsReadyToRankUp(const ItemInfo& card);
double GetTotalCards(const ItemInfo& card);   // copies collected so far, over all levels

// --- When a card can be had

bool HasRequiredPrestige(const ItemInfo& card);   // it asks for prestiges of the dinosaurs, and the player has them
// BEYOND_SERIES_1 or BEYOND_SERIES_2, by the first tag of a body or card that belongs to one.
std::optional<MetaTag> GetSeries(const ItemInfo& item);

// --- What cards act on

ItemInfo& GetAffectedItem(const ItemInfo& card);              // the first effect's target, or the error item
bool IsGeneratorPurchased(const ItemInfo& manager);           // all that the manager acts on is owned
bool ActsOn(const ItemInfo& card, const ItemInfo& bar);       // whether the player owns the card or not
std::vector<ItemInfo*> GetAllManagers(const ItemInfo& bar);   // all cards that act on the bar

// What the cards of a progress bar do together, line by line, for its panel.
struct CardEffectDisplay {
    enum class Type { Automate, Speed, Payout, Discount, Click };
    Type type;
    std::string text;
};
std::vector<CardEffectDisplay> GetProgBarDisplayInfo(const ItemInfo& bar);

}   // namespace game
