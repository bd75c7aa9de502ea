#include "chamber/rules/FutureBreach.h"
#include "debug/rules/PrimarySimulationLockManager.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "save/TimerManager.h"
#include "support/WholeGame.h"
#include "support/worlds/Predicting.h"

namespace game {

namespace {

using enum PredictionMatrixUnitType;
using Manager = PredictionMatrixResearchManager;
using Target = PrimarySimulationLockManager::ResetTarget;

// A player who has been through all five futures.
class LockReset : public WholeGame {
protected:
    LockReset() {
        OpenWithoutScene();
        Manager::playsWithoutFrames = true;
        FinishTheExperiment();
        PassTheBreach();
        PlayChaptersUpToTheEndOf("k_earth_optimization");
        OwnShards(5);
        for (const char* id : {"k_clean_energy", "k_agi", "k_neurotech"}) ItemInfo::FindItem(id).dVar4 = 1;
        "store_skyhook"_item->SetOwned(1);
        "stat_total_player_level"_item->SetOwned(90);
        "stat_entropy_this_sim"_item->SetOwned(1e30);
        "stat_total_entropy_bit_fill_count"_item->SetOwned(40);
        SetPrediction(TotalEffects, 7, 2);
        research().TryStartResearch(Ideas);
    }

    static bool IsCollected(const char* mission) { return primaryMissions()->Unit().FindMission(mission)->collected; }
};

TEST_F(LockReset, TakesTheWholeFutureBackAndKeepsWhatWasPaidFor) {
    ASSERT_TRUE(PrimarySimulationLockManager().ResetToCurrentLockLevel());
    EXPECT_EQ("stat_total_entropy_bits_on_reboot"_item->owned(), 0) << "the canisters would pay on top";
    Close();
    OpenWithoutScene();
    EXPECT_TRUE(FutureBreach::IsFutureBreachPt1Finished());
    EXPECT_FALSE(FutureBreach::IsFutureBreachPt2Finished());
    for (const auto& chapter : primaryMissions()->GetAllChaptersOnTrack(MissionsV2::TreeType::FUTURE))
        for (const auto& mission : chapter.missions) EXPECT_FALSE(mission.collected) << mission.id;
    EXPECT_EQ(PredictionMatrix::UnlockedHolderCount(), 0);
    EXPECT_EQ(Manager::TotalCompletedUpgrades() + Manager::GetPromotionCount(TotalEffects), 0);
    EXPECT_FALSE(TimerManager::TimerExists(Manager::CompletionTimerKey));
    EXPECT_EQ("k_agi"_item->TimesBought(), 0);
    EXPECT_EQ("k_clean_energy"_item->TimesBought(), 1);
    EXPECT_EQ("store_skyhook"_item->owned(), 1);
    EXPECT_EQ("stat_chronos_preload_level"_item->owned(), 72);
    EXPECT_GE(Calculator::bank().d, 1e43);
}

TEST_F(LockReset, WithoutTheCutscenesBeginsAtTheAugmentedHuman) {
    ASSERT_TRUE(PrimarySimulationLockManager{.resetFutureCutscenes = false}.ResetToCurrentLockLevel());
    EXPECT_TRUE(IsCollected("k_crewed_mars"));
    EXPECT_FALSE(IsCollected("tech_mrna") || IsCollected("k_human_prosperity"));
    EXPECT_EQ("k_neurotech"_item->TimesBought(), 0);
    EXPECT_EQ(std::pair(Manager::GetLevel(Knowledge), Manager::GetPromotionCount(Knowledge)), std::pair(40, 5));
    EXPECT_TRUE(PredictionMatrix::IsUnitUnlocked(SimSpeed));
    EXPECT_FALSE(PredictionMatrix::IsUnitUnlocked(TotalEffects));
}

TEST_F(LockReset, TakesBackTheFuturesOfLaterLevels) {
    ASSERT_TRUE(PrimarySimulationLockManager().SetMaxValuesBackToTarget(Target::Molluscs));
    EXPECT_EQ(PredictionMatrix::UnlockedHolderCount(), 3);
}

TEST_F(LockReset, ChangesNothingWithoutABackup) {
    std::filesystem::create_directories(SaveFileIO::ConvertSaveFileTitleToSaveFilename("BeforeLockLevelReset.gd") /
                                        "in the way");
    ExpectError("BeforeLockLevelReset");
    ExpectError("nothing is reset");
    EXPECT_FALSE(PrimarySimulationLockManager().SetMaxValuesBackToTarget(Target::Molluscs));
    EXPECT_EQ("stat_total_player_level"_item->owned(), 90);
    EXPECT_EQ(research().ActiveResearch(), Ideas);
}

}   // namespace

}   // namespace game
