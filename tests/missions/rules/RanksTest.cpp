#include <gtest/gtest.h>

#include "economy/Calculator.h"
#include "engine/system/DataFile.h"
#include "items/ItemLiterals.h"
#include "missions/rules/MissionContent.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"
#include "missions/rules/PrimaryMissionInteractionProgress.h"
#include "rewards/rules/PrizeQueue.h"
#include "save/SaveFile.h"
#include "support/FreshItems.h"
#include "support/Goods.h"

using namespace game;
using enum SimulationOrigin;

namespace {

MissionController& Start(const std::string& missions) {
    auto& controller =
        MissionController::Start(MissionContent::ReadRanks(engine::DataFile::Parse("rank r\n" + missions, "ranks")));
    controller.ResetRank();
    controller.UpdateMission();
    return controller;
}

std::string MissionsPaying(std::initializer_list<const char*> prizes) {
    std::string lines;
    for (const char* prize : prizes) lines += fmt::format("\tcollect thing 5\n\t\tprize {}\n", prize);
    return lines;
}

std::vector<size_t> SizesOfGroups(const MissionController& controller) {
    std::vector<size_t> sizes;
    for (const MissionGroup& group : controller.missionGroups) sizes.push_back(group.missions.size());
    return sizes;
}

// A mission completes in the step after the one that credits it.
void Own(ItemInfo& item, double amount) {
    item.SetOwned(amount);
    for (int step = 0; step < 2; ++step) MissionController::GetMissionController()->Step(0.02);
}

}   // namespace

TEST(Ranks, FormGroupsOfUpToThreeWithTheSamePrize) {
    FreshItems fresh(Beyond);
    const char *a = "stardust 5", *b = "stardust 6";
    EXPECT_EQ(SizesOfGroups(Start(MissionsPaying({a, a, a, a, a, a, a, a}))), (std::vector<size_t>{3, 3, 2}));
    EXPECT_EQ(SizesOfGroups(Start(MissionsPaying({a, a, b, a}))), (std::vector<size_t>{2, 1, 1}));
    GameScene::SetSimulation(Dinosaurs);
    EXPECT_TRUE(Start(MissionsPaying({a, a})).missionGroups.empty());

    for (auto [missions, needed] : {std::pair{9, 9}, {10, 8}, {12, 10}, {13, 10}, {20, 17}})
        EXPECT_EQ(MissionController::MissionsNeededToRankUp(missions), needed);
}

TEST(Ranks, CreditGrowthAndFollowWhatIsSavedUp) {
    FreshItems fresh(Beyond);
    ItemInfo &counted = Statistic("counted", 10), &stardust = Statistic("stat_stardust");
    MissionController& controller = Start("\tcollect counted 99\n\tcost stat_stardust 50");
    for (double owned : {25, 5, 12}) Own(counted, owned);
    EXPECT_EQ(controller.missions()[0].earned, 22);

    for (auto [owned, isComplete] : {std::pair{50, true}, {49, false}}) {
        Own(stardust, owned);
        EXPECT_EQ(controller.missions()[1].complete, isComplete);
    }
}

TEST(Ranks, NameTheCurrencyThatTheyAskFor) {
    FreshItems fresh(Beyond);
    Statistic("stat_stardust"), Statistic("stat_energy");
    std::vector<Mission>& missions = Start("\tcollect stat_stardust 50\n\tcost stat_energy 50").missions();
    EXPECT_EQ(missions[0].GetCaption(false), "Collect <b><color=#ffffff>stardust</color></b>");
    EXPECT_EQ(missions[1].GetCaption(false), "Pay energy from missions to the stars");
    GameScene::SetSimulation(Event);
    Statistic("stat_currency_event");
    missions[1].reqItemId = "stat_currency_event"_id;
    EXPECT_TRUE(missions[1].GetCaption(false).starts_with("Save up ")) << "an event has no such missions";
}

TEST(Ranks, AGroupPaysOnceAlsoInTheBeyondAndTheSaveRemembersIt) {
    FreshItems fresh(Beyond);
    ItemInfo& thing = Statistic("thing");
    int told = 0;
    engine::ScopedConnection listener = MissionController::OnAllMissionsCollected.Connect([&] { ++told; });
    std::string rank = MissionsPaying({"darkmatter 40", "darkmatter 40"});
    MissionController& controller = Start(rank);
    Own(thing, 5);
    ASSERT_TRUE(controller.curMissionGroup->IsComplete());

    engine::LogWatch log;
    EXPECT_TRUE(controller.missionGroups[0].ClaimPrize(false));
    EXPECT_FALSE(controller.missionGroups[0].ClaimPrize(false));
    Own(thing, 6);
    EXPECT_EQ(Calculator::bank().e, 40);
    EXPECT_EQ(told, 1);

    SaveFile save;
    controller.Store(save);
    MissionController& again = Start(rank);
    again.Load(save);
    EXPECT_TRUE(again.missionGroups[0].IsCollected());
    EXPECT_EQ(again.missionGroups[0].GetCollected(), 2);
    EXPECT_EQ(again.missionGroups[0].GetCompleted(), 2);
}

TEST(Ranks, AMissionOfAnOlderSaveIsSettledByWhatShowsThatItWasDone) {
    FreshItems fresh(Beyond);
    ItemInfo& proof = Statistic("proof");
    Statistic("thing");
    MissionController& controller = Start("\tcollect thing 5");
    for (bool isDone : {false, true}) {
        proof.SetOwned(isDone);
        controller.PatchMission("proof", "thing");
        EXPECT_EQ(controller.missions()[0].collected, isDone);
    }
}

TEST(Ranks, TheFirstRankCanBeTakenUpAgain) {
    FreshItems fresh(Dinosaurs);
    Statistic("stat_dino_rank", 2);
    MissionController& controller = Start("\tcollect thing 5\nrank next\n\tcollect thing 9");
    EXPECT_EQ(controller.missions()[0].reqAmount, 9);
    controller.PrestigeAllRank();
    EXPECT_EQ(controller.missions()[0].reqAmount, 5);
}

TEST(Ranks, AnItemIsNotLostWhileItsPriceCantBePaid) {
    FreshItems fresh(Beyond);
    ItemInfo &planet = Goods({.type = "planet"}), &stardust = Statistic("stat_stardust");
    MissionGroup& group = Start("\tcost stat_stardust 50\n\t\tprize unlock planet").missionGroups[0];
    Own(stardust, 50);
    EXPECT_FALSE(group.ClaimPrize(false));
    Calculator::SetBank(Cry::MakeA(60));
    EXPECT_TRUE(group.ClaimPrize(false));
    EXPECT_EQ(std::pair(planet.owned(), Calculator::bank().a), std::pair(1.0, BigNumber(10)));
}

TEST(Ranks, WhatWasSavedUpStaysDoneOnceItIsPaidAlsoInOlderSaves) {
    FreshItems fresh(Beyond);
    Goods({.type = "planet"});
    ItemInfo& stardust = Statistic("stat_stardust");
    engine::ScopedConnection statistics =
        Calculator::OnBankChange.Connect([&](const Cry& bank) { stardust.SetOwned(bank.a); });
    std::string rank = "\tcost stat_stardust 50\n\t\tprize unlock planet";
    MissionController& controller = Start(rank);
    Calculator::SetBank(Cry::MakeA(60));
    controller.UpdateMission();
    ASSERT_TRUE(controller.missionGroups[0].ClaimPrize(false));
    EXPECT_EQ(controller.currentRank().completed, 1);

    SaveFile save;
    controller.Store(save);
    save.beyondRanks[0].missions[0].complete = false;
    MissionController& again = Start(rank);
    again.Load(save);
    again.UpdateMission();
    EXPECT_EQ(again.currentRank().completed, 1);
}

TEST(Ranks, ARerunPaysPointsInsteadOfLogitsAndBadges) {
    FreshItems fresh(Event);
    Statistic("stat_enhancement_level", 3);
    ItemInfo& score = Statistic("stat_event_leaderboard_currency");
    MissionController& controller = Start(MissionsPaying({"durire 10", "badge bronze", "badge silver"}));
    std::vector<std::string> points;
    for (const MissionGroup& group : controller.missionGroups) points.push_back(group.prizeID);
    EXPECT_EQ(points, (std::vector<std::string>{"100", "200", "400"}));
    controller.missionGroups[0].ClaimPrize(false);
    EXPECT_EQ(score.owned(), 100);
}

TEST(Ranks, FinishedMissionsOfTheDinosaursWaitAsGeodesAndTakeARow) {
    FreshItems fresh(Dinosaurs);
    Statistic("stat_dino_rank", 7);
    ItemInfo& egg = Statistic("egg");
    MissionController& controller =
        Start("\tcollect egg 2\n\tcollect egg 3\n\tcollect egg 9\n\tcollect egg 9\n\tcollect egg 9");
    EXPECT_EQ(controller.rankLevel, 7) << "ranks past the last one repeat it";
    Own(egg, 3);
    EXPECT_EQ(controller.MissionsForRows(3), (std::vector{&controller.missions()[2], &controller.missions()[3]}));

    int geodes = 0;
    engine::ScopedConnection roller = PrizeQueue::OnRoll.Connect([&](auto& box) { geodes += box.count; });
    controller.CollectGeodes();
    controller.CollectGeodes();
    EXPECT_EQ(std::pair(geodes, controller.currentRank().collected), std::pair(2, 2));
    EXPECT_EQ(controller.MissionsForRows(3).size(), 3u);
}

TEST(Ranks, ABaselineOfNothingIsStillABaseline) {
    using Progress = PrimaryMissionInteractionProgress;
    FreshItems fresh;
    ItemInfo& fills = Statistic("stat_total_entropy_bit_fill_count");
    Mission mission{.reqItemId = "stat_metabit_converter_fills", .treeType = Mission::TreeType::ZEZ, .active = false};
    using Catalog = PrimaryMissionInteractionCatalog;
    EXPECT_TRUE(Catalog::TryGetShortLabel(mission));
    EXPECT_NE(Catalog::GetEditorLabel(mission.reqItemId.Id()), mission.reqItemId.Id());
    EXPECT_EQ(Catalog::GetEditorLabel("item_dna"), "item_dna");

    Progress::PrepareMissionActivation(mission);
    for (double owned : {0, 7}) {
        fills.SetOwned(owned);
        Progress::TryUpdateCollectMission(mission);
    }
    for (auto [amount, isComplete] : {std::pair{8, false}, {7, true}}) {
        mission.reqAmount = amount;
        EXPECT_EQ(Progress::IsMissionComplete(mission), isComplete);
    }
    Progress::HandleResetUncompletedMission(mission);
    fills.SetOwned(20);
    Progress::TryUpdateCollectMission(mission);
    EXPECT_EQ(mission.earned, 7);
}
