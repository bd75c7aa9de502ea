#include "core/Settings.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "gallery/rules/PublisherBridge.h"
#include "gallery/rules/StorageBridge.h"
#include "gallery/widgets/OtherEditions.h"
#include "game/Preloader.h"
#include "items/ItemInfo.h"
#include "menu/saves/UISaveParentPanel.h"
#include "online/accounts/UIAccountManager.h"
#include "online/rules/platform/GameServiceManager.h"
#include "online/rules/platform/GameStats.h"
#include "save/DeleteSave.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"
#include "support/Stage.h"
#include "support/services/Online.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;
using testing::ElementsAre;

namespace game {
namespace {

struct SomePlatform final : GameServices {
    bool letsIn = true, isSignedIn = false;
    int signIns = 0, uploads = 0;
    RequestStatus status = RequestStatus::Success;
    SavedGame game;
    std::string bytes;
    std::vector<PlayerEvent> events;

    bool IsAuthenticated() const override { return isSignedIn; }
    void ReportUnlocked(const std::string&, Done done) override { done(true); }
    void SignIn(std::function<void(SignInStatus)> done) override {
        ++signIns;
        isSignedIn = letsIn;
        done(letsIn ? SignInStatus::Success : SignInStatus::Canceled);
    }
    User LocalUser() const override { return {"Ada", "7"}; }
    void ShowAchievementsUI() override {}
    void Open(const std::string&, Opened done) override { done(status, game); }
    void ReadBinaryData(const SavedGame&, std::function<void(RequestStatus, const std::string&)> done) override {
        done(status, bytes);
    }
    void CommitUpdate(const SavedGame& updated, std::string newBytes, Opened done) override {
        if (status == RequestStatus::Success) std::tie(game, bytes) = std::pair(updated, newBytes);
        done(status, game);
    }
    void Delete(const SavedGame&) override { bytes.clear(); }
    void RecordEvent(const PlayerEvent& event) override { events.push_back(event); }
    void RequestEventsUpload() override { ++uploads; }
};

class OnAPlatform : public Online {
protected:
    OnAPlatform() { *PlatformAchievements::service = platform; }
    ~OnAPlatform() override { Kill(); }

    void Play() {
        Open();
        OpenTree();
        Pass(3);
        TimeManager::instance().totalTimePlayed = 100_s;
    }

    SomePlatform platform;
};

TEST_F(OnAPlatform, TheSignInIsTriedTwiceUnlessTheServiceSaysOtherwise) {
    platform.letsIn = false;
    for (auto [remote, tries] : {std::pair{"off", 2}, {"on", 1}}) {
        *PlatformAchievements::service = platform;
        ServeFile("remote_config.txt", fmt::format("googleplay_test {}\n", remote));
        StartProgram();
        Pass(2.9);
        platform.signIns = 0;
        Pass(0.3);
        EXPECT_EQ(platform.signIns, tries);
        Kill();
    }
}

TEST_F(OnAPlatform, TheDeepBackupGoesThereUnlessItsCopyIsAhead) {
    Play();
    platform.game.totalTimePlayed = 100_s;
    SaveSystem::SaveDeepBackup();
    EXPECT_FALSE(platform.bytes.empty()) << "equal play times";

    platform.bytes = "a longer game";
    platform.game.totalTimePlayed = 9000_s;
    ItemInfo::FindItem("item_flat_worm").SetOwned(1);
    SaveSystem::SaveDeepBackup();
    EXPECT_FALSE(UIBasePanel::ActivePanel()) << "whoever has come far isn't asked";
    ItemInfo::FindItem("item_flat_worm").SetOwned(0);
    SaveSystem::SaveDeepBackup();
    Pass(1);
    EXPECT_EQ(platform.bytes, "a longer game");
    EXPECT_TRUE(Tap("w_no"));
    SaveSystem::SaveDeepBackup();
    EXPECT_FALSE(UIBasePanel::ActivePanel()) << "a new player is asked once";

    ASSERT_TRUE(DeleteSave::DeleteWithCubes());
    EXPECT_TRUE(platform.bytes.empty());
}

TEST_F(OnAPlatform, ItsCopyIsWrittenAndLoadedFromTheSaveManager) {
    Play();
    auto choose = [&](const char* button) {
        EXPECT_TRUE(Tap(button) && Tap("w_yes")) << button;
        Pass(0.6);
    };
    platform.game.totalTimePlayed = 9000_s;
    SaveSystem::SaveDeepBackup();
    Pass(1);
    EXPECT_TRUE(Tap("w_cloud_upload") && Tap("w_ok")) << "the player hears that the shorter game was kept";
    Calculator::SetBank(Cry::MakeC(7));
    UISaveParentPanel::Open();
    Pass(1);
    ASSERT_TRUE(Tap("platform saves"));
    platform.status = GameServices::RequestStatus::TimeoutError;
    choose("w_save");
    EXPECT_TRUE(Tap("w_back")) << "the failure is told";
    platform.status = GameServices::RequestStatus::Success;
    choose("w_save");
    Calculator::SetBank(Cry::MakeC(3));

    std::string whole = std::exchange(platform.bytes, "no save");
    choose("w_cloud_download");
    EXPECT_TRUE(Tap("w_ok"));
    EXPECT_EQ(Calculator::bank().c, 3);
    platform.bytes = whole;
    choose("w_cloud_download");
    PassUntil([] { return SaveSystem::HasGame() && *Preloader::bLoadComplete; });
    EXPECT_EQ(Calculator::bank().c, 7);
    EXPECT_TRUE(SaveSummary::OfFile(SaveRestore::ReplacedSaves().at(0)).IsReadable());
}

TEST_F(OnAPlatform, TheLastHundredEventsWaitForTheSignIn) {
    platform.letsIn = false;
    OpenWithoutScene();
    ItemInfo::FindItem("stat_total_player_level").SetOwned(3);
    for (int rank = 0; rank <= 100; ++rank) GameStats::BeyondRankUp(rank);
    GameStats::ZorivezivUnlocked(false);
    platform.letsIn = true;
    GameServiceManager::SignIn(true);
    ASSERT_EQ(platform.events.size(), 101u);
    EXPECT_EQ(platform.events.front(), (GameServices::PlayerEvent{"beyond_rank_up", "rank", int64_t(1)}));
    EXPECT_EQ(platform.events.back(), (GameServices::PlayerEvent{"progressUpdate", "currentProgress", int64_t(3)}));

    Pass(30, 0.5);
    platform.uploads = 0;
    GameStats::ExplorationBadgeEarned("badge");
    EXPECT_EQ(platform.uploads, 0);
    GameStats::MesozoicRankUp(2);
    world().SendFocus(false);
    EXPECT_EQ(platform.uploads, 2);
}

TEST(CloudPlaytime, IsReadInEitherForm) {
    for (auto [text, seconds] :
         {std::pair{"1,5", 1.5}, {" 90 ", 90}, {"1e2", 100}, {"00:01:30", 90}, {"1.02:03:04", 93'784}})
        EXPECT_EQ(CloudPlaytime::TryParse(text), Duration::Seconds(seconds)) << text;
    for (const char* text : {"", " ", "-1", "3153600001", "nan", "-00:00:01", "1:99", ":", "1:2:3:4"})
        EXPECT_FALSE(CloudPlaytime::TryParse(text)) << text;
    EXPECT_EQ(CloudPlaytime::Format(90.5_s), "90.5");
}

TEST_F(WholeGame, WorksTheStorageBridgeFromAPanelOutsideProduction) {
    struct Storage final : StorageBridge::NativeSide {
        std::string metaData;
        void CheckAccount() override { StorageBridge::OnAccountStatusCallBack("seven"); }
        void RequestMetaData() override { StorageBridge::OnMetaDataReceivedCallBack(metaData); }
        void Upload(const std::string&, const std::string&) override { StorageBridge::OnUploadDoneCallBack(); }
        void Download(const std::string& name) override { StorageBridge::OnDownloadDoneCallBack(name); }
    } storage;
    EXPECT_FALSE(OpenStorageBridgeTest());
    Kill();
    OverrideSetting("mode", "DEBUG");
    Open();
    OpenTree();
    ASSERT_TRUE(OpenStorageBridgeTest());
    Pass(1);
    EXPECT_TRUE(Tap("Upload")) << "nobody answers";
    *StorageBridge::nativeSide = storage;
    for (const char* message : {"1|gone", "0", "x|y"}) {
        storage.metaData = message;
        EXPECT_TRUE(Tap("Request metadata"));
    }
    EXPECT_TRUE(Tap("Check status") && Tap("Upload") && Tap("Download"));
    EXPECT_EQ(gameLog.Count("FileNotFound, gone"), 1);
    EXPECT_EQ(gameLog.Count("Storage error"), 3);
    EXPECT_EQ(gameLog.Count("Finished"), 2);
}

TEST_F(WholeGame, HasPolicyNoticesForOtherEditions) {
    Open();
    OpenTree();
    int notices = 0;
    TemplateStandIn notice(PolicyNoticeButton::NOTICE, [&](SceneObject& canvas) -> SceneObject& {
        return canvas.AddChild(fmt::format("notice {}", ++notices));
    });
    Panel panel(ui().GetPanelContainer(), "edition");
    Look::AddButton(panel.object(), "policy", Look::DISMISS, {}).object().Add<PolicyNoticeButton>().mainCanvas =
        ui().object();
    EXPECT_FALSE(Look::AddColumn(panel.object(), "rating").Add<AgeRatingBadge>().object().IsActive());
    Frame();
    EXPECT_TRUE(Tap("policy") && Tap("policy"));
    EXPECT_EQ(notices, 2);
}

TEST(PublisherBridge, ReadsScoresAndKeepsTheTokenOutOfTheLog) {
    using namespace PublisherBridge;
    struct Echo final : ForeignObject {
        std::string Text(std::string_view getter) const override { return std::string(getter); }
        int Number(std::string_view getter) const override { return getter == "size" ? 1 : int(getter.size()); }
        const ForeignObject& Element(int) const override { return *this; }
    } echo;
    std::vector<LeaderboardScore> scores;
    ILeaderboardListener{}.onSuccess(echo);
    ILeaderboardListener{[&](const auto& list) { scores = list; }}.onSuccess(echo);
    EXPECT_THAT(scores, ElementsAre(LeaderboardScore{"getUserId", 5, 8, "getUserName", "getCreateTime"}));
    LogWatch log;
    EXPECT_EQ(UserInfo::From(echo).userToken, "getUserToken");
    EXPECT_EQ(log.Count("getUserToken"), 0);
}

TEST_F(WholeGame, FindsTheMostRecentSaveOfTesters) {
    EXPECT_FALSE(SaveFileIO::GetMostRecentAlphaSave());
    auto now = std::filesystem::file_time_type::clock::now();
    for (const char* name : {"alpha24_savedGames.gd", "alpha24_savedGames2.gd", "savedGames.gd"}) {
        WriteFile(folder / name, "");
        std::filesystem::last_write_time(folder / name, now += std::chrono::hours(1));
    }
    EXPECT_EQ(SaveFileIO::GetMostRecentAlphaSave(), folder / "alpha24_savedGames2.gd");
}

}   // namespace
}   // namespace game
