#pragma once

namespace game {

// What the badges of an event do for whoever plays it again, in percent.
struct BadgeBoostInfo {
    int totalBoost = 0, undiminishedBoost = 0;             // the second is the plain sum, before a high one is lowered
    int bronzeBoost = 0, silverBoost = 0, goldBoost = 0;   // what each tier has in the total
    int bronzeCount = 0, silverCount = 0, goldCount = 0;   // how often badges were won; the first time counts, too
};

class BadgeBoostCalculator {
public:
    // The boost for the current event. With `inProgress`, its badges count as they were when the run began.
    static BadgeBoostInfo GetBadgeBoostForEvent(bool inProgress);
    // A badge's level is 0 if it was never won, 2 if it was won once, and one more for each further time.
    static BadgeBoostInfo CalculateBoosts(int bronzeLevel, int silverLevel, int goldLevel);
};

}   // namespace game
