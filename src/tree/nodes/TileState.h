#pragma once

namespace game {

class ItemInfo;

// How much there is to see of a tile from where the camera is.
enum class TileDetail { Dot, Picture, Words };

// What the tree tells of an item at a glance.
enum class TileState {
    Hidden,        // nobody knows of it yet
    ToCome,        // a shape in the dark: something it needs is there
    BehindLevel,   // waits for a level of the simulation
    NotYet,        // too dear
    CanBeBought,
    Owned,      // more of it can be had
    Complete,   // there is only one of it, and it is here
};

TileState TileStateOf(const ItemInfo& item);

constexpr bool IsOpen(TileState state) { return state >= TileState::BehindLevel; }
constexpr bool IsOwned(TileState state) { return state >= TileState::Owned; }

// More of it can be had now: there is no end to it, or that isn't reached.
bool CanHaveMore(const ItemInfo& item);

}   // namespace game
