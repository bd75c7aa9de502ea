#pragma once

#include "missions/rules/ItemById.h"
#include "missions/rules/TreeType.h"
#include "save/MissionsSaveData.h"

namespace engine {
class DataNode;
}

// The chapter missions of the main simulation: what content/missions says, and how far the player is with it.
namespace MissionsV2 {

class Prize;
struct Unit;

enum class ObjectiveType : int {
    Collect,   // the most that was owned at once, or what the player does: see PrimaryMissionInteractionCatalog
    Reach,     // no mission of the game asks for this, and nothing counts it
    Photo,
    Cost,   // the amount that is owned at this moment
    Rank,   // the level of a progress bar
    Stat,   // the growth of a statistic while the mission is active
};

// What the author thinks of an objective. The player sees what PrimaryMissionOomCalculator works out.
enum class ObjectiveDifficulty : int { Normal, Medium, Hard };

struct Objective {
    std::string id;
    ObjectiveType type = ObjectiveType::Collect;
    ObjectiveDifficulty difficulty = ObjectiveDifficulty::Normal;
    game::ItemById reqItemId;
    double reqAmount = 0;

    bool complete = false;
    bool hidden = false;   // the target's name would give away what is yet to come
    double currentValue = 0;
    bool statBaselineCaptured = false;
    double statBaselineValue = 0;

    float GetProgress() const { return reqAmount > 0 ? float(currentValue / reqAmount) : 0; }
    game::ItemInfo& GetReqItem() const { return *reqItemId; }
    std::string GetCaption(bool forceNewline) const;
    const engine::Sprite* GetIcon() const;

    ObjectiveSaveData GetSaveData() const;
    void LoadSaveData(const ObjectiveSaveData& data);
};

enum class ReqType : int { Item, PrimaryLevelLock, MissionCollected };

struct Req {
    ReqType type = ReqType::Item;
    game::ItemById itemId;
    double amount = 1;
    int level = 0;
    std::string missionId;

    bool IsMet(const Unit& unit) const;
};

struct Mission {
    std::string id;
    std::vector<Objective> objectives;
    std::vector<std::shared_ptr<const Prize>> prizes;
    std::vector<Req> reqs;
    std::string ChapterId;
    TreeType OwnerTrack = TreeType::NONE;
    const engine::DataNode* source = nullptr;   // where the mission is written; null for one that code has made

    bool active = true;   // progress counts for the mission now
    bool collected = false;
    bool missingFromSave = false;

    bool Complete() const { return std::ranges::all_of(objectives, &Objective::complete); }
    bool IsClaimable() const { return !collected && Complete(); }
    bool ReqsMet(const Unit& unit) const;
    bool AsksFor(std::string_view itemId) const;

    MissionSaveData GetSaveData() const;
    void LoadSaveData(const MissionSaveData& data);
};

// For repairs and resets: the player neither gets nor loses a prize.
void MarkMissionCollected(Mission& mission);
void ResetMission(Mission& mission);
void TakeBackMission(Mission& mission);   // also resets the items that the mission asks for, but for premium purchases
// Whether the player has paid for the item with Varadodiz or in a store, so that no reset takes it back.
bool IsPremiumPurchase(const game::ItemInfo& item);

struct Chapter {
    std::string chapterId;   // an item of the tree; the chapter's glitch is the one linked to it
    std::string itemIdStart;
    std::string itemIdEnd;   // "" for a chapter that has no end step
    TreeType treeType = TreeType::NONE;
    std::vector<Mission> missions;
    std::vector<Req> reqs;
    const engine::DataNode* source = nullptr;

    bool missingFromSave = false;

    bool AllCollected() const { return std::ranges::all_of(missions, &Mission::collected); }
    bool ReqsMet(const Unit& unit) const;
    game::ItemInfo* Glitch() const;   // null for a chapter without a glitch

    std::string GetDisplayName() const { return GetDisplayName(chapterId, true); }
    static std::string GetDisplayName(const std::string& id, bool insertChapterIndex);
    const engine::Sprite* GetIcon() const;

    ChapterSaveData GetSaveData() const;
    void LoadSaveData(const ChapterSaveData& data);

    // What Glitch() found, and in which registry.
    mutable game::ItemInfo* glitch = nullptr;
    mutable int64_t fromRegistry = -1;
};

struct Unit {
    std::vector<Chapter> trackOne, trackTwo, trackThree;

    std::vector<Chapter>& Track(TreeType track);
    const std::vector<Chapter>& Track(TreeType track) const { return const_cast<Unit*>(this)->Track(track); }

    std::vector<Mission*> AllMissions();   // track by track, in the order of play
    Mission* FindMission(std::string_view missionId);
    const Mission* FindMission(std::string_view id) const { return const_cast<Unit*>(this)->FindMission(id); }

    UnitSaveData GetSaveData() const;
    void LoadSaveData(const UnitSaveData& data);

    UnitSaveData tuning{};   // figures of balancing runs, kept only for the next save; its tracks stay empty
};

struct MissionData {
    std::vector<Unit> units;   // the game plays the first unit

    SaveData GetSaveData() const;
    // Records are matched by their ids. Parts that the save doesn't know stay as the content has them, and are marked
    // as missing.
    void LoadSaveData(const SaveData& data);
};

}   // namespace MissionsV2
