#pragma once

#include "engine/scene/Component.h"

namespace game {

// Watches the player and the window. It tells the crash reports and the gateway what they do, measures the frame rate,
// and reports that when the player has been idle for ten minutes.
class SessionManager : public engine::Component {
public:
    static constexpr double SESSION_TIME = 600, SAMPLE_INTERVAL = 30;   // seconds

    void EndSession();

    void OnFrame() override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationFocus(bool hasFocus) override;
    void OnApplicationQuit() override;

private:
    void SampleFrameRate(double seconds);

    bool sessionActive = true;
    double activityTimer = 0;
    double avgFps = 0, sampleTime = 0;
    int sampleFrames = 0, samples = 0;
};

}   // namespace game
