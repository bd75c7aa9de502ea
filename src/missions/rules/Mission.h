#pragma once

#include "missions/rules/ItemById.h"
#include "missions/rules/TreeType.h"
#include "rewards/rules/Reward.h"

// The missions of the dinosaurs, the Beyond and the events: a list for each rank.
namespace game {

struct MissionSaveData;
struct RankSaveData;
struct Mission;

// Missions that follow each other and pay one prize together.
struct MissionGroup {
    // Older names of some rewards. Missions may be written with these names, too.
    enum class PrizeType : int {
        Lootbox,
        Unlock,
        Card,
        Stardust,
        DarkMatter,
        Varadodiz,
        Durire,
        Badge,
        Entropy,
        Leaderboard_currency,
        Idea,
        LevelPoint,
        Metabit,
        Knowledge,
        Singularity_shard,
    };

    Reward::Kind prizeType = Reward::Kind::Lootbox;
    std::string prizeID;   // a loot box, an item, or an amount written as text
    double prizeAmount = 0;
    int groupIndex = 0;                 // the group's place in the rank, from 1
    std::vector<Mission*> missions{};   // the rank owns the missions
    bool isAnnounced = false;           // the player has heard that the prize waits

    bool IsActive() const;
    bool IsComplete() const;
    bool IsCollected() const;

    double GetPrizeAmount() const;
    std::string GetAmt() const;             // "" for a prize that is an item
    ItemInfo* GetPrizeUnlockInfo() const;   // the item that the group brings; null for other prizes
    const engine::Sprite* GetIcon() const;
    static bool UsesReadablePrizeAmount(Reward::Kind type);

    // Marks, pays and saves; false when it is collected already. In the main simulation a claim that isn't forced waits
    // for new life to be revealed, and is shown in a popup.
    bool ClaimPrize(bool forceClaim);
    inline static engine::Event<const MissionGroup&, bool> OnClaimed;   // the flag: a popup should show the prize

    // --- For tests and tools

    int GetCompleted() const;
    int GetCollected() const;
};

Reward::Kind KindOf(MissionGroup::PrizeType type);
// Finds a reward by its word on the list, or by its older name.
std::optional<Reward::Kind> PrizeNamed(std::string_view name);

// One thing that a rank asks of the player.
struct Mission {
    enum class MissionType : int {
        Collect,   // what is gained while the rank lasts
        Spend,     // no mission of the game asks for this, and nothing counts it
        Photo,
        Cost,   // the amount that is saved up at this moment
        Rank,   // the level of a progress bar
    };
    using TreeType = MissionsV2::TreeType;

    MissionType type = MissionType::Collect;
    ItemById reqItemId;
    double reqAmount = 0;
    Reward::Kind prizeType = Reward::Kind::Lootbox;
    std::string prizeID{};
    double prizeAmount = 0;
    bool hidden = false;   // the target reads "???" until the player has come near it
    // For missions of the main simulation from before it had chapters.
    TreeType treeType = TreeType::NONE;
    std::string chapterItemID{};

    double earned = 0;
    double currentTrackedValue = 0;   // the amount that was owned at the last check
    bool active = true;
    bool complete = false;
    bool collected = false;
    double timeToComplete = 0;   // in seconds

    ItemInfo& reqItem() const { return *reqItemId; }
    float GetProgress() const { return reqAmount > 0 ? float(earned / reqAmount) : 1; }
    bool CheckCompleted() const;
    std::string GetCaption(bool forceNewline) const;
    const engine::Sprite* GetIcon() const;

    MissionSaveData GetSaveData() const;
    void LoadSaveData(const MissionSaveData& data);
};

struct Rank {
    std::string title;   // the term of the rank's title
    float targetHrs = 0;
    std::vector<Mission> missions;

    int completed = 0, collected = 0;   // groups, or missions in a rank without groups
    BigNumber tuningElapsed;            // seconds

    RankSaveData GetSaveData() const;
    void LoadSaveData(const RankSaveData& data);
};

// The ranks of one simulation, in their order.
struct RankRule {
    std::vector<Rank> ranks;
};

}   // namespace game
