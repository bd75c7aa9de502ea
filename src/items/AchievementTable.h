#pragma once

#include "engine/base/OrderedMap.h"
#include "items/ItemTypes.h"

namespace engine {
class DataFile;
}

namespace game {

// One thing that happens when an achievement is earned; content/tables/achievements.txt explains each kind.
struct AchievementEffect {
    enum class Kind { Story, Omen, Note, Report, Music, Glitch, Entropy, SaveLink, Hud, Review };
    enum class When { Always, FirstRun, UsualFirstRun };

    Kind kind = Kind::Note;
    When when = When::Always;
    std::string name{};   // the term of a panel, or the id of the music
    std::string picture{};
    engine::Duration delay{};
    std::string notInLanguage{};

    bool AppliesNow() const;
};

// What an achievement asks for, and what follows when it is earned.
struct AchievementRow {
    enum class Asks { Bought, Any, Owned, Rank, Finished, Rule, Marked, Never };
    enum class NoteTime { Never, Now, Late };   // late: twelve seconds later in the Beyond, at once elsewhere

    std::string key;
    SimulationOrigin list = SimulationOrigin::Invalid;   // the only simulation that has the row; Invalid for all
    NoteTime note = NoteTime::Never;

    Asks asks = Asks::Never;
    std::vector<std::string> items{};
    int amount = 0;                                        // how many Owned and Rank ask for
    bool (*rule)() = nullptr;                              // the condition that Rule asks for
    SimulationOrigin onlyIn = SimulationOrigin::Invalid;   // where the items count; Invalid for everywhere

    bool dropsMark = false;    // a mark is forgotten when a simulation starts
    bool guardsMark = false;   // a mark counts only in simulations that have the items
    bool latches = false;      // once the requirement was met, a mark remembers it

    std::string keyItem{};   // texts about a lock name this item in place of the achievement
    std::vector<AchievementEffect> effects{};
};

using AchievementRows = engine::OrderedMap<std::string, AchievementRow>;

// The rows of content/tables/achievements.txt by key, in the order in which they are polled. Read once.
const AchievementRows& AchievementTable();
// A faulty row is reported and left out.
AchievementRows ReadAchievementRows(const engine::DataFile& file);

}   // namespace game
