#pragma once

#include "core/Cry.h"

namespace game {

class ItemInfo;

// What the buying loop can leave behind whenever it buys something for the first time: a line with the reboots' pay so
// far, and a copy of the save. Both are off unless a developer turns them on here.
class MilestoneFiles {
public:
    inline static engine::Lasting<bool> trackLifePrestigeWhilePlaying = false, createSaveWhilePlaying = false;

    // Notes a line for entropy and one for ideas, if the item costs these.
    static void Note(const ItemInfo& item, const Cry& cost);
};

}   // namespace game
