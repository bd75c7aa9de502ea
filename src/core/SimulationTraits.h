#pragma once

#include "core/Cry.h"
#include "core/GameScene.h"
#include "core/GameViewID.h"
#include "core/SoundId.h"
#include "engine/base/Color.h"
#include "save/SaveFile.h"

namespace game {

class ItemInCode;

// The differences between the simulations, as plain data. Their currencies are in core/Currencies.h. Texts are terms.
struct SimulationTraits {
    // -- In the save. The keys are part of its format.

    // Keys for the time away: when the player left, the boost that was left then, the income that waits, the instant up
    // to which time was paid for, and the time that a show has held up.
    struct AwayKeys {
        std::string date, boost, income, paid, heldUp;
    } awayKeys;
    SaveFile::Items SaveFile::* ownItems = nullptr;   // null for the main simulation, whose items lie in several parts
    SaveFile::Ranks SaveFile::* ranks = nullptr;

    // -- Places

    const char* startNode = "";   // where the tree opens for a player who owns nothing there
    GameViewID garden{};          // the only garden; the main simulation has many

    // -- Economy

    const ItemInCode* nanobotRecharge = nullptr;   // the item of the store that recharges the nanobots
    bool allPricesGrow = false;   // prices grow by the factor of the item, whatever the item says of its price
    struct Bars {
        const char* name = "";    // what a progress bar is called
        bool haveRanks = false;   // progress bars have ranks in place of levels that pay science

        // How bars pay for time that passes without frames. The main simulation knows the bars of the others, but they
        // never pay there.
        enum class Absence { NOTHING, INCOME, CYCLES } absence = Absence::CYCLES;
        double window = 7200;   // the income of a second is the average of so many
    } bars;

    // -- Ranks

    bool hasCards = false;   // there are cards, boxes with cards, and ranks that one plays through again
    const ItemInCode* rank = nullptr;
    std::vector<Cry::FieldSelector> lostAtRankUp{};
    double startGift = 0;                 // an amount of the first currency: enough for the first bar
    const ItemInCode* stored = nullptr;   // the item that counts science won elsewhere, until the player comes here
    const ItemInCode *claimedAchievements = nullptr, *allAchievements = nullptr;

    // -- Cards, and the boxes that hold them. Simulations without cards show those of the dinosaurs.

    struct Cards {
        const ItemInCode* prestige = nullptr;            // the card of the prestige
        bool prestigeSpeedsUp = false;                   // the card of the prestige raises speed, not payouts
        const ItemInCode* allScience = nullptr;          // counts the science that was ever won; null if there is none
        CurrencyType reportedScience{};                  // for analytics
        const char* reportedBoxes = "";                  // for analytics: what comes before the id of a box
        const char* boxes = "";                          // the heading of the boxes in the store
        const char* taps = "";                           // what the player taps for
        const char *payoutIcon = "", *copiesSign = "";   // a picture, and a picture in texts
        SoundId levelSound;
    } cards;

    // -- Looks

    engine::Color color;
    struct Boost {
        const char* name;
        const char *ready, *boosted, *overdrive;   // pictures
        const char *sign, *overdriveSign;          // signs for texts
    } boost;
    struct DataLog {
        const char *table, *title, *header;
        float chapterSize = 22;   // the size of a chapter's heading
        bool hasFooter = true;    // a footer tells how the research goes
    } dataLog;

    // -- For analytics: the simulation, and what the player spends Varadodiz on

    const char* screen = "";
    const char *doubleIncome = "", *timeFlux = "", *timeBoost = "";
};

// The traits of a simulation; between two simulations, those of the main one.
const SimulationTraits& TraitsOf(SimulationOrigin simulation);
inline const SimulationTraits& RunningTraits() { return TraitsOf(GameScene::Simulation()); }

}   // namespace game
