#pragma once

#include "engine/base/Event.h"
#include "missions/rules/MissionData.h"

namespace MissionsV2 {

enum class ClaimRequestResult : int {
    ShowPopup,   // the mission can be claimed
    Blocked,     // no claim is possible while something else is shown
    AlreadyClaimed,
    Unavailable,
};

enum class DifficultyLevel : int { Normal = 0, Hard = 2 };

// Runs the chapter missions: which is current, how progress is measured, what a claim does. It has no timing of its
// own; PrimaryMissionController calls it when something has changed.
class PrimaryMissionRuntime {
public:
    explicit PrimaryMissionRuntime(MissionData authored);
    PrimaryMissionRuntime(const PrimaryMissionRuntime&) = delete;

    MissionData data;
    Unit& unit() { return data.units.front(); }

    // --- Where the player is

    Chapter* FindChapter(TreeType track, std::string_view chapterId);
    bool IsTrackUnlocked(TreeType track);
    // The first mission that isn't collected and waits for nothing; null if there is none.
    Mission* GetCurrentMission(TreeType track);
    // Appends the current mission, unless the breach hides it, and the other active ones of its chapter.
    void CreditableMissions(TreeType track, std::vector<Mission*>& missions);

    // False for no mission, and for one that the breach hides.
    static bool IsCreditable(const Mission* mission, TreeType track);

    // --- Progress

    static void CheckProgress(Mission& mission);
    // Begins to count a statistic: what it grew before doesn't count.
    static void PrepareStatBaseline(Mission& mission);
    // A reboot empties the converters, so missions that count their work begin a new baseline.
    void PrepareForReboot();
    static bool IsDeltaCollect(const Objective& objective);   // counts what a statistic grows by

    // --- Claims

    ClaimRequestResult RequestClaim(const Mission& mission);
    // Pays, opens what the mission opens, and saves. Does nothing for a mission that is collected.
    void ConfirmClaim(Mission& mission);
    inline static engine::Event<Mission&, TreeType> OnMissionClaimed;
    // A new player has won Varadodiz, and doesn't know yet what it is.
    inline static engine::Event<> OnFirstVaradodiz;

    DifficultyLevel GetDifficulty(const Mission& mission);

    // --- For tests and tools

    static const std::vector<ChapterSaveData>& SaveTrackFor(const UnitSaveData& unitSave, TreeType track);
    // What a save would say now: whether all objectives of the chapter are reached. False for an unknown chapter.
    bool IsChapterComplete(size_t unitIndex, TreeType track, std::string_view chapterId) const;

    // --- Called by nobody today

    static bool IsCurrencyStat(std::string_view reqItemId);   // grows by itself, without any purchase

private:
    void MarkNonChapterGlitchDone(const Mission& mission);
    void AttemptToStartChapter(const Mission& mission);

    std::map<const Mission*, DifficultyLevel> difficulties;
};

}   // namespace MissionsV2
