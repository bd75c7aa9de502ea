#pragma once

#include "core/BigNumber.h"
#include "engine/base/Lasting.h"

namespace game {

class ItemInfo;

// One thing that a player is asked to do.
struct Mission {
    enum class MissionType { Collect, Spend, Photo, Cost, Rank };
    MissionType type = MissionType::Collect;
    std::string reqItemId;
    double reqAmount = 0;
    double earned = 0;

    double GetProgress() const { return reqAmount > 0 ? earned / reqAmount : 1; }
};

// Missions that pay one prize together.
struct MissionGroup {
    enum class PrizeType {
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
    PrizeType prizeType = PrizeType::Lootbox;
    std::string prizeID;
    std::vector<Mission> missions;

    bool IsComplete() const {
        return std::ranges::all_of(missions, [](const Mission& mission) { return mission.GetProgress() >= 1; });
    }
};

// The chapters of the main simulation. A glitch in the tree stands for each of them.
class PrimaryMissionController {
public:
    std::string GetChapterOfGlitch(std::string_view) const { return ""; }   // "" for a glitch that belongs to none
    bool IsChapterActiveOrPast(std::string_view) const { return false; }
    bool IsCurrentMissionItem(std::string_view) const { return false; }

    struct ChapterProgress {
        int completed = 0, collected = 0, total = 0;
    };
    ChapterProgress GetChapterProgress(std::string_view) const { return {}; }
};

// The missions of the running simulation.
class MissionController {
public:
    static PrimaryMissionController& PrimaryMissions() {
        static PrimaryMissionController controller;
        return controller;
    }

    inline static std::vector<MissionGroup> missionGroups;
    inline static engine::Lasting<double> rankLevel = 1;

    // The group whose prize is this item; null for none.
    static const MissionGroup* GetUnlockMissionGroupForItem(const ItemInfo& item);
};

}   // namespace game
