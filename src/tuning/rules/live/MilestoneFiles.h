#pragma once

#include "core/Cry.h"

namespace game {

class ItemInfo;

// What the buying loop can leave behind whenever it buys something for the first time: a line with the reboots' pay so
// far, and a copy of the save. Both are off unless a developer turns them on here.
class MilestoneFiles {
public:
    inline static engine::Lasting<bool> trackLifePrestigeWhilePlaying = false, createSaveWhilePlaying = false;

    static void Note(const ItemInfo& item, const Cry& cost);   // once for each of entropy and ideas that it costs
};

}   // namespace game
