#pragma once

#include "core/GameTimer.h"
#include "engine/base/OrderedMap.h"
#include "save/MissionsSaveData.h"

namespace game {

class ItemInfo;

// What the player has made of one item.
struct ItemSaveData {
    BigNumber bigOwned;
    double progress = 0;
    // What these mean depends on the simulation: see the constructor from an item and ItemInfo::LoadData.
    double dVar1 = 0;
    std::vector<double> dVars;
    int32_t automationLevel = 0;

    ItemSaveData() = default;
    explicit ItemSaveData(BigNumber owned) : bigOwned(owned) {}
    explicit ItemSaveData(const ItemInfo& item);

    bool operator==(const ItemSaveData&) const = default;
};

struct MissionSaveData {
    double earned = 0;
    bool active = true;
    bool complete = false;
    bool collected = false;
    BigNumber stardustPerSec;
    double timeToComplete = 0;

    bool operator==(const MissionSaveData&) const = default;
};

// The missions of one rank, in its order, and how many of them are done.
struct RankSaveData {
    int32_t completed = 0;
    int32_t collected = 0;
    std::vector<MissionSaveData> missions;

    bool operator==(const RankSaveData&) const = default;
};

// A player's whole progress in all simulations: one plain value that can be copied, compared and written. Each scene
// loads its own part of it and rewrites only that; the other parts go through untouched.
struct SaveFile {
    using Items = engine::OrderedMap<std::string, ItemSaveData>;   // by item id
    using Ranks = std::vector<RankSaveData>;

    Items metaVars;                                            // items that all simulations share
    engine::OrderedMap<std::string, std::string> customVars;   // values by name, as text: see SaveTexts.h
    Items mainItems;
    Ranks mainRanks;   // only the current rank
    std::optional<MissionsV2::SaveData> primaryMissions;
    Items dinoItems;
    Ranks dinoRanks;
    Items beyondItems;
    Ranks beyondRanks;
    Items beyondPrestigeItems;   // nothing uses beyondPrestigeItems and beyondPresigeRanks; saves have them
    Ranks beyondPresigeRanks;
    engine::OrderedMap<std::string, GameTimer> timers;
    Items eventItems;
    Ranks eventRanks;
    engine::OrderedMap<std::string, int32_t> stateVars;   // flags and counters of many features

    bool operator==(const SaveFile&) const = default;

    // A new game. The conversions of old progress have nothing to do in it.
    static SaveFile Fresh();

    // Raised with each save, so that of two files the newer one is known whatever the clock says. 0: from before there
    // were numbers.
    int64_t SaveNumber() const;
    void SetSaveNumber(int64_t number);
};

}   // namespace game
