#pragma once

#include "online/rules/backend/BackendTypes.h"

namespace game {

// The value of a statistic in a profile; none if the player has never posted it.
std::optional<int> StatisticOf(const PlayerProfile& profile, std::string_view name);

// What the card of a player says of their statistics, ready for labels. What isn't known is "".
struct ProfileFacts {
    explicit ProfileFacts(PlayerProfile profile);

    std::string city, playingSinceYear, lastActive;
    std::string metabitLevel = "0", reboots, mainAchievements, speedRun;

    bool hasDinosaurs = false, hasBeyond = false, isBeta = false;
    std::string dinoRank, dinoPrestige, dinoAchievements;
    std::string beyondRank, beyondAchievements, stars;

    struct Badge {
        std::string item;
        int count = 0;
    };
    std::vector<Badge> badges;
    int totalBadges = 0;

    std::optional<int> background, outline;

    // -- The race through an event
    int mission_total = 0, mission_complete = 0;
    std::optional<double> timeRaceComplete;   // in seconds
    double timeRaceCurrent = -1;              // seconds since it began
    std::string production, badgeBoost;

private:
    void ReadProgress(const PlayerProfile& profile);
    void ReadRace(const PlayerProfile& profile);
};

}   // namespace game
