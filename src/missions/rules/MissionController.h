#pragma once

#include "engine/base/Event.h"
#include "missions/rules/Mission.h"

namespace MissionsV2 {
struct MissionData;
}

namespace game {

class PrimaryMissionController;
struct SaveFile;

// The missions of the running simulation: its ranks, and in the main simulation the chapters.
class MissionController : public engine::Mortal {
public:
    // Null while no simulation runs.
    static MissionController* GetMissionController();
    // The new controller replaces the last one, and lives until the simulation ends. Only the main simulation has
    // chapters.
    static MissionController& Start(RankRule rule);
    static MissionController& Start(RankRule rule, MissionsV2::MissionData chapters);
    static void End();
    ~MissionController() override;

    PrimaryMissionController* PrimaryMissions() const { return primary.get(); }

    void Load(const SaveFile& save);
    void Store(SaveFile& save) const;
    void Step(double seconds);
    bool isPaused = false;   // the event hasn't begun, or is over

    // --- The rank

    std::vector<Rank> rankRule;   // never empty
    double rankLevel = 1;
    Rank& currentRank() { return rankRule[rankIndex]; }
    std::vector<Mission>& missions() { return currentRank().missions; }

    // Takes up the rank that the player has reached.
    void ResetRank();
    inline static engine::Event<> OnRankReset;
    // Whoever plays an event again, at a challenge level above 1, has its logits and badges already.
    static void TurnPrizesIntoPoints(std::vector<Mission>& missions, double challengeLevel);

    // Credits what has happened since the last call, and counts what is complete.
    void UpdateMission();
    // Also completes the missions whose amount is owned, however it came.
    void CheckMissionProgress();
    inline static engine::Event<> OnUpdated;   // something that the rank's displays show has changed

    bool allMissionsComplete = false, allMissionsCollected = false;
    inline static engine::Event<> OnAllMissionsCollected;   // raised once in a scene

    static int MissionsNeededToRankUp(int numMissions);
    int MissionsNeededToRankUp() { return MissionsNeededToRankUp(int(missions().size())); }

    // The missions to show in so many rows.
    std::vector<Mission*> MissionsForRows(size_t rows);
    Mission* GetCurrentPhotoMission(size_t rows);
    // Lets time away and time warps count towards the time that missions took.
    inline static engine::Lasting<double> secondsAddedToTimerOnNextFrame = 0;

    // --- Groups. The dinosaurs have none: they count missions one by one.

    std::vector<MissionGroup> missionGroups;
    MissionGroup* curMissionGroup = nullptr;   // the first group that isn't collected
    void RefreshMissionGroups();
    static bool HasGroups();   // the dinosaurs' missions stand alone, each with a geode
    static int MaxMissionsPerGroup();
    int RequiredMissionGroups() const { return int(missionGroups.size()); }
    // The group whose prize is this item; null if there is none.
    static MissionGroup* GetUnlockMissionGroupForItem(const ItemInfo& item);

    // --- Geodes, which the dinosaurs' missions pay

    int CountGeodes();
    // Collects every mission that is complete and grants its geode. Answers how many there were.
    int CollectGeodes();
    static bool waitingForLootbox();   // a box or a card is yet to be shown

    // --- For tests and tools

    // Counts the mission on this item as done and collected, if the statistic shows that it was.
    void PatchMission(std::string_view statID, std::string_view itemID);
    void PrestigeAllRank();   // takes up the first rank's missions, whatever the player's rank

private:
    explicit MissionController(RankRule rule);

    void ReadRank();
    void TakeUp(size_t rank);
    void RevealMissions(bool afterPurchase);
    void Count();
    void PassTime(double seconds);
    void TellIfChanged();

    std::unique_ptr<PrimaryMissionController> primary;
    size_t rankIndex = 0;
    bool wereAllCollected = false;
    std::vector<std::tuple<double, bool, bool, bool>> shown;   // what the displays were last told of each mission
};

}   // namespace game
