#pragma once

#include "engine/base/Event.h"
#include "save/SavedValue.h"
#include "save/migration/SaveConversion.h"

#include <string_view>

namespace game {

struct SaveFile;

// Brings a save from the time before reality reboots into the present game, once. Its progress becomes metabits and
// knowledge as it loads; the rest follows when the player has collected what their absence earned. Each stage is one
// saved step, so a game that is closed in between goes on where it was.
class RealityRebootConversion {
public:
    using ConversionStage = game::ConversionStage;
    static ConversionStage stage() { return SaveConversion::Stage(); }
    static bool isConverting() { return SaveConversion::IsUnderWay(); }

    static constexpr SavedValue<bool>& convertedSave = SaveConversion::isOfOldGame;
    // The reboots of the main simulation up to the conversion, which counts as one; 0 for a save that needed none.
    inline static SavedValue<int> convAscensions{"rebootConvAscensions"};

    // --- The steps, in their order

    // Keeps a copy of a record that is about to be converted. Throws if it can't, which ends the load.
    static void PrepareBackup(const SaveFile& record);
    static void ConvertOrResume();   // does nothing to a save of the present game
    static void CapTime();           // once: the time before the conversion doesn't count in this run
    static void CompleteConversion();
    static void BeginPopups();   // the chips follow the level that the player has really reached
    static void FinishPopups();

    // Whether a conversion takes the item back, as a respec would.
    static bool IsNotIgnoredType(std::string_view id);
    // Animals that the old game had sold come back as the player's level reaches them.
    static void CheckStore(double level);
};

// Spends the metabits of a player who had rebooted before, in the order of content/economy/suggestions.txt.
namespace SimulatedRealityEngine {
int BuyRealityNodes();   // answers how many it bought
}

namespace RealityRebootSavePatcher {
// Goes back to the save as it was before its conversion. False when there is no such copy, or it doesn't read.
bool FetchAndApplyBeforeRealityRebootSave();
}   // namespace RealityRebootSavePatcher

}   // namespace game
