#pragma once

#include "engine/base/Color.h"
#include "engine/base/Lasting.h"
#include "engine/base/Vector.h"
#include "items/Badge_Info.h"

namespace game {

struct RankRule;

// Where the tree of an event and its pictures come from.
enum class EventMode { Classic, PersistentData, Resources };

// What becomes of a generator that an event ends, by an effect of -1.
enum class GeneratorEnd { None, DiedOut, Outgrown };

// A trophy that empties the bank and ends a generator, with a card of its own.
struct Extinction {
    std::string id, generator;
    int percentLost = 100;   // the share of all species
    engine::Color color{};
    std::string dangerTerm{}, messageTerm{};
    bool isUndecided = false;   // the extinction is still going on, so its card ends with "???"
};

// What the whole game knows of an event, whether it is played or not: its record and its missions. docs/events.md says
// how they are written.
struct LTEData {
    std::string LTE_Name;
    std::string currencyOneKey, currencyTwoKey;   // terms of the first two currencies
    bool missionsUnlockGenerators = false;        // generators are not bought, but won
    std::string bgm;                              // its music

    using BadgeTier = Badge_Info::BadgeTier;
    using Badge = Badge_Info::Badge;
    std::vector<Badge> badges;   // badges that the missions of the event pay, each once, in their order
    int currencyCount = 2;       // how many currencies the event has, up to 4

    std::string subjectTxt{};   // a term: what the event is about
    std::string spriteURL{};    // the event's sign, on buttons and panels

    std::shared_ptr<const RankRule> rankData{};
    EventMode loadMode = EventMode::Resources;
    std::string treeStartNode{};
    // Of each currency: the term of its name, and its picture in texts, if it is one that the game has anyway.
    std::array<std::string, 4> currencyKeys{}, currencySprites{};
    bool usesGrid = false;             // its banks stand in a grid, even if there are only two
    bool tapsPayAnyCurrency = false;   // a tap can pay any currency that the player has, not just the first
    int maxBenchmarkScore = 1000;      // what the best of the computed rivals scores
    int turn = 0;                      // its place in the schedule; 0 if there is none
    std::string linkWord{};            // what links may call it beside its key

    // -- What only some events have. Items are ids, or "" where the event has none.

    bool countsMoney = false;   // amounts go down to cents and less
    double tapValue = 1;        // what a tap pays of the first currency, before upgrades
    GeneratorEnd generatorEnd = GeneratorEnd::None;
    std::string survivingGenerator{};   // a generator that doesn't pale when it has ended
    std::vector<Extinction> extinctions{};
    std::string secretGenerator{};               // a generator that is in no store, and whose first nanobots don't buy
    std::vector<std::string> storyItems{};       // their cards tell what happens, not what they multiply
    std::string nanobotHome{};                   // where idle nanobots wait, instead of the cheapest item
    std::optional<engine::Vector3> nanobots{};   // in its garden: the ring's height, their size, the ring's radius
    // Items, each with the music that plays once the item is owned. The last owned one decides.
    std::vector<std::pair<std::string, std::string>> musicOfItems{};

    // -- How the event is presented. Words are terms, pictures are paths.

    std::string titleTxt{}, loglineKey{}, creditsText{}, creditedAssetsText{};
    int episodeNumber = 0;
    bool isNewEvent = false, isMini = false;
    std::string contentWarning{};   // a term: what the player is warned of before the event begins; "" for nothing
    std::string keyArtBanner{}, eventPattern{};
    engine::Color accent{}, glass{};
    std::array<engine::Color, 4> night{};   // colours of the sky behind its tree: deep, low, high and warm
    std::string bgmInterlude{};             // plays at a reveal
    bool restartsMusicAtReveal = false;     // for music that grows with the tree
    double revealWait = 3;                  // seconds until the card of a reveal can be confirmed

    std::string GetLogline() const;   // "" if there is none

    // Ids and paths of what the event names after its own key: "lte_KEY_ready" is a term or an item, and
    // "event/KEY/sign" a picture or a figure.
    std::string OwnId(std::string_view name) const { return fmt::format("lte_{}_{}", LTE_Name, name); }
    std::string OwnPath(std::string_view name) const { return fmt::format("event/{}/{}", LTE_Name, name); }

    // The event that the player is in; null outside one. It stays set when the event ends while they play.
    inline static engine::Lasting<const LTEData*> playing = nullptr;
};

}   // namespace game
