#pragma once

#include "core/Cry.h"

namespace game {

class ItemInfo;

// Takes back all that was bought in the reality engine, for what it cost, and all research chips.
class RealityEngineRespec {
public:
    static constexpr int simLvlReq = 30;
    static constexpr int riduviCost = 10;   // Varadodiz; the first respec is free

    static int GetRespecCount();
    static bool IsOpen();
    static Cry Price();
    // False for the engine itself and its compilers, which also an old save keeps.
    static bool MayBeTakenBack(std::string_view id);
    // Whether a respec takes the item back. What Varadodiz bought stays, too.
    static bool RespecFilter(const ItemInfo& item);

    // Pays, refunds and saves. False, and nothing happens, before its level or with too few Varadodiz.
    static bool ResetAscension();
};

}   // namespace game
