#pragma once

#include "engine/scene/Component.h"

namespace game {

// Carries out the saves that were asked for, and saves by itself from time to time. Each running simulation has one.
class AutoSaver : public engine::Component {
public:
    static constexpr int ORDER = 1000;   // after everything else in the frame

    void OnFrame() override;
    void OnAfterFrame() override;
    void OnApplicationQuit() override;

    // Makes the next frame write a deep backup, and a save soon after it.
    static void AutoSaveImmediate();
    static double SecondsUntilDeepSave();
};

}   // namespace game
