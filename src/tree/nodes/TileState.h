#pragma once

namespace game {

class ItemInfo;
struct ItemDefinition;

// How much of a tile the player can see from where the camera is.
enum class TileDetail { Dot, Picture, Words };

// How a generator is drawn from afar. It keeps its picture and its name, so that the player knows where things are.
// Lengths are in units of the tree.
struct Landmark {
    float radius = 0;
    float nameSize = 0;   // 0 where there is no room for the name
    bool isNameBelow = false;
    bool operator==(const Landmark&) const = default;
};

// How wide a tile's name may be, in one line and in two, before it touches a neighbour. Lengths are in units of the
// tree.
struct NameRoom {
    float oneLine = 9, twoLines = 9;
    // Leaves room for a neighbour at this distance, with its price and its name.
    void MakeWay(float ownRadius, float across, float up, float radius);
    bool operator==(const NameRoom&) const = default;
};

// How far a generator's income may reach on either side of the lens before it touches a neighbour.
struct SideRoom {
    float left = 9, right = 9;
    void MakeWay(float ownRadius, float across, float up, float radius);
};

// The radius of an item's lens from near by, in units of the tree.
float TileRadius(const ItemDefinition& item);

// The state of an item, as the tree shows it at a glance.
enum class TileState {
    Hidden,        // nobody knows of the item yet
    ToCome,        // a shape in the dark: something that the item needs is there
    BehindLevel,   // waits for a level of the simulation
    NotYet,        // the player can't pay the price yet
    CanBeBought,
    Owned,      // the player can have more of the item
    Complete,   // owned, and nothing is left to buy
};

TileState TileStateOf(const ItemInfo& item);

constexpr bool IsOpen(TileState state) { return state >= TileState::BehindLevel; }
constexpr bool IsOwned(TileState state) { return state >= TileState::Owned; }

// True until the player owns as many of the item as there can be.
bool CanHaveMore(const ItemInfo& item);
// Whether a finger that stays on the tile goes on buying the item.
bool RepeatsWhenHeld(const ItemInfo& item);

}   // namespace game
