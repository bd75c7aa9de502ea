#pragma once

namespace game {

class AutoPlayStage;

// Makes an unattended run of the buying loop: the older a world is, the faster it runs, and when it has given what it
// can, reality reboots.
class FullAutoRun {
public:
    static bool IsFullAutoEnabled();
    static void SetFullAuto(bool value);

    // These two enclose a frame of the buying loop. BeginFrame is false between two worlds, when there is nothing to
    // buy.
    bool BeginFrame(AutoPlayStage& stage);
    void EndFrame(AutoPlayStage& stage);

    static double RunAge();   // simulated seconds since the last reboot
    static double SpeedAt(double runAge);
    // With time chambers, a reboot is due an hour after all are full. Without any, it is due after an hour, once the
    // pay is two thirds more than that of the last reboot; after a day at the latest.
    bool ShouldAutoRebootNow();

private:
    bool HasElapsedTimeChamberGracePeriod(double longestTicks);
    void AutoReboot(AutoPlayStage& stage);

    std::optional<double> settling;   // real seconds at normal speed before a reboot
    std::optional<double> timeChamberGraceStarted;
    double graceChamberTarget = 0;
    bool wasReady = false;   // in the last frame between two worlds
};

}   // namespace game
