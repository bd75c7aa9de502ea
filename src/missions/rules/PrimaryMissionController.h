#pragma once

#include "chamber/rules/ChamberProgress.h"
#include "engine/base/Lock.h"
#include "missions/rules/PrimaryMissionRuntime.h"

namespace game {

enum class GameViewID : int;

// The chapters of the main simulation, as the rest of the game meets them. Missions are judged when something happens
// (a purchase, a credit, a claim, a level, a reboot) and twice a second for what grows by itself.
//
// A chapter keeps its state on its glitch: that is owned once the chapter has begun, and marked as past once the
// player has ended it.
class PrimaryMissionController : public engine::Mortal {
public:
    using TreeType = MissionsV2::TreeType;
    using Chapter = MissionsV2::Chapter;
    using ChapterMission = MissionsV2::Mission;

    explicit PrimaryMissionController(MissionsV2::MissionData data);

    MissionsV2::PrimaryMissionRuntime& Runtime() const { return *runtime; }
    MissionsV2::Unit& Unit() const { return runtime->unit(); }
    const TerminusChamberProgress& Terminus() const { return terminus; }

    // Something about the missions may have changed. A display that listens only notes that it is out of date.
    inline static engine::Event<> OnChanged;

    // --- Missions

    // The first mission that isn't claimed; null while the track has none, or the breach hides it.
    ChapterMission* CurrentMission(TreeType track) const { return current[IndexOf(track)]; }
    const std::vector<ChapterMission*>& CreditableMissions() const { return creditable; }
    bool IsCurrentMissionItem(std::string_view itemId) const;
    // Whether naming the item would give away what is yet to come.
    static bool IsHidden(const ItemInfo& item);

    void CheckMissionProgress();
    void RefreshMissionActivation();
    static constexpr double CurrencyPollInterval = 0.5;
    void PollCurrencyProgress(double secondsPassed);
    void CreditInteraction(std::string_view key, double amount, TreeType trackFilter);

    void CreditPhoto(std::string_view itemId);
    std::set<std::string> GetCurrentPhotoMissions() const;   // the items of which photos are wanted
    const MissionsV2::Objective* GetCurrentPhotoObjective(GameViewID view) const;

    // --- Claims

    MissionsV2::ClaimRequestResult Claim(ChapterMission& mission);
    std::vector<ChapterMission*> ClaimableMissions() const;   // only of chapters that are shown
    void ClaimAll();
    double GetCollectedLevelPointTotal() const;

    inline static engine::Lock newLifeCutsceneQueued;   // claims wait while the lock is held
    inline static engine::Lasting<bool> ShowHardMissionLabels = false;

    // --- Chapters. These answer null, false or nothing for an id that no chapter has.

    Chapter* GetChapter(std::string_view chapterId) const;
    bool HasChapter(std::string_view chapterId) const { return GetChapter(chapterId); }
    TreeType GetTreeTypeOfChapter(std::string_view chapterId) const;
    const std::vector<Chapter>& GetAllChaptersOnTrack(TreeType track) const { return Unit().Track(track); }
    std::string GetChapterOfGlitch(std::string_view glitchId) const;
    const Chapter* GetPreviousChapter(std::string_view chapterId) const;

    Chapter* GetCurrentChapter(TreeType track) const;   // answers also while the breach hides the chapter
    ItemInfo& GetNextChapter(TreeType track) const;     // the chapter's glitch; the item "item_error" for none
    // The chapter whose end is pending, else the current one; null where the breach hides it.
    Chapter* GetShownChapter(TreeType track) const;

    bool IsChapterActive(std::string_view chapterId) const;
    bool IsChapterPast(std::string_view chapterId) const;
    bool IsChapterActiveOrPast(std::string_view id) const { return IsChapterActive(id) || IsChapterPast(id); }
    static bool IsChapterComplete(const Chapter& chapter);
    // Whether the chapter's missions can be played: no glitch in the tree keeps them shut.
    static bool IsChapterLive(const Chapter& chapter);

    struct ChapterProgress {
        int completed = 0, collected = 0, total = 0;
    };
    ChapterProgress GetChapterProgress(std::string_view chapterId) const;

    // --- The end of a chapter: it is pending from its last claim until the player ends it.

    Chapter* GetPendingChapter(TreeType track) const;
    bool EndChapter(TreeType track);   // false when none is pending, and before the first reboot
    inline static engine::Event<TreeType> onChapterComplete;

    // --- The breach and the future

    static std::string_view FirstChapterBehindBreach(TreeType track);
    static bool ShouldHideMissionForFutureBreach(TreeType track, std::string_view chapterId);
    // Whether the player can validate the experiment: it is finished, and so is the last chapter before the breach.
    bool IsValidationReady() const;
    static constexpr std::string_view ValidateMissionItemId = "k_brain_computer_interface";

    static std::string_view ChapterOfFutureGate(std::string_view futureGateId);   // "" for an item that is no gate
    const Chapter* GetFutureGateChapter(std::string_view futureGateId) const;
    bool IsFutureGateChapterRequirementMet(std::string_view futureGateId) const;

    // --- Repairs and resets

    void LoadSaveData(const MissionsV2::SaveData& data);
    // Once for each save: what was owned before there were missions counts as collected, without its prizes.
    void ForcePatchMissions();
    void ResetPrimarySimMissons(int lockLevel);   // resets the missions of this lock level and of higher ones
    void ResetUncompletedPrimarySimMissions();    // called for a reboot

    // --- For tests and tools

    // Whether missions allow this item to be shown.
    bool IsUnlockedByMissions(const std::string& itemId) const;

private:
    void Activate(TreeType track);
    void Credit(MissionsV2::ObjectiveType type, std::string_view key, double amount, TreeType trackFilter);
    void OnItemBought(ItemInfo& item);
    void ClaimAutomatically();
    void OpenGlitchesOfBegunChapters();

    std::unique_ptr<MissionsV2::PrimaryMissionRuntime> runtime;
    TerminusChamberProgress terminus;
    std::array<ChapterMission*, 3> current{};
    std::array<Chapter*, 3> activated{};   // the chapters in which missions may be active
    std::vector<ChapterMission*> creditable;
    double untilPoll = 0;
};

// Null outside the main simulation.
PrimaryMissionController* primaryMissions();

}   // namespace game
