#pragma once

#include "chamber/rules/SingularityPhase.h"
#include "engine/base/Event.h"

namespace game {

class ItemInfo;

// The level of the singularity: 1 from the breach on, and one more with each chapter of the future. The level is the
// owned count of "k_real_singularity", and also that item's `progress`, which alone survives a reboot. Each change is
// saved.
class Singularity {
public:
    static int Level();
    static SingularityPhase Phase();
    static bool IsUnlocked();   // true once all five chapters of the future are complete
    static float ProgressPercent() { return ProgressPercentAt(Level()); }
    static float ProgressPercentAt(int level);
    static std::string PercentText(float percent);   // such as "38%"; a half goes to the even number
    inline static engine::Event<> OnChanged;

    // Restores the level after a load or a reboot, and lets it catch up with the chapters.
    static void Restore();
    static void SyncSingularityProgress();

    static void EmulateSingularityFirstPurchase();   // called when the breach is over
    static void UpgradeSingularity();                // raises the level by one, but only up to that of the last chapter
    // Call it when the chapter of a glitch has ended. If the end raises the level, the function returns the phase that
    // the semblance leaves.
    static std::optional<SingularityPhase> EndChapter(const ItemInfo& glitch);

    // --- For saves from the time when the singularity was bought, and shards raised it

    enum class Purchase { Nothing, First, Again, Shard };
    // Buys "tech_singularity" if that can be done, and otherwise spends a shard on a level.
    static Purchase DoUnlockableBehavior(ItemInfo& info);
    static bool HasShard();
    static void GetShard();

    // --- For tests and tools

    static bool CompleteFinalSequence();   // goes from the levels 6 to 10 to the last; false from any other level
    // The same for an item that keeps its level as the singularity does, without a save or an event. `info` may be
    // null.
    static bool TryCompleteFinalProgress(ItemInfo* info);
};

}   // namespace game
