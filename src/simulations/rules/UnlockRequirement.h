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
    std::string focusOverride{};   // where the requirement's row leads, if not to its item

    // These are known once the requirement is processed:
    engine::Ref<ItemInfo> info{};
    bool complete = false;
    std::vector<UnlockRequirement> additionalReqs{};   // all that the item needs in turn, while it isn't complete

    double Share() const;   // how much of the count the player owns, from 0 to 1
    // How much of the way to the item is done, from 0 to 1; the last step counts only when it is made.
    double GetProportionalPercent() const;
    std::string GetCaption(bool hideName, bool forceNewline = false) const;
};

// The facts that the player reads about a place that is still locked.
struct PreviewInfo {
    std::string blurb;                       // a term
    std::vector<UnlockRequirement> reqs{};   // in the order in which the player meets them
    std::string unlockFocusTarget{};

    // The needs of an item, in the order in which they are written. Empty for an item that this simulation doesn't
    // have.
    static PreviewInfo Of(const std::string& itemId, std::string blurb);

    void ProcessReqs();
    int CountComplete() const;
    int CalculatePercentage() const;
};

}   // namespace game
