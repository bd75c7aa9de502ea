#pragma once

#include "core/SimulationOrigin.h"
#include "engine/scene/Component.h"
#include "online/rules/notifications/LocalNotifications.h"

namespace game {

// A row of content/notifications.txt.
struct Notification {
    int id = 0;
    std::string StringId;   // for analytics
    std::string titleKey, descriptionKey;
    int scheduleTime = 0;   // seconds from when it is scheduled
    bool mezazoicValleyOnly = false, beyondOnly = false;
};

// Decides what the desktop tells a player who looks elsewhere, and when: that a boost has run out, that the synthesizer
// is full, that a research is at its maximum, and reminders after days of absence. It lasts as long as the program.
class NotificationManager final : public engine::Component {
public:
    static constexpr engine::Duration RESEND_EVERY = engine::Duration::Seconds(180);
    static constexpr double testTimeMulti = 3.4722001146292314e-05;

    static NotificationManager& GetInstance();
    // To be called after the loader's questions about privacy. At the very first start the player isn't asked anything
    // more.
    static void AfterPolicyStep();

    // How to read the clocks of other rooms, which set these functions. An unset one means that nothing is running.
    struct Clocks {
        std::function<double(SimulationOrigin)> boostMinutesLeft;
        std::function<double()> secondsUntilSynthesizerIsFull, secondsUntilResearchIsAtMaximum;
    };
    inline static engine::Lasting<Clocks> ask;

    void InitializeFromMain();
    void ChooseAndScheduleNotifications();
    void BoostActivated() { ScheduleShortestBoost(); }
    void ScheduleCubeMax(int seconds);

    void EnableNotifications();
    void DisableNotifications();

    const Notification* FindNotificationFromID(int id) const;   // null when there is none
    std::string FindNotificationStringID(int id) const;         // "" when there is none
    const std::map<int, LocalNotifications::Planned>& Pending() const { return platform.Pending(); }

    void OnCreate() override;
    void OnFixedStep() override;
    void OnFrame() override;
    void OnApplicationFocus(bool hasFocus) override;
    void OnApplicationPause(bool isPaused) override;

    // --- For tests and tools

    int FindNotificationID(std::string_view stringId) const;   // 0 when there is none

private:
    void ReadDefinitions();
    void SendRegularNotification(const Notification& notification);
    void SendAfter(Notification notification, double seconds);
    void ScheduleOneOf(const std::vector<Notification>& pool);
    void CancelReminders();
    void ResendReminders();
    void ScheduleShortestBoost();
    void ScheduleSynthesizer();
    void SchedulePredictionMatrixMaxNotification();
    void HandleOpenedNotification(int id);
    void ReportOpening();
    void RequestNotificationPermission();

    inline static engine::Ref<NotificationManager> instance;
    LocalNotifications platform;

    std::vector<Notification> day1Notifications, day3Notifications, day7Notifications;
    Notification dynamicBoostNotification, cubeSynthesizerMaxNotification, predictionMatrixMaxNotification;
    std::vector<Notification> availableNotifications;   // all rows of the file
    std::vector<int> reminderIds;

    std::vector<Notification> notificationsToReschedule;
    double rescheduleTimer = 0;
    std::optional<engine::TimePoint> nextBoostCheck;
    int lastNotificationID = -1;
    std::string lastNotificationStringID;   // the notice whose opening is still to be reported
    bool initialized = false, disabled = false;
    bool testMode = false;   // the setting "quick_notifications": a day takes three seconds
};

}   // namespace game
