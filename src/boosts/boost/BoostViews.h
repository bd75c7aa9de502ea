#pragma once

#include "engine/base/Lasting.h"
#include "text/TextCache.h"
#include "ui/hud/HudMeter.h"

namespace game {

// The boost's button, pressed by "Boost": how long it still runs, or that one can be had. A screen may have several.
class UIWatchVideo final : public HudMeter {
public:
    static UIWatchVideo& AddTo(engine::SceneObject& column);

    void OnEnable() override { UpdateStatus(); }
    void OnFrame() override;

private:
    void UpdateStatus();

    int shownSeconds = -1;
    double untilUpdate = 0;
};

// The boost's time on a panel: a bar of all the time that can be had, with the zone of overdrive at its end.
class AdBoostUI final : public engine::Component {
public:
    static engine::SceneObject& AddTo(engine::SceneObject& panel);

    void OnEnable() override { OnFrame(); }
    void OnFrame() override;

private:
    engine::Ref<engine::Image> progressBar, overdriveBar;
    engine::Ref<engine::Label> txtTime, fourXText;
    TextCache<int> remaining;
};

// Shows its objects while the boost runs.
class ShowHideOnBoost final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> go, planetEffect;
    inline static engine::Lasting<bool> planetEffectOn = true;   // false while the planet has a shape of its own

    // Sparks that race around a planet of this radius.
    static ShowHideOnBoost& AddTo(engine::SceneObject& view, float radius);

    void OnEnable() override { OnFixedStep(); }
    void OnFixedStep() override;
};

}   // namespace game
