#pragma once

#include "core/Cry.h"
#include "engine/base/Color.h"

namespace engine {
struct Sprite;
}

namespace game {

class ItemInfo;
enum class PurchaseOrder : int;

// The contents of an item's card, row by row. UIToolTip decides where the rows stand.
struct ItemCard {
    std::string title;
    bool hasPlainTitle = false;   // a player chose the title: it is no term, and tags in it are no tags
    std::string category, tags;   // what the item is
    const engine::Sprite* icon = nullptr;
    bool isIconGrey = false;                               // the player doesn't own the item yet
    engine::Color ring;                                    // the colour around the icon
    std::optional<engine::Color> background{}, border{};   // the card's colours, where a player has chosen them

    std::string explanation;   // what the item does
    struct Fact {
        std::string name, value;
        engine::Color color;
        bool operator==(const Fact&) const = default;
    };
    std::vector<Fact> facts;   // the item's effects in figures; empty for most kinds
    std::string description;   // the item's story

    std::string price;   // the item's price, or how far the player has come towards it
    engine::Color priceColor;
    std::string needs;        // what the player must have first
    std::string action;       // what the card's button does; "" for no button
    bool asksFirst = false;   // the card's button opens the item's panel, where the player chooses
    bool isDoor = false;      // the card's button takes the player to another simulation, as a press on the tile does
    Cry cost;                 // the price of what the button buys

    // The level or rank that the player must reach first, as a mark on the icon.
    struct Gate {
        int level = 0;
        bool isMet = false;
        engine::Color color, textColor;
        bool operator==(const Gate&) const = default;
    };
    std::optional<Gate> gate;

    // How many the player owns of an item that has a limit.
    struct Stack {
        double owned = 0, size = 0;
        engine::Color color;
        bool operator==(const Stack&) const = default;
    };
    std::optional<Stack> stack;

    bool hasDetails = false;   // a panel tells more about the item

    bool operator==(const ItemCard&) const = default;
};

// The first of its kind is sold alone, as its tile sells it, whatever the order of purchases is.
bool IsSoldAlone(const ItemInfo& item);
// Whether one can ever own as many as this order asks for.
bool CanReach(const ItemInfo& item, PurchaseOrder order);
// What the player has chosen to buy at once. A number that the item can't reach stands for as many as can be paid.
PurchaseOrder OrderOnCard(const ItemInfo& item);
int CountOnCard(const ItemInfo& item);   // how many the card's button buys

// Whether a press on the item's tile takes the player to another simulation. While a rock still stands before the door,
// there is nothing to enter.
bool IsOpenDoor(const ItemInfo& item);

// Null for items that have no card.
std::optional<ItemCard> DescribeItem(const ItemInfo& item);

// A player of this game: a friend, somebody on a leaderboard, oneself.
struct PlayerSummary {
    std::string name, id;   // a player without a name goes by the id
    const engine::Sprite* avatar = nullptr;
    int score = 0;
    int level = 1;        // the player's level in the challenges of events
    std::string status;   // when the player was last here
    std::optional<engine::Color> colorMain{}, colorAlt{};
};
ItemCard DescribePlayer(const PlayerSummary& player);

// How long the player has to wait until the bank covers a price: "1m 20s". "" when the bank covers it already, and when
// it never will at the present income.
std::string TimeUntilPaid(const Cry& cost);

}   // namespace game
