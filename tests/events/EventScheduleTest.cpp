/*
 * Checks how the running live event is worked out from the date, from server variables, from event
 * folders and from a forced choice. The fixture starts the program under a fake clock, goes online
 * and then moves UTC time, while the tests read the outcome back through the static state of
 * LteServer. Because that state is shared, the order of clock, program start, event list and going
 * online matters. The last tests call name matching and the local schedule directly, without the
 * fixture.
 */
#include <gmock/gmock.h>

#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"
#include "events/rules/EventFolders.h"
#include "online/rules/live/GlobalVars.h"
#include "support/services/Online.h"

using namespace engine;
using namespace game;
using testing::ElementsAre, testing::Field;
using enum LteServer::EventServerState;

namespace {

constexpr Duration HOUR = 3600_s, DAY = HOUR * 24;

class Schedule : public Online {
protected:
    // The list of events is trimmed after the program has started but before it goes online, so
    // the schedule seen online is built from the three that remain.
    void Begin(TimePoint now) {
        clock.StartAt(now);
        StartProgram();
        // Each new event moves the weeks of all others, so only these take turns here.
        std::erase_if(*LteServer::masterLteData, [](const LTEData& event) {
            return std::ranges::count(std::array{"ocean", "tea", "cat"}, event.LTE_Name) == 0;
        });
        GoOnline();
        Pass(0.1);
    }
    // Time may be negative, which sets UTC back. The short pass afterwards lets the game notice
    // the jump.
    void Sleep(Duration time) {
        clock.PassUtc(time);
        Pass(0.08, 0.02);
    }
    // Needs a current event, since lte() is dereferenced. Rounding to whole hours hides the
    // moments that Begin and Sleep let pass.
    static std::string Current() {
        return fmt::format("{} {} {:.0f}h", LteServer::lte()->name, NameOf(LteServer::state()),
                           LteServer::GetTimeLeftInHours());
    }
};

}   // namespace

TEST_F(Schedule, FollowsFromTheDate) {
    Begin(TimePoint::Date(2026, 12, 26));
    EXPECT_EQ(Current(), "cat52 ACTIVE 84h");
    EXPECT_EQ(LteServer::lte()->endDateTime, TimePoint::Date(2026, 12, 29) + HOUR * 12);
    EXPECT_EQ(LteServer::loadedData()->LTE_Name, "cat");
    EXPECT_THAT(LteServer::upcomingEventDatas(), ElementsAre(Field(&LteServerData::name, "ocean53")));

    // This lands on December 30 at midnight, 36 hours before ocean53 starts on December 31 at
    // noon. The three events take turns by the week and the number grows once per round, so cat54
    // starts six weeks after cat52.
    Sleep(DAY * 4);
    EXPECT_EQ(Current(), "ocean53 PROMO 36h");
    Sleep(DAY * 40);
    EXPECT_EQ(Current(), "cat54 ACTIVE 36h");
    // Undoes the 4 and 40 days above, so the first answer must return, and the step back is logged
    // just once.
    Sleep(DAY * -44);
    EXPECT_EQ(Current(), "cat52 ACTIVE 84h");
    Pass(1);
    EXPECT_EQ(gameLog.Count("Time inconsistency"), 1);
}

TEST_F(Schedule, HasOneCurrentEventInEveryHourOfAYear) {
    const TimePoint start = TimePoint::Date(2026, 1, 1) + HOUR * 12;   // a run begins
    Begin(start - HOUR);
    for (int hour = 0; hour < 366 * 24; ++hour) {
        clocks().DetachUtc(start + HOUR * hour);
        LteServer::UpdateEventStatus();
        // A week has 168 hours, 120 active and then 48 of promo for the next event. Hour 119 has 1
        // hour left, and hour 120 is PROMO with 48. ASSERT stops at the first wrong hour.
        ASSERT_EQ(LteServer::state(), hour % 168 < 120 ? ACTIVE : PROMO) << hour;
        ASSERT_EQ(LteServer::GetTimeLeftInHours(), (hour % 168 < 120 ? 120 : 168) - hour % 168) << hour;
        Frame(0);
        Frame(0);
    }
}

TEST_F(Schedule, TakesUpAnEventThatIsOnlyAFolder) {
    std::filesystem::path events = folder / "events";
    std::filesystem::create_directory(events);
    for (const char* key : {"tea", "cocoa"})
        std::filesystem::copy(MasterLtEDatabase::FolderOf("tea"), events / key,
                              std::filesystem::copy_options::recursive);
    std::string record = *ReadFile(events / "cocoa/event.txt");
    record = ReplaceAll(ReplaceAll(record, "event tea", "event cocoa"), "episode 8", "episode 21");
    WriteFile(events / "cocoa/event.txt", record);
    // Begin would not do here, as it erases cocoa from the list.
    StartProgram();
    LteServer::masterLteData = MasterLtEDatabase::ReadFolders(events);
    EXPECT_THAT(LteServer::EventTurn(), ElementsAre("cocoa", "tea"));
    EXPECT_TRUE(LteServer::FindData("cocoa")->isNewEvent && !LteServer::FindData("tea")->isNewEvent);

    GoOnline();
    std::set<std::string> played;
    // The sleep sits in the loop header, so each week's event is recorded before time moves on.
    // The set ignores which of the two came first.
    for (int week = 0; week < 2; ++week, Sleep(DAY * 7)) played.insert(LteServer::loadedData()->LTE_Name);
    EXPECT_THAT(played, ElementsAre("cocoa", "tea"));
}

TEST(EventFolders, WarnOfWhatNotEverybodyLikesToLookAt) {
    for (const LTEData& event : MasterLtEDatabase::lteData()) {
        bool showsTheBody = std::ranges::count(std::array{"human", "fetus", "plague"}, event.LTE_Name) > 0;
        EXPECT_EQ(event.contentWarning, showsTheBody ? "w_content_warning_human" : "") << event.LTE_Name;
    }
}

TEST_F(Schedule, SkipsBrokenEntriesAndWaitsForLateOnes) {
    Begin(TimePoint::Date(2026, 1, 1));
    Trouble("global-vars", SILENCE);
    // The first entry has an unreadable start and is dropped. The others show that a gap in the
    // key numbers, a leading question mark and three ways to write a date are accepted.
    Server::GlobalVars::OnGotGlobalVars(
        {{{"lte_production", "name=art1?start=soon?end=2027-01-01"},
          {"lte_production_2", "name=tea1?promo=2026-01-02?start=2026-01-03?end=2026-01-09 00:00"},
          {"lte_production_4", "?name=Cat2?promo=2026-01-02?start=2026-01-04T00:00:00?end=01/05/2026 00:00:00"}}});
    LteServer::getTimeLeftString();
    EXPECT_EQ(LteServer::state(), SERVER_FAIL);
    EXPECT_EQ(LteServer::GetTimeLeftInSeconds(), 0);
    // Both promos open on January 2, and tea1, which starts sooner, is shown. On January 4 Cat2
    // takes over from the still active tea1, which returns on January 5 with the 96 hours left
    // until January 9.
    for (const char* expected : {"tea1 PROMO 24h", "tea1 ACTIVE 144h", "Cat2 ACTIVE 24h", "tea1 ACTIVE 96h"}) {
        Sleep(DAY);
        EXPECT_EQ(Current(), expected);
    }
}

TEST_F(Schedule, AForcedEventRunsAtOnceAndProgressBelongsToOneRun) {
    Begin(TimePoint::Date(2026, 12, 26));
    EXPECT_TRUE(LteServer::DoesPlayerNeedReset());
    LteServer::ClearNeedResetFlag();
    Close();
    // The day after still belongs to cat52, so the cleared flag has to survive the restart.
    Begin(TimePoint::Date(2026, 12, 27));
    EXPECT_FALSE(LteServer::DoesPlayerNeedReset());

    LteServer::ForceEvent(LteServer::EventId::tea);
    LteServer::ForceReloadEventParams();
    Pass(1);
    EXPECT_EQ(Current(), "tea2147483615 ACTIVE 8760h");
    EXPECT_TRUE(LteServer::DoesPlayerNeedReset());
    EXPECT_EQ(LteServer::GetDefaultEventCaption(), "cat52");
    // A forced event lasts until the next reload, which brings back the scheduled one.
    LteServer::ForceReloadEventParams();
    EXPECT_EQ(LteServer::lte()->name, "cat52");
    EXPECT_THROW(LteServer::ForceEvent(" "), std::invalid_argument);
}

TEST(EventNames, ResolveToTheLongestIdBeforeTheirNumber) {
    const std::vector<std::string> ids = {"", "ai", "Ai2", "art"};
    // Case is ignored, and AI27 fits both ai and Ai2, so the longer id wins. In art3x the rest
    // after art is no number, so no id fits and only the digit is taken out.
    for (auto [name, id] :
         {std::pair{"ai12", "ai"}, {"AI27", "Ai2"}, {"art", "art"}, {"art3x", "artx"}, {"o'x-1", "o'x"}})
        EXPECT_EQ(LteServer::ResolveEventIdFromName(name, ids), id);
}

TEST(LocalEvents, AreAScheduleThatTheGameReads) {
    // On November 9 the entry is still the run that ended on October 15.
    FakeClocks clock(TimePoint::Date(2022, 10, 10) + DAY * 30);
    ASSERT_EQ(LteServer::GetLocalEvents().size(), 1);
    std::optional<LteServerData> entry = LteServer::ParamsToLteServerData(LteServer::GetLocalEvents()[0]);
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->name + " " + entry->req, "webb2 13.00");
    EXPECT_EQ(entry->startDateTime, TimePoint::Date(2022, 10, 10) + HOUR * 12);
    EXPECT_EQ(entry->startDateTime - entry->promoDateTime, DAY * 20);
    EXPECT_EQ(entry->endDateTime - entry->startDateTime, DAY * 5);

    clock.StartAt(TimePoint::Date(2022, 1, 1));
    EXPECT_TRUE(LteServer::GetLocalEvents()[0].starts_with("name=webb0?"));
}
