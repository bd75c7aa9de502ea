#include "core/Constants.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "online/rules/accounts/CrossplatformSave.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/Claims.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "save/DeleteSave.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"
#include "save/Serializer.h"
#include "support/services/WithAccounts.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace game {
namespace {

class CloudSave : public WithAccounts {
protected:
    CloudSave() {
        OpenWithoutScene();
        TimeManager::instance().totalTimePlayed = 1000_s;
        SignIn();
    }

    void StoreCopy(double age, double playTime) {
        Change([=](Cloud& cloud) { cloud.metaData = {{"dateUpdated", cloud.now - age}, {"playTime", playTime}}; });
    }
    size_t Uploads() const { return Asked("PUT", "/file").size(); }
    static void SetCubes(double amount) { Calculator::SetBank(Cry::MakeC(amount)); }
    double CubesAfterAKill() {
        Kill();
        SetUpService();
        OpenWithoutScene();
        PassOnline(1);
        return Calculator::bank().c;
    }
    // The cloud has a game with 7 Varadodiz, this machine one with 3.
    void UploadAndPlayOn() {
        SetCubes(7);
        CrossplatformSave::UploadCurrentBackup({});
        Settle();
        SetCubes(3);
        SaveSystem::SaveGameAndWait();
    }
};

TEST_F(CloudSave, IsTheGameAsItIsWithItsOwnSizeAndPlayTime) {
    SaveFileIO::SetCurrentSaveSlotIndex(SaveFileIO::SaveSlot2);
    SetCubes(7);
    CrossplatformSave::UploadCurrentBackup(Noted());
    CrossplatformSave::UploadCurrentBackup(Noted());
    TimeManager::instance().totalTimePlayed = 5000_s;
    Settle();
    EXPECT_THAT(outcomes, ElementsAre(HasSubstr("Another transfer"), "ok"));
    Json metaData = Kept().metaData;
    EXPECT_EQ(*Quillon::Serializer::FromByteArray(Kept().bytes).customVars.Find("bank_c"), "7");
    EXPECT_EQ(metaData["fileSize"].Int(), int(Kept().bytes.size()));
    EXPECT_EQ(metaData["playTime"].Number(), 1000);
    EXPECT_EQ(metaData["gameVersion"].Text(), Constants::VERSION);
    EXPECT_THAT(Asked("POST", "metadata")[0].headers["authorization"], testing::StartsWith("Bearer secret-id"));
    EXPECT_EQ(CrossplatformSave::HoursUntilNextUpload(), 6);
    EXPECT_TRUE(SaveSystem::IsAutoSaveActive());
}

TEST_F(CloudSave, HoldsNoSaveBackWhileItIsSent) {
    CrossplatformSave::UploadCurrentBackup({});
    SetCubes(9);
    Close();
    OpenWithoutScene();
    EXPECT_EQ(Calculator::bank().c, 9);
}

TEST_F(CloudSave, IsReplacedByItselfOnlyWhenItIsOldAndBehind) {
    struct Case {
        double age, playTime;
        bool isSwitchedOn, uploads;
    };
    for (auto [age, playTime, isSwitchedOn, uploads] : {Case{21'599, 10, true, false},
                                                        {21'600, 1000, true, false},
                                                        {21'600, 10, false, false},
                                                        {21'600, 999, true, true}}) {
        StoreCopy(age, playTime);
        CrossplatformSave::SetAutoSavesEnabled(isSwitchedOn);
        world().SendFocus(false);
        world().SendFocus(true);
        Settle();
        EXPECT_EQ(Uploads(), uploads) << age << " s old, " << playTime << " s played";
    }
}

TEST_F(CloudSave, IsNotTakenForMissingWhenTheServiceSaysNothing) {
    for (const char* nothing : {"{}", "{ }\n", "null", R"({"message": "Internal server error"})"}) {
        Answer("GET", "saves-history-metadata", {.body = nothing});
        EXPECT_TRUE(CrossplatformSave::TryAutoSaveUpload());
        Settle();
        EXPECT_EQ(Uploads(), 0u) << nothing;
    }
}

TEST_F(CloudSave, IsStoredOnlyOnceTheStorageHasTakenTheFile) {
    service.On("PUT", "/prod/file", Reply{301});
    CrossplatformSave::UploadCurrentBackup(Noted());
    Settle();
    service.On("PUT", "/prod/file", Reply{301, "", {{"Location", "/prod/page"}}});
    Answer("GET", "page", {.body = "Welcome"});
    CrossplatformSave::UploadCurrentBackup(Noted());
    Settle();
    EXPECT_THAT(outcomes, ElementsAre(HasSubstr("HTTP 301"), HasSubstr("HTTP 404")));
    EXPECT_THAT(Kept().metaData, testing::IsEmpty());

    service.On("PUT", "/prod/page", Reply{200});
    CrossplatformSave::UploadCurrentBackup(Noted());
    Settle();
    EXPECT_EQ(outcomes.back(), "ok");
    EXPECT_EQ(Asked("PUT", "/page").back().body.size(), Kept().metaData[0].second.Number());
}

TEST_F(CloudSave, IsKeptWhenThePlayerStartsOverDuringAnUpload) {
    CrossplatformSave::UploadCurrentBackup(Noted());
    ASSERT_TRUE(DeleteSave::DeleteWithCubes());
    WaitForNetwork();
    EXPECT_THAT(outcomes, ElementsAre("Not signed in"));
    EXPECT_EQ(Uploads(), 0u);
}

TEST_F(CloudSave, IsCheckedAfterTwoMinutesAndThenEveryHalfHour) {
    auto checks = [&] { return gameLog.Count("Tick: checking"); };
    world().SendFocus(true);   // the window opens
    PassOnline(119);
    EXPECT_EQ(checks(), 0);
    PassOnline(2);
    EXPECT_EQ(Uploads(), 1u) << "there was no copy";
    PassOnline(10);
    PassUtc(1790_s);
    PassOnline(5);
    EXPECT_EQ(checks(), 1);
    PassOnline(10);
    EXPECT_EQ(checks(), 2);
}

TEST_F(CloudSave, ThatArrivesDamagedLeavesTheGameWhole) {
    UploadAndPlayOn();
    std::string whole = Kept().bytes, flipped = whole, noise = whole;
    flipped[whole.size() / 2] ^= 4;
    std::ranges::reverse(noise);
    for (const Reply& reply : {Reply{.body = whole, .manner = Reply::Manner::Cut},
                               {.body = ""},
                               {.body = whole.substr(0, whole.size() - 9)},
                               {.body = noise},
                               {.body = flipped},
                               {403, "Expired"}}) {
        Answer("GET", "file", reply);
        auto download = CrossplatformSave::DownloadBackup("savedGames.gd", Noted());
        Settle();
        EXPECT_THAT(std::exchange(outcomes, {}), ElementsAre(HasSubstr("Your game is untouched")));
        EXPECT_TRUE(SaveSystem::IsAutoSaveActive() && SaveSystem::HasGame());
    }
    EXPECT_EQ(CubesAfterAKill(), 3);
}

TEST_F(CloudSave, ThatNeverEndsIsGivenUpWithItsPanel) {
    Answer("GET", "file", {.manner = Reply::Manner::Drip});
    auto download = CrossplatformSave::DownloadBackup("savedGames.gd", Noted());
    WaitForNetwork([&] { return !Asked("GET", "/file").empty(); });
    EXPECT_FALSE(SaveSystem::IsAutoSaveActive());
    download = nullptr;
    EXPECT_TRUE(SaveSystem::IsAutoSaveActive());
    CrossplatformSave::UploadCurrentBackup(Noted());
    WaitForNetwork([&] { return !outcomes.empty(); });
    EXPECT_THAT(outcomes, ElementsAre("ok"));
}

TEST_F(CloudSave, ThatCannotBeWrittenRestartsNothing) {
    UploadAndPlayOn();
    ExpectError("savedGamesBackup_replaced");
    for (int number = 1; number <= SaveRestore::MAX_REPLACED_SAVES; ++number)
        std::filesystem::create_directory(SaveRestore::GetReplacedSavePath(number));
    auto download = CrossplatformSave::DownloadBackup("savedGames.gd", Noted());
    Settle();
    EXPECT_THAT(outcomes, ElementsAre(HasSubstr("Nothing has changed")));
    EXPECT_EQ(CubesAfterAKill(), 3);
}

TEST_F(CloudSave, LeavesTheOldGameOrTheNewWhereverTheGameIsKilled) {
    UploadAndPlayOn();
    Answer("GET", "file", {.manner = Reply::Manner::Silent});
    auto download = CrossplatformSave::DownloadBackup("savedGames.gd", {});
    WaitForNetwork([&] { return !Asked("GET", "/file").empty(); });
    download = nullptr;
    EXPECT_EQ(CubesAfterAKill(), 3) << "amid the transfer";

    Answer("GET", "file", {.body = Kept().bytes});
    download = CrossplatformSave::DownloadBackup("savedGames.gd", Noted());
    WaitForNetwork([&] { return !outcomes.empty(); });
    world().SendQuit();   // quitting doesn't save the old game again either
    EXPECT_EQ(CubesAfterAKill(), 7) << "before the restart";
}

TEST(CloudCopies, AreNamedAndComparedWhateverTheLanguage) {
    auto metaData = CrossplatformSave::SavesMetaData::FromJson(*Json::Parse(
        R"({"dateUpdated": 1700000001, "saveFiles": [{"dateCreated": 1700000000}, {"dateCreated": 1700000000.5}]})"));
    EXPECT_EQ(metaData.saveFiles[0].fileName, "savedGames-1700000000.gd");
    EXPECT_EQ(metaData.saveFiles[1].fileName, "savedGames-1700000000.5.gd");
    EXPECT_TRUE(SaveSummary::IsNewerVersion("0_10_0", "0.9.0"));
    EXPECT_FALSE(SaveSummary::IsNewerVersion("0_9_0", "0.9"));
    EXPECT_FALSE(SaveSummary::IsNewerVersion("", "0.9.0"));
}

TEST_F(Online, PaysAGiftOfFiftyOnceWhereverTheGameIsKilled) {
    GoOnline();
    const char* STATISTIC = PlayerStatistics::STAT_GIFT_VARADODIZ;
    for (int frames = 0; frames < 5; ++frames) {
        double before = Calculator::bank().c;
        BackendGateway::UpdatePlayerStatistics({.Statistics = {{STATISTIC, 50}}}, {});
        Pass(1);
        Claims::Claim({Gift::Mark::Statistic, STATISTIC, Reward::Kind::Varadodiz, 50});
        for (int i = 0; i < frames; ++i) Frame();
        Kill();
        GoOnline();
        Pass(5);
        const StatisticValue* waiting = PlayerStatistics::FindStatByName(STATISTIC);
        ASSERT_TRUE(waiting);
        EXPECT_EQ(Calculator::bank().c - before + waiting->Value, 50) << "killed after " << frames << " frames";
    }
}

}   // namespace
}   // namespace game
