#pragma once

namespace game {

// A factor on the speed of the sky that a feature switches on and off, such as the photo mode's.
class SpeedModifier {
public:
    std::string Comment;
    bool Enabled = false;
    double Scalar = 1;

    // --- Called by nobody today

    bool WasAdded() const { return wasAdded; }

private:
    friend class SpaceTime;
    bool wasAdded = false;
};

// How fast time runs in the solar garden, in simulated days a second; below 0 time runs backwards. The speed lasts from
// one visit to the next, and is never saved.
class SpaceTime {
public:
    static constexpr double IntervalOneMin = 1.0 / 1440, Interval2pt5Min = 2.5 * IntervalOneMin,
                            Interval5Min = 5 * IntervalOneMin, Interval3Hours = 0.125;
    static constexpr double DefaultSpeed = Interval5Min, NewLife_Speed = Interval3Hours;
    static constexpr double SlowestSpeed = Interval2pt5Min;       // the first step out of a standstill
    static constexpr double MinAbsoluteSpeed = Interval2pt5Min;   // from here, a step down leads to a standstill
    static constexpr double MaxAbsoluteSpeed = 4000;

    static double Speed();            // including all modifiers
    static std::string SpeedText();   // "+5 minutes/sec"; empty while time stands

    // Changes the speed by one step, forwards (1) or backwards (-1), or switches the pause. False while the player
    // can't change the speed.
    static bool StepSpeed(int sign);
    static bool TogglePaused();
    static bool IsPaused();
    static void SetPaused(bool paused, bool restoreSpeed);
    static void Unpause(bool restoreSpeed) { SetPaused(false, restoreSpeed); }

    // The modifier of this caption, which lives as long as the program. It takes effect once it is installed and
    // enabled.
    static SpeedModifier& AllocModifier(const std::string& caption);
    static void InstallModifier(SpeedModifier& modifier);
    static void RemoveModifier(SpeedModifier& modifier);

    // While a new body is revealed, time runs at this speed; below 0, at NewLife_Speed.
    static void EnterNewLife(double overrideTimeRate);
    static void ExitNewLife();

    // --- For tests and tools

    static double RawSpeed();   // as the player has set it
    static void SetRawSpeed(double speed);
    static bool CheckIfNewLife();
};

}   // namespace game
