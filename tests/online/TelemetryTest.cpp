/*
 * Follows events, crash notes and player properties from the game to a sink that records them, and
 * checks their form, their number and their order. Much depends on when something is reported:
 * before the sink is ready, after a refusal, or in the run after a kill. The fixture therefore
 * restarts the program with the same sink and empties its events, so that a test sees only what
 * the new run sent. The memory log and the exit records are checked across runs in the same way.
 */
#include <gmock/gmock.h>

#include "core/CrashReporter.h"
#include "core/MemoryStatsLogger.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "economy/Calculator.h"
#include "engine/system/Application.h"
#include "engine/system/Browser.h"
#include "game/MemoryPressure.h"
#include "items/ItemLiterals.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "online/rules/telemetry/Analytics.h"
#include "online/rules/telemetry/PolicyOption.h"
#include "save/SaveSystem.h"
#include "support/services/Online.h"
#include "support/services/RecordingSink.h"

using namespace engine;
using namespace game;
using namespace testing;

namespace {

class RecordingAttribution : public AttributionService {
public:
    ConsentStatus GetConsentStatus() override { return status; }
    void SetCustomerUserId(std::string_view id) override { customer = id; }
    // Keeps the listener instead of calling it, so that a test decides when the data arrives and
    // what is in it.
    void Init(std::string_view, std::function<void(std::optional<Data>)> listener) override { convert = listener; }
    void SetConsent(Consent given) override { consent = given; }
    void SetAdditionalData(const Data&) override {}
    void Start() override {}
    // Writes down only the first pair, so an event must carry at least one.
    void SendEvent(std::string_view name, const Data& data) override {
        events.push_back(fmt::format("{} {}={}", name, data[0].first, data[0].second));
    }

    ConsentStatus status = ConsentStatus::Obtained;
    std::string customer;
    Consent consent;
    std::function<void(std::optional<Data>)> convert;
    std::vector<std::string> events;
};

class Reports : public Online {
protected:
    // Kills the game, so only what was stored before counts in the next run. The sink is installed
    // before the start in order to catch its first events. Its crash log is not emptied here, only
    // its events.
    void Restart() {
        Kill();
        sink.Install();
        sink.events.clear();
        StartProgram();
    }

    RecordingSink sink;
};

}   // namespace

TEST_F(Reports, EventsHaveTheirValuesInFixedForms) {
    OpenWithoutScene();
    "stat_ascend"_item->SetOwned(1234);
    Calculator::prestige = 1234567;
    // Opening the game sends events of its own, which would upset the exact list below.
    sink.events.clear();
    Analytics::LogFirstUpgrade("item_brain", false);
    Analytics::LogEarnVirtualCurrency(CurrencyType::PREMIUM, 2.5, 1e20);
    Analytics::LogMissionVaradodizRewardV2("one", "two", 3);
    Analytics::LogLoadingComplete(2.504, "primary", "beyond");
    Analytics::LogDailyRewardRedeem("box", 3);
    EXPECT_THAT(
        sink.events,
        ElementsAre(
            MatchesRegex("level_up group_id=item_brain playtime=[0:]+ metabit=1.23E\\+6 screen=primary reboot=1,234"),
            "earn_virtual_currency type=PREMIUM amount=2.5 action=NA total=1E+20 screen=primary",
            HasSubstr("action=mission_primary_$one__two"), "load_complete load_time=2.5 from=primary to=beyond",
            "daily_calendar_redeem item=box day=#3"));
    EXPECT_EQ(sink.crashLog.back(), "[scene] loaded: primary->beyond in 2.5s");
    Analytics::UpdateMetabits();
    EXPECT_EQ(sink.properties["currency__metabits"], "1.23E+6");
    // The form has two decimals and an exponent without leading zeros, for zero and for small
    // numbers as well.
    EXPECT_EQ(Analytics::MakeScientificCulturalInvariant(0), "0.00E+0");
    EXPECT_EQ(Analytics::MakeScientificCulturalInvariant(3.25e-4), "3.25E-4");
}

TEST_F(Reports, TheStartTellsWhatThePlayerHas) {
    OpenWithoutScene();
    Calculator::RestoreBank(Cry::MakeC(7.0));
    "stat_stored_muta"_item->SetOwned(30);
    ASSERT_TRUE(SaveSystem::SaveGameAndWait());
    Restart();
    OpenWithoutScene(SimulationOrigin::Dinosaurs);
    EXPECT_EQ(sink.properties["currency__cubes"], "7");
    EXPECT_EQ(sink.properties["currency__mutagen"], "3.00E+1") << "won elsewhere, and paid out at the start";
}

TEST_F(Reports, WithoutASinkAdsAreCountedAndNoMarkerCountsAsSent) {
    Telemetry::Use(nullptr);
    OpenWithoutScene();
    Analytics::LogPreloadEvent("marker", [] { ADD_FAILURE() << "nothing has gone out"; });
    // Just one of the three offers may raise the count of watched ads.
    for (const char* offer : {"offer_recharge", "offer_recharge_premium", "BOOST_PREMIUM"}) Analytics::LogADShow(offer);
    EXPECT_EQ("stat_ads_watched"_item->owned(), 1);
}

TEST_F(Reports, BeforeReadinessEventsAreLostAndMarkersAndBreadcrumbsWait) {
    sink.isSlow = true;
    StartProgram();
    int recorded = 0;
    Analytics::LogNewGame();
    // One marker more than is kept: those from 0 to 127 wait and number 128 is dropped. Of the 60
    // breadcrumbs the last 50 stay, 11 to 60, and a key keeps only its latest value, which makes
    // 51 entries with the key in front. Neither the new game nor the early error is among what
    // arrives.
    for (int i = 0; i < 129; ++i) Analytics::LogPreloadEvent(std::to_string(i), [&] { ++recorded; });
    CrashReporter::SetKey("mem_last", "first");
    CrashReporter::SetKey("mem_last", "second");
    for (int i = 1; i <= 60; ++i) CrashReporter::Breadcrumb("test", std::to_string(i));
    CrashReporter::NonFatal("early", "lost");
    Pass(1);
    EXPECT_EQ(recorded, 0);
    EXPECT_FALSE(RemoteConfigManager::VariablesRetrieved());

    sink.becomeReady("");
    EXPECT_EQ(recorded, 128);
    ASSERT_THAT(sink.events, SizeIs(128));
    EXPECT_EQ(sink.events.back(), "unlock_achievement achievement_id=127");
    ASSERT_THAT(sink.crashLog, SizeIs(51));
    EXPECT_EQ(sink.crashLog[0] + sink.crashLog[1] + sink.crashLog[50], "key mem_last=second[test] 11[test] 60");
}

TEST_F(Reports, ALoopCantFloodTheCrashReports) {
    Telemetry::TryInit();
    // Counts what a single series adds to the crash log. The series share their limits, so their
    // order matters.
    auto sentOf = [&](int times, const std::function<void(int)>& report) {
        sink.crashLog.clear();
        for (int i = 0; i < times; ++i) report(i);
        return sink.crashLog.size();
    };
    using enum CrashReporter::Limit;
    // The same breadcrumb passes 5 times, and Always lifts that limit. Different ones stop at 400
    // in all, of which this first one has used a place, so 399 are left for the next series.
    // Errors are told apart by their first line: the same one passes 3 times, and of 50 different
    // ones 49 remain. Each error leaves two entries, hence the factor 2.
    EXPECT_EQ(sentOf(9, [](int) { CrashReporter::Breadcrumb("a", "b"); }), 5u);
    EXPECT_EQ(sentOf(500, [](int i) { CrashReporter::Breadcrumb("a", "b", std::to_string(i), Always); }), 399u);
    EXPECT_EQ(sentOf(9, [](int) { CrashReporter::Breadcrumb("a", "b", "", Always); }), 9u);
    EXPECT_EQ(sentOf(9, [](int i) { CrashReporter::NonFatal("tag", fmt::format("same\n{}", i)); }), 2 * 3u);
    EXPECT_EQ(sentOf(99, [](int i) { CrashReporter::NonFatal("tag", std::to_string(i)); }), 2 * 49u);
}

TEST_F(Reports, ThePlayersRefusalsHoldAndLast) {
    StartProgram();
    PolicyOption::SetDevAnalytics(false);
    PolicyOption::SetTargetAdvertisements(false);
    // Set against the player's wish, so that only the new run itself can turn it off again.
    sink.collects = true;
    Restart();
    Analytics::LogNewGame();
    Analytics::LogPreloadEvent("marker");
    EXPECT_THAT(sink.events, IsEmpty());
    EXPECT_FALSE(sink.collects);

    PolicyOption::SetDevAnalytics(true);
    PolicyOption::SetTargetAdvertisements(true);
    Analytics::LogNewGame();
    EXPECT_THAT(sink.events, SizeIs(1));
    EXPECT_EQ(sink.properties["allow_personalized_ads"], "YES");
}

TEST_F(Reports, ARefusalOutlastsAKillAndReachesTheSinkBeforeWhatWaited) {
    StartProgram();
    PolicyOption::OptOutOfDataCollection();
    sink.isSlow = sink.collects = true;
    Restart();
    std::optional<bool> wasCollected;
    // Looks at the switch at the moment the waiting marker goes out. The optional tells a callback
    // that never ran from one that found the switch off.
    Analytics::LogPreloadEvent("marker", [&] { wasCollected = sink.collects; });
    sink.becomeReady("");
    EXPECT_EQ(wasCollected, false);
}

TEST_F(Reports, ThePrivacyPolicyOpensOnlyWhereThereIsAWebSite) {
    std::vector<std::string> opened;
    *browserStandIn = [&](const std::string& url) { return opened.push_back(url), true; };
    for (const char* site : {"", "https://example.org"}) {
        OverrideSetting("web_site", site);
        PolicyOption::ViewPrivacyPolicy();
    }
    EXPECT_THAT(opened, ElementsAre("https://example.org/privacy-policy/"));
}

TEST_F(Reports, ANewPlayersWayInIsMarkedInItsOrder) {
    // Must be set before the game opens, which then leads a new player through the intro.
    PlayerPrefsUtil::SetInt("FirstRun", 0);
    Open("loader");
    PassUntil([&] { return sink.Count("stage=load_complete") > 0; });
    Pass(24, 0.05);
    EXPECT_TRUE(Tap("intro_begin"));
    std::vector<std::string> markers;
    for (const std::string& event : sink.events) {
        // From "unlock_achievement achievement_id=preload" the first split takes the second word
        // and the next one what follows the equals sign, "preload".
        if (event.starts_with("unlock_achievement")) markers.push_back(Split(Split(event, ' ')[1], '=')[1]);
    }
    EXPECT_THAT(markers, ElementsAre("first_touch", "ad_consent_display", "ad_consent_complete", "preload",
                                     "intro_start", "intro_finish"));
}

TEST_F(Reports, TenIdleMinutesEndASessionOnce) {
    StartProgram();
    Pass(590, 0.25);
    // The key starts the ten minutes anew, so twice 590 s stay below 600 s of idleness. With the
    // 700 s that follow, the player has been idle for 1290 s, more than twice the limit, and still
    // only one report comes. Steps of 0.25 s make the 4.0 frames per second.
    Hit(engine::Key::F9);
    Pass(590, 0.25);
    EXPECT_EQ(sink.Count("perf_data"), 0);
    Pass(700, 0.25);
    EXPECT_EQ(sink.Count("perf_data avg_fps=4.0"), 1);
}

TEST_F(Reports, AttributionStartsWithThePlayersIdAndConsent) {
    RecordingAttribution service;
    sink.attribution = &service;
    GoOnline();
    Pass(10, 0.1);
    EXPECT_EQ(service.customer, BackendLogin::playerId());
    EXPECT_THAT(service.consent, FieldsAre(true, true));

    // The campaign is cut at the equals sign, so "c1=abc" becomes "c1". Data without a media
    // source counts as organic, whatever campaign it names.
    service.convert(AttributionService::Data{{"media_source", "poster"}, {"campaign", "c1=abc"}});
    EXPECT_EQ(sink.properties["ua__source"] + sink.properties["ua__campaign"], "posterc1");
    service.convert(AttributionService::Data{{"campaign", "c2"}});
    EXPECT_EQ(sink.properties["ua__campaign"], "organic");

    "stat_dino_rank"_item->SetOwned(2);
    // The rank sent is one below the number owned: 2 owned is rank 1, which is also announced as
    // the first.
    Analytics::LogGameRank(*"stat_dino_rank"_item);
    EXPECT_THAT(service.events, ElementsAre("dino_first_rank af_quantity=1", "dino_rank rank=1"));
}

TEST_F(Reports, TheNextStartTellsHowARunEnded) {
    StartProgram();
    Restart();
    EXPECT_EQ(sink.Count("memstats_abnormal_exit"), 1);

    // Four warnings give three events and one sweep, but all four are counted, as the verdict of
    // the next start shows.
    for (int i = 0; i < 4; ++i) MemoryStatsLogger::WarnOfLowMemory();
    EXPECT_EQ(sink.Count("memstats_low_memory"), 3);
    EXPECT_EQ(gameLog.Count("sweepEnd:lowMemory"), 1);
    Restart();
    EXPECT_EQ(sink.Count("memstats_probable_oom low_mem_count=#4"), 1);

    // After a proper close the next start has nothing to tell about the run before.
    Close();
    Restart();
    EXPECT_THAT(sink.events, IsEmpty());
}

TEST_F(Reports, TheMemoryLogOfTheRunBeforeIsKept) {
    StartProgram();
    {
        // The section is logged when this object goes out of scope, so the inner block has to end
        // before the restart.
        auto timed = MemoryStatsLogger::TimeSection("garden");
    }
    Restart();
    auto logged = [](const char* name) { return ReadFile(application().dataFolder / name).value_or(""); };
    EXPECT_THAT(logged("memstats_prev.log"), HasSubstr("[MemStats] section:garden | ms="));
    EXPECT_THAT(logged("memstats.log"), AllOf(HasSubstr("verdict=abnormal_exit"), Not(HasSubstr("section:"))));
}

TEST_F(Reports, AHeavyPanelSweepsWhenItIsClosedButNotWithItsScene) {
    Scene& scene = world().Create("test");
    for (const char* name : {"closed", "left open"}) scene.Add(name).Add<SweepOnDestroy>();
    scene.FindObject("closed")->Destroy();
    Frame();
    world().Unload(scene);
    Frame();
    EXPECT_EQ(gameLog.Count("sweepEnd:panelClosed:closed"), 1);
    // Matches a sweep for whatever reason, so the total of 1 shows that the object unloaded with
    // its scene caused none.
    EXPECT_EQ(gameLog.Count("sweepEnd:"), 1);
}

TEST_F(Reports, ExitRecordsAreReportedOnceAndOldestFirst) {
    using enum ExitRecord::Reason;
    PlayerPrefsUtil::SetString("ExitInfo_LastTimestamp", "1000");
    PlayerPrefsUtil::SetString("MemStats_LastPoint", "ad_show_rewarded t=5s");
    // The records are out of order on purpose. The one of 900 is older than the stored mark of
    // 1000 and is left out; the others go by time, 1050, 1100 and 1200. The signal of 1100 gives
    // no event, and a reason without a name is sent as its number.
    sink.exits = {{.timestamp = 1200, .reason = ExitRecord::Reason(99)},
                  {.timestamp = 900, .reason = CRASH},
                  {.timestamp = 1100, .reason = SIGNALED},
                  {.timestamp = 1050, .reason = ANR}};
    StartProgram();
    EXPECT_THAT(sink.events, ElementsAre(HasSubstr("reason=ANR"),
                                         AllOf(HasSubstr("reason=code_99"), HasSubstr("last_point=ad_show"))));
    Restart();
    // All three newer records stand in the crash log, the signal too. The log still holds the
    // first run, so a total of 3 shows that the second start added none.
    EXPECT_THAT(sink.crashLog, Contains(StartsWith("[exit] prev")).Times(3));
}
