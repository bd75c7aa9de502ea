#include "achievements/rules/PlatformAchievements.h"

#include "engine/system/DataFile.h"
#include "support/worlds/Achieving.h"

using namespace engine;
using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct ServiceDouble final : AchievementService {
    bool isSignedIn = false, succeeds = true;
    std::vector<std::string> reports;

    bool IsAuthenticated() const override { return isSignedIn; }
    void Authenticate(Done done) override { done(isSignedIn); }
    void ReportUnlocked(const std::string& platformId, Done done) override {
        reports.push_back(platformId);
        done(succeeds);
    }
};

class PlatformReports : public testing::Test, public Achieving {
protected:
    void Connect(std::string_view table) {
        PlatformAchievements::service = Ref<AchievementService>(service);
        auto read = PlatformAchievementTable::Read(DataFile::Parse(table, "table"));
        PlatformAchievements::Init(&read);
        reporting = Achievement::OnReport.Connect([](const std::string& key) { PlatformAchievements::Unlock(key); });
    }

    ScopedConnection reporting;
    FakeClocks clock;
    ServiceDouble service;
};

}   // namespace

TEST_F(PlatformReports, WithoutAServiceNothingIsQueuedOrLogged) {
    LogWatch log;
    Own("item_prokaryotic_cell");
    Poll();
    EXPECT_THAT(PlatformAchievements::Pending(), IsEmpty());
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(PlatformReports, WaitForTheSignIn) {
    Connect("id achievement_first_life life\nid ach_first_reboot reboot\nid ach_trex rex\n");
    Own("item_prokaryotic_cell");
    Poll();
    EXPECT_THAT(PlatformAchievements::Pending(), ElementsAre("achievement_first_life"));

    Own("stat_ascend");
    service.isSignedIn = true;
    PlatformAchievements::OnAuthenticated();
    EXPECT_THAT(service.reports, ElementsAre("life", "life", "reboot"));
    EXPECT_THAT(PlatformAchievements::Pending(), IsEmpty());
}

TEST_F(PlatformReports, ThatFailAreTriedEveryTwentySeconds) {
    Connect("id ach_trex rex\n");
    PlatformAchievements::Unlock("ach_trex");
    service.isSignedIn = true;
    service.succeeds = false;
    std::vector<size_t> sent;
    for (int poll = 0; poll < 5; ++poll) {
        Poll();
        sent.push_back(service.reports.size());
        for (int frame = 0; frame < 40; ++frame) clocks().PassFrame(0.125);
    }
    EXPECT_THAT(sent, ElementsAre(1, 1, 1, 1, 2));
}

TEST_F(PlatformReports, ThresholdsAreReportedOnceInTheirSimulation) {
    service.isSignedIn = true;
    Connect(
        "threshold both MainSimulation all\n\titem_dna owned 5\n\titem_fish dVar4 3\n"
        "threshold either MainSimulation any\n\titem_dna owned 5\n\titem_fish dVar4 3\n"
        "threshold elsewhere Beyond all\n\titem_dna owned 5\n"
        "threshold nothing MainSimulation all\n\titem_misspelt owned 0\n");
    LogWatch log;
    AchievementManager manager;
    manager.Start();
    EXPECT_EQ(log.Errors(), 1);
    Own("item_dna", 5);
    manager.Step(4);
    EXPECT_THAT(service.reports, IsEmpty());
    manager.Step(1);
    EXPECT_THAT(service.reports, ElementsAre("either"));
    ItemInfo::FindItem("item_fish").dVar4 = 3;
    manager.Step(5);
    EXPECT_THAT(service.reports, ElementsAre("either", "both"));
}
