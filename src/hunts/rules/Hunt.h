#pragma once

#include "core/GameViewID.h"
#include "engine/base/Event.h"
#include "engine/base/Vector.h"
#include "hunts/rules/CalendarWindow.h"
#include "rewards/rules/Reward.h"

namespace game {

// One of the things of a hunt, and where it is hidden: a line of the hunt's file in content/seasons.
struct HidingPlace {
    enum class PrizeType { Riduvi, Logit, Keepsake };   // a keepsake is only looked at
    struct Prize {
        PrizeType prizeType = PrizeType::Keepsake;
        int prizeAmt = 0;
        std::string currencyName{}, spriteUrl{};   // for a keepsake: its term and its picture
    };

    std::string objectID;   // the thing's key in the save
    GameViewID view = GameViewID::NONE;
    std::string figure{};
    engine::Vector2 place{0};
    float lift = 0, size = 1;
    std::optional<Prize> prize{};
};

std::optional<Reward::Kind> KindOf(HidingPlace::PrizeType type);   // none for a keepsake

// Things that are hidden in the gardens for some weeks of each year, by the device's clock. What has been found stands
// in the save's states, so it is the same in every simulation and outlasts reboots.
class Hunt {
public:
    struct Row {
        const char* name;   // the name of its season and of its file
        const char* keyPrefix;
        int count;
        bool (*isUnlocked)();
        const char* achievement = nullptr;   // the achievement for finding all things
        bool comesBack = true;               // every year hides all things again
    };
    static Hunt& Eggs();
    static Hunt& Ghosts();
    static Hunt& Gifts();

    const Row row;
    const std::vector<HidingPlace>& Places() const;   // the file is read at the first call

    // -- Dates

    CalendarWindow::Dates Dates() const;
    bool IsOpen() const;                // the season is on, and the player has come far enough
    std::string YearEventKey() const;   // the hunt's name, and the year in which the window opens
    // Is to be called when the hunt is found open. The first call of a year hides everything again.
    void Begin();

    // -- Progress

    bool IsFound(const std::string& key) const;
    int GetEventProgress() const;
    int LeftIn(GameViewID view) const;
    bool IsEventFinished() const { return GetEventProgress() >= row.count; }
    bool IsOver() const { return !row.comesBack && IsEventFinished(); }   // for good
    bool DoesPlayerHaveAch() const;

    struct Find {
        int progress;
        bool earnsAchievement;
    };
    // Marks a thing as found, pays its prize and the hunt's achievement, and saves. None if it was found before.
    std::optional<Find> SetEntryFound(const HidingPlace& place);
    void FindAll();              // for testers; pays no prizes for the single things
    void ResetEventprogress();   // the achievement stays

    engine::Event<> updateObjects;   // raised when a thing was found, or all were hidden again

private:
    explicit Hunt(const Row& row) : row(row) {}
    std::string Key(int number) const { return row.keyPrefix + std::to_string(number); }
    void SetAll(int state) const;
    bool CheckEventCompletion() const;
    void SaveAndTell();

    mutable std::optional<std::vector<HidingPlace>> places;
};

// Whether the player has got life onto the land, in this world or an earlier one. Before that, there is enough else to
// learn.
bool DidPassFirstTetrapod();

}   // namespace game
