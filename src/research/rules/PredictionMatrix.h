#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "research/rules/PredictionMatrixResearchDefinitions.h"

namespace game {

// A section of the matrix: one of the five futures, and the two units that its shard brings.
struct PredictionMatrixHolderDefinition {
    std::string SectionItemId;   // the shard in the tree
    std::array<PredictionMatrixUnitType, 2> UnitTypes;
    std::string claimKey = "horizon_holder_unlocked_" + SectionItemId;

    int Index() const;
    const std::string& DisplayName() const;
    std::string LockedMessage() const;
    engine::Color SectionColor() const;
    bool Contains(PredictionMatrixUnitType unit) const { return UnitTypes[0] == unit || UnitTypes[1] == unit; }
};

enum class PredictionMatrixHolderAvailability : int { Unavailable, ReadyToUnlock, Unlocked };

// Which holders the player has. Buying a future's shard makes its holder eligible, and a press claims it. The first
// one needs no press: whoever has its shard holds it, except while that is being revealed.
class PredictionMatrix {
public:
    using Unit = PredictionMatrixUnitType;
    using Holder = PredictionMatrixHolderDefinition;

    static constexpr int HolderCount = 5;
    // 1 while the first shard is revealed, 2 while it waits to be activated.
    static constexpr const char* SpaceIntroStateKey = "future_space_shard_intro";
    static constexpr const char* ShardMaterializedStateKeyPrefix = "future_shard_materialized_";

    static std::span<const Holder> HolderDefinitions();
    static const Holder& GetHolderDefinition(Unit unit);         // for any of the ten units
    static int GetHolderIndex(std::string_view sectionItemId);   // -1 for anything else

    // --- Claims. For an index without a holder the answer is no.
    static bool IsHolderEligible(int index);
    static bool IsHolderClaimed(int index);
    static PredictionMatrixHolderAvailability GetHolderAvailability(int index);
    static bool IsUnitUnlocked(Unit unit);
    static int UnlockedHolderCount();
    static bool TryUnlockHolder(std::string_view sectionItemId);
    static int UnlockEligibleHolders();   // answers how many
    inline static engine::Event<> HolderStateChanged;

    static bool IsTabUnlocked();
    static int GetCount();   // 1 while nothing runs, and something could be started or claimed
    // The next unit that the player has, in the order of the holders and round again.
    static std::optional<Unit> TryGetNextResearchUnit(Unit currentUnit, const std::set<Unit>& maxedUnits);

    // --- A shard is bought
    // Tuning runs claim and start research themselves: a purchase has no reveal then.
    inline static engine::Lasting<bool> isAutomated = false;
    static void OnItemBought(const ItemInfo& item);
    inline static engine::Event<> OnShardBought;
    // Raised with the index of the holder. Unless a listener begins a Reveal, all goes as if cutscenes were skipped.
    inline static engine::Event<int> OnRevealWanted;

    // The player is being shown a new shard, for as long as this lives.
    class Reveal {
    public:
        explicit Reveal(int index);
        ~Reveal();
        Reveal(const Reveal&) = delete;
    };
    static bool IsSpaceIntroPending();
    static bool IsSpaceAwaitingActivation();
    // The shard has grown in the engine. The first one counts only while it waits to be activated.
    static bool IsShardMaterialized(int index);
    static void SetShardMaterialized(int index);
    static void ActivateSpaceShard();   // claims the first holder, and starts entropy
    // Calls ActivateSpaceShard for a player whose reveal was cut short, also by the end of the program.
    static void FinishIntroduction();

    // --- Called by nobody today

    static bool WillRevealHolderOnPurchase(const ItemInfo& item);
};

}   // namespace game
