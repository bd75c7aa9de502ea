#pragma once

#include "core/Cry.h"
#include "core/GameScene.h"
#include "core/GameViewID.h"
#include "engine/base/Color.h"
#include "save/SaveFile.h"

namespace game {

class ItemInCode;

// The differences between the simulations, as plain data. Their currencies are in core/Currencies.h. Texts are terms.
struct SimulationTraits {
    // -- In the save. The keys are part of its format.

    // Keys for the time away: when the player left, the boost that was left then, the income that waits, and the
    // instant up to which time was paid for.
    struct AwayKeys {
        std::string date, boost, income, paid;
    } awayKeys;
    SaveFile::Items SaveFile::* ownItems = nullptr;   // null for the main simulation, whose items lie in several parts
    SaveFile::Ranks SaveFile::* ranks = nullptr;

    // -- Places

    const char* startNode = "";   // where the tree opens for a player who owns nothing there
    GameViewID garden{};          // the only garden; the main simulation has many

    // -- Ranks

    bool hasCards = false;   // there are cards, boxes with cards, and ranks that one plays through again
    const ItemInCode* rank = nullptr;
    std::vector<Cry::FieldSelector> lostAtRankUp{};
    double startGift = 0;                 // an amount of the first currency: enough for the first bar
    const ItemInCode* stored = nullptr;   // the item that counts science won elsewhere, until the player comes here
    const ItemInCode *claimedAchievements = nullptr, *allAchievements = nullptr;

    // -- Looks

    engine::Color color;
    struct Boost {
        const char* name;
        const char *ready, *boosted, *overdrive;   // pictures
        const char *sign, *overdriveSign;          // in texts
    } boost;
    struct DataLog {
        const char *table, *title, *header;
    } dataLog;

    // -- For analytics: the simulation, and what the player spends Varadodiz on

    const char* screen = "";
    const char *doubleIncome = "", *timeFlux = "", *timeBoost = "";
};

// The traits of a simulation; between two simulations, those of the main one.
const SimulationTraits& TraitsOf(SimulationOrigin simulation);
inline const SimulationTraits& RunningTraits() { return TraitsOf(GameScene::Simulation()); }

}   // namespace game
