#pragma once

#include <string>
#include <vector>

#include "engine/base/Ref.h"

namespace game {

class ItemInfo;

// One thing that a locked world or garden waits for.
struct UnlockRequirement {
    std::string reqKey;
    int count = 1;
    std::string focusOverride{};   // where its row leads, if not to its item

    // Known once it is processed:
    engine::Ref<ItemInfo> info{};
    bool complete = false;
    std::vector<UnlockRequirement> additionalReqs{};   // all that its item needs in turn, while it isn't complete

    double Share() const;   // of its count that is owned, from 0 to 1
    // How much of the way there is done, from 0 to 1; the last step counts only when it is made.
    double GetProportionalPercent() const;
    std::string GetCaption(bool hideName, bool forceNewline = false) const;
};

// What the player is told of a place that is still locked.
struct PreviewInfo {
    std::string blurb;                       // a term
    std::vector<UnlockRequirement> reqs{};   // in the order in which they are met
    std::string unlockFocusTarget{};

    // What an item needs, in the order in which that is written. Empty for one that this simulation doesn't have.
    static PreviewInfo Of(const std::string& itemId, std::string blurb);

    void ProcessReqs();
    int CountComplete() const;
    int CalculatePercentage() const;
};

}   // namespace game
