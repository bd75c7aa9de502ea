#pragma once

namespace game {

// Why the player should look at the matrix. One who has looked, or has said no, is not asked again to claim or to
// start anything until the program starts anew; a unit that reaches its maximum is told once for each tier.
class PredictionMatrixReminder {
public:
    enum class ReminderReason : int { None, PredictionReady, StartPrediction, ClaimMatrix };
    static constexpr double IdleReminderDelaySeconds = 30;

    ReminderReason GetReminderReason(double currentTime);   // in real seconds
    static void AcknowledgeCurrentReminders();

private:
    std::optional<double> idleSince;
    int64_t observedSave = -1;
};

}   // namespace game
