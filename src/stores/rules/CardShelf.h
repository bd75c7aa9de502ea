#pragma once

// Which of the player's cards the grid shows, and in which order.
namespace game {

class ItemInfo;
enum class MetaTag : int;

enum class CardSortType { Rarity, RarityDescending, Rank, RankDescending, RankUp, Rares, Epics };
enum class CardRarity { Common, Rare, Epic, All };

// All cards of the running simulation, shown or not.
std::vector<ItemInfo*> SortedCards(CardSortType order);
CardSortType NextCardSortType(CardSortType order);   // the order after a press on the sort button
bool IsOfRarity(const ItemInfo& card, CardRarity rarity);

// Whether the player can choose a series: the Beyond shows one at a time, and the preferences remember which.
bool HasSeriesTabs();
MetaTag ShownSeries();
void SetShownSeries(MetaTag series);

bool IsOnShelf(const ItemInfo& card);

bool CanRaiseNow(const ItemInfo& card);   // the player has its copies, and the bank pays for the level
int CountCardsThatCanRise(std::optional<MetaTag> series = {});   // of all series, or of one

}   // namespace game
