#pragma once

#include "ui/kit/ShowGate.h"

// Gates for things that come or go with an achievement:
//
//     ShowWhile(hint, Gates::HideOnAchievement("achievement_first_life"));
namespace game::Gates {

Gate Achieved(std::string key);
// Open until the player has earned the achievement; unless told otherwise, also closed after the first reboot.
Gate HideOnAchievement(std::string key, bool hideIfMainSimHasPrestiged = true);

// Something that a new player meets with an achievement or, in the variant of the first run, with an item.
struct TechUnlock {
    std::string itemdef, itemInfoAB;
    bool ignorePrestige = false;   // the thing stays hidden after a reboot, too
    bool firstRunOnly = false;     // the item counts only in the very first run of the program
};
Gate UITechUnlockAB(TechUnlock unlock);

// The two looks of the reward's decoration on a map: before the first shark, and with it.
Gate CheckRewardAch(bool withShark);

}   // namespace game::Gates
