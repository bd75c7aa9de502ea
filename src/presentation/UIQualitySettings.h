#pragma once

#include "engine/base/Lasting.h"

namespace game {

// How much the game asks of the computer: how finely it draws, and how many frames a second. Both settings are
// remembered.
class UIQualitySettings {
public:
    enum class QualityLevel : int { HighQuality, BalancedPower, PowerSaver };
    static constexpr QualityLevel DefaultPowerSetting = QualityLevel::BalancedPower;
    static constexpr const char *PrefKey_QualityLevel = "quality_level", *PrefKey_FrameCap = "frame_cap";

    static void Init();   // restores the settings of an earlier run; called once, at the start
    static QualityLevel CurrentQualityLevel() { return level; }
    static void SetGraphicsQuality(QualityLevel newLevel);

    // How many frames a second the player allows; 0 leaves it to the quality.
    static int FrameCap();
    static void SetFrameCap(int framesPerSecond);

    // How many frames a second quality and cap allow on a display with this refresh rate.
    static int TargetFrameRate(double displayRate);
    // The common refresh rate that is nearest to the one a display reports.
    static int DetermineIdealTargetFrameRate(double displayRate);

    static void Apply();   // sets the window's pace, also after somebody else has set it

    // --- For tests and tools

    static void ForceFrameCap(int framesPerSecond);   // used in place of the player's cap, until it is 0 again

private:
    inline static engine::Lasting<QualityLevel> level = QualityLevel::HighQuality;
};

}   // namespace game
