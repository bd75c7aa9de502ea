#pragma once

#include "missions/rules/Mission.h"
#include "rewards/rules/Grants.h"

namespace game {

struct LTEData;

// What the missions of an event pay, and how far the player is with them.
struct PossibleRewards {
    enum class RewardType { RIDUVI, BADGE, ARTIFACT, DURIRE };
    struct Reward {
        RewardType reward;
        std::string amt;   // an amount: "25", or in progress "10/25"; for a badge its item
        bool operator==(const Reward&) const = default;
    };
    std::vector<Reward> rewardList;                                        // a currency first
    int completedMissions = 0, collectedMissions = 0, totalMissions = 0;   // numbers of mission groups

    static PossibleRewards Of(std::span<const Mission> missions, bool inProgress);
    // With `inProgress`, counts what is collected: in the running event or, outside it, in the save.
    static PossibleRewards Of(const LTEData& event, bool inProgress);
};

Reward::Kind KindOf(PossibleRewards::RewardType type);

// The event whose progress the save still holds although its time is up; null if there is none.
const LTEData* EndedEvent();
// Pays the missions of this event that were complete, and the prizes of its garden and its race, since nobody can claim
// them any more. Answers what it has paid, and pays nothing a second time.
std::vector<Grant> PayMissionsOf(const LTEData& ended);

}   // namespace game
