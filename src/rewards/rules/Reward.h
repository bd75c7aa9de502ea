#pragma once

#include "core/Cry.h"
#include "core/SimulationOrigin.h"

namespace engine {
struct Sprite;
}

namespace game {

struct Grant;
class ItemInCode;

// Something that the player can win. The list in Reward.cpp has a row for each reward, with its word, its name, its
// picture and the way it is paid. Missions, boards, the calendar and codes all ask this list, so a new row can be won
// from each of them. Older enumerations of prizes say with KindOf which row each member stands for.
struct Reward {
    enum class Kind {
        Entropy,
        Ideas,
        Varadodiz,
        Metabits,
        Knowledge,
        Stardust,
        Energy,
        Sentience,
        Mutagen,
        DarkMatter,
        Logits,
        LevelPoints,
        Shards,
        EventScore,

        Income,   // counts minutes
        Boost,    // counts hours
        TimeFlux,
        Shark,
        DinoTheme,   // mutagen and a geode
        BeyondTheme,

        Geode,   // the box waits until the player opens it
        Star,
        Lootbox,   // the box is opened at once
        Card,
        Badge,
        Unlock,   // an item of the tree
    };

    Kind kind;
    std::string_view word;   // the reward's name in content, and for codes
    const char* term = "";   // the term of its name
    const char* use = "";    // a term that says what it is good for, with a place for the name
    const char* picture = "";
    const char* sign = "";   // its sign in texts
    std::optional<CurrencyType> currency{};

    // A reward goes into a slot of the bank, is added to what the player owns of an item, or is given by a function.
    // With a slot and an item, the reward goes into the bank of its home, and waits in the item elsewhere.
    Cry::FieldSelector slot = Cry::FieldSelector::Invalid;
    const ItemInCode* item = nullptr;
    void (*give)(const Grant& grant) = nullptr;
    SimulationOrigin home = SimulationOrigin::Invalid;   // the only simulation that has a use for it; Invalid for all

    bool isSingle = false;   // one box or item; its id says which, and it has a name and a picture of its own

    bool GoesIntoBank() const;   // the running simulation has a bank for it
    bool IsBox() const { return kind == Kind::Geode || kind == Kind::Star || kind == Kind::Lootbox; }

    // The reward's picture; with an id, that of this box or item.
    const engine::Sprite* Icon(std::string_view id = "") const;
    std::string Name(std::string_view id = "") const;
    std::string Use(std::string_view id = "") const;

    static std::span<const Reward> All();
    static const Reward& Of(Kind kind);
    static const Reward* Find(std::string_view word);   // null if there is none
};

}   // namespace game
