/*
 * Checks which reminders and announcements are planned, and when they reach the desktop. The
 * fixture puts a recorder in place of the desktop and answers the manager's question about boosts
 * from its own map. Tests then let time pass, turn the focus away or back, and read either the
 * plan or the texts shown. Reminders are meant for a player who is away, so the focus decides much
 * of what happens.
 */
#include "core/Settings.h"
#include "economy/Calculator.h"
#include "engine/system/DesktopNotices.h"
#include "items/ItemInfo.h"
#include "online/rules/notifications/NotificationManager.h"
#include "online/rules/notifications/PushNotificationManager.h"
#include "online/rules/telemetry/PolicyOption.h"
#include "stores/rules/Synthesizer.h"
#include "support/services/Online.h"
#include "support/services/RecordingSink.h"
#include "text/Localization.h"

using namespace engine;
using namespace game;
using namespace testing;

namespace {

struct Desktop final : DesktopNotices {
    std::vector<std::string> shown;
    std::optional<int> click;

    void Show(int, const std::string&, const std::string& text) override { shown.push_back(text); }
    void Withdraw(int) override {}
    // Hands a click out once: the exchange leaves the field empty, so the next call finds none.
    std::optional<int> TakeClick() override { return std::exchange(click, {}); }
};

class Notifications : public Online {
protected:
    void Begin() {
        *LocalNotifications::desktopStandIn = desktop;
        OpenWithoutScene();
        // The manager asks in minutes, so a boost of 60 s answers 1. It reads the map at the time
        // of the question, so a later Boost call is seen, too.
        NotificationManager::ask->boostMinutesLeft = [this](SimulationOrigin simulation) {
            return (boostEnds[simulation] - clocks().Utc()).Seconds() / 60;
        };
        Manager().InitializeFromMain();
    }
    static NotificationManager& Manager() { return NotificationManager::GetInstance(); }
    // Rounds to the nearest day, so a reminder a few seconds short of a day still counts as 1, and
    // whatever is due within half a day counts as 0.
    static std::vector<int> PlannedDays() {
        std::vector<int> days;
        for (const auto& [id, notice] : Manager().Pending())
            days.push_back(int(std::lround((notice.due - clocks().Utc()) / 86400_s)));
        return days;
    }
    // BoostActivated isn't told which boost began or how long it lasts, so the end must be in the
    // map before the call.
    void Boost(SimulationOrigin simulation, Duration length) {
        boostEnds[simulation] = clocks().Utc() + length;
        Manager().BoostActivated();
    }

    std::shared_ptr<Desktop> desktop = std::make_shared<Desktop>();
    std::map<SimulationOrigin, TimePoint> boostEnds;
};

TEST_F(Notifications, RemindersFitThePlayerAndStayAhead) {
    Begin();
    EXPECT_THAT(PlannedDays(), ElementsAre(1, 3, 7));
    ItemInfo::FindItem("item_amino_acid").SetOwned(5);
    Calculator::InvalidateGameplayCaches();
    // Choosing again and again must give fitting reminders each time, and must replace the plan
    // rather than add to it. The reminder of day 1 is gone because the player now owns the first
    // item.
    for (int i = 0; i < 30; ++i) {
        Manager().ChooseAndScheduleNotifications();
        ASSERT_THAT(PlannedDays(), ElementsAre(3, 7));
        for (const auto& [id, notice] : Manager().Pending()) {
            const Notification& reminder = *Manager().FindNotificationFromID(id);
            EXPECT_FALSE(reminder.mezazoicValleyOnly || reminder.beyondOnly) << id;
            EXPECT_TRUE(localization().Find(reminder.titleKey) && localization().Find(reminder.descriptionKey)) << id;
        }
    }
    TimePoint due = Manager().Pending().begin()->second.due;
    // While the game has the focus the reminders move along with the clock: after 181 s the first
    // one is due at least 180 s later than before.
    Pass(181, 0.1);
    EXPECT_GE(Manager().Pending().begin()->second.due - due, 180_s);
}

TEST_F(Notifications, RemindersCountFromWhenThePlayerTurnedAwayFromTheRunningGame) {
    Begin();
    world().SendFocus(false);
    // Totals at the end of each day away: the reminders of days 1, 3 and 7 raise them to 1, 2 and
    // 3. Each hour jumps 3400 s and plays only the last 200 s in steps of one second, which adds
    // up to 3600 s.
    for (size_t reminders : {1, 1, 2, 2, 2, 2, 3, 3}) {
        for (int hour = 0; hour < 24; ++hour) {
            clock.PassUtc(3600_s - 200_s);
            Pass(200, 1);
        }
        EXPECT_THAT(desktop->shown, SizeIs(reminders));
    }
    world().SendFocus(true);
    EXPECT_THAT(PlannedDays(), ElementsAre(1, 3, 7));
}

TEST_F(Notifications, NobodyWhoseWorldEarnsByNowIsTemptedWithTheFirstMolecule) {
    Begin();
    ItemInfo::FindItem("item_amino_acid").SetOwned(5);
    Calculator::InvalidateGameplayCaches();
    // Nothing here asks for a new choice; turning away makes the manager look at what the player
    // owns by now.
    world().SendFocus(false);
    EXPECT_THAT(PlannedDays(), ElementsAre(3, 7));
}

TEST_F(Notifications, TestersWaitSecondsForTheReminderOfADay) {
    OverrideSetting("quick_notifications", "on");
    Begin();
    Pass(30, 0.1);
    world().SendFocus(false);
    Pass(2.5, 0.1);
    EXPECT_THAT(desktop->shown, IsEmpty());
    Pass(1, 0.1);
    EXPECT_THAT(desktop->shown, SizeIs(1));
}

TEST_F(Notifications, EachBoostIsAnnouncedOnlyToAPlayerWhoLooksElsewhere) {
    Begin();
    Boost(SimulationOrigin::Beyond, 2_s);
    Pass(3, 0.1);
    EXPECT_THAT(desktop->shown, IsEmpty());

    world().SendFocus(false);
    Boost(SimulationOrigin::Dinosaurs, 5_s);
    // This boost is over after 0.06 s, but its notice comes about a second after the start,
    // between 0.9 s and 1.1 s. It is shown before the one for the dinosaurs, which began first but
    // runs for 5 s.
    Boost(SimulationOrigin::MainSimulation, 0.06_s);
    Pass(0.9, 0.1);
    EXPECT_THAT(desktop->shown, IsEmpty());
    Pass(0.2, 0.1);
    EXPECT_THAT(desktop->shown, SizeIs(1));
    Pass(6, 0.1);
    EXPECT_THAT(desktop->shown, ElementsAre(HasSubstr("Life"), HasSubstr("dinosaurs")));
}

TEST_F(Notifications, AResearchIsAnnouncedUnlessThePlayerIsBackBefore) {
    Begin();
    NotificationManager::ask->secondsUntilResearchIsAtMaximum = [] { return 1.5; };
    for (bool comesBack : {true, false}) {
        world().SendFocus(false);
        if (comesBack) world().SendFocus(true);
        size_t planned = Manager().Pending().size();
        Pass(2.1, 0.1);
        EXPECT_EQ(desktop->shown.size(), comesBack ? 0 : 1);
        // Three reminders are planned in either case; the fourth notice is the research, which is
        // dropped when the player comes back.
        EXPECT_EQ(planned, comesBack ? 3 : 4);
    }
}

TEST_F(Notifications, ASynthesizerThatWasFillingIsStillAnnouncedAfterARestart) {
    Begin();
    ItemInfo::FindItem("a_varadodiz_drip_unlock").SetOwned(1);
    FreeRiduviInit::Init();
    FreeRiduviInit::ResetTimer();
    Close();
    Begin();
    auto notice = Manager().Pending().find(Manager().FindNotificationID("synthesizer_full"));
    ASSERT_NE(notice, Manager().Pending().end());
    EXPECT_NEAR((notice->second.due - clocks().Utc()).Seconds(), FreeRiduviInit::TimeTillMax(), 1);
}

TEST_F(Notifications, SwitchedOffTheyStayOffAfterARestart) {
    Begin();
    PolicyOption::SetNotifications(false);
    Close();
    Begin();
    world().SendFocus(false);
    Boost(SimulationOrigin::MainSimulation, 60_s);
    Manager().ScheduleCubeMax(1);
    EXPECT_THAT(Manager().Pending(), IsEmpty());
    PolicyOption::SetNotifications(true);
    // The 0 fits the boost, which is still running: 60 s of 86400 s rounds to no days. The
    // reminders of days 1, 3 and 7 are planned again beside it.
    EXPECT_THAT(PlannedDays(), ElementsAre(0, 1, 3, 7));
}

TEST_F(Notifications, AClickIsReportedOnce) {
    RecordingSink sink;
    Begin();
    for (int i = 0; i < 2; ++i) {
        desktop->click = 2;
        Frame();
    }
    EXPECT_EQ(sink.Count("notification_opened notificationID=synthesizer_full"), 1);
}

TEST_F(Notifications, APushCountsAsAnOpeningOnlyRightAfterTheGameCameForward) {
    RecordingSink sink;
    auto messaging = *PushNotificationManager::messaging = std::make_shared<PushMessaging>();
    GoOnline();
    Pass(0.1);
    messaging->OnToken.Raise("a-secret-token");
    Pass(0.1);
    EXPECT_EQ(gameLog.Count("Successfully registered"), 1);
    PushNotificationManager::Register();   // as after a second login, perhaps of another player
    Pass(0.1);
    EXPECT_EQ(gameLog.Count("Successfully registered"), 2);
    EXPECT_EQ(gameLog.Count("a-secret-token"), 0);

    Trouble("Login", {.delay = 1_s});
    BackendLogin::RecoverAuthentication();
    // This token arrives while the login is still delayed. It must wait for the login and then be
    // registered once, not a second time by the login itself.
    messaging->OnToken.Raise("another-token");
    PassUntil(BackendLogin::IsLoggedIn);
    Pass(0.5);
    EXPECT_EQ(gameLog.Count("Successfully registered"), 3) << "once, with the login";

    world().SendFocus(true);
    // The waits add up: the first message comes 4 s after the focus and counts, the second after 6
    // s and leaves the count at 1.
    for (double wait : {4, 2}) {
        Pass(wait, 0.1);
        messaging->OnMessage.Raise({"backend", {{"analytics_id", "spring"}}});
        EXPECT_EQ(sink.Count("push_notification_opened notificationID=spring"), 1);
    }
}

}   // namespace
