#pragma once

#include "engine/canvas/CanvasRect.h"
#include "ui/hud/HudState.h"

namespace game {

class HudBase;

// Where the parts of the HUD stand in one orientation, and how the HUD's panel slides. The panel carries the dashboard,
// and the area that shows the world shrinks by as much as the panel takes.
class HudLayout : public engine::Component {
public:
    static constexpr engine::Duration DEFAULT_SLIDE = engine::Duration::Seconds(-1);

    engine::Duration defaultLoadDuration = engine::Duration::Seconds(0.3);
    engine::Ref<engine::CanvasRect> viewportPanel;   // the area that shows the world
    engine::Ref<engine::CanvasRect> slidePanel;      // carries the dashboard
    engine::Ref<engine::CanvasRect> dashboardContainer, tabContainer;
    engine::Easing loadEase = engine::OutBack;

    void Init(HudBase& owner);
    void Load();   // takes over dashboard, tabs and contents
    void Unload();
    virtual void SetState(HudState state, engine::Duration duration, std::function<void()> callAfter) = 0;
    // Keeps the dashboard from being pressed for a moment: while it slides in, it comes under the mouse that called it.
    void ShieldDashboard();

    void OnStart() override;

protected:
    // Slides the panel and the viewport on real time; without a duration they are there at once.
    void Slide(engine::Vector2 panelPlace, engine::Vector2 panelSize, engine::Vector2 viewportSize,
               engine::Duration duration);
    static void Run(engine::Tween& running, engine::Tween next, engine::Duration duration, engine::Easing ease);
    void PlaySlide(HudState state, engine::Duration duration) const;
    void EnableDashboard();
    void DisableDashboardAfter(engine::Duration slide);
    engine::Duration Resolve(engine::Duration duration) const {
        return duration < engine::Duration() ? defaultLoadDuration : duration;
    }

    engine::Ref<HudBase> hud;

private:
    engine::Tween placing, sizing, viewportSizing, hiding;
    bool allowSfx = false;   // a scene begins without slide sounds
};

// The panel comes from the left.
class LandscapeLayout final : public HudLayout {
public:
    static constexpr float slideWidth = 380, unloadedX = -86;
    // Beyond the panel's glass stand only the tabs; the world goes on behind them.
    static constexpr float tabsDepth = 30;
    static float TakenFromWorld(float panelX) { return std::max(panelX - tabsDepth, 0.0f); }

    float SlideDepth() const;   // how much of the panel shows while it is minimized
    void SetState(HudState state, engine::Duration duration, std::function<void()> callAfter) override;
};

// The panel rises from the bottom, up to the top bar.
class PortraitLayout final : public HudLayout {
public:
    static constexpr float splitHeightFactor = 0.5f, splitHeightBuffer = 60, unloadedTabsY = -110;

    float topBarHeight = 90;
    float lanePadding = 6;
    // The lanes stand over the world and stay in sight: the maximized panel ends below them.
    std::vector<engine::Ref<engine::CanvasRect>> lanes;

    float SlideHeight() const;
    float MaximizedHeight() const;
    // The state changes one frame late, so that everything around the panel has its new size; the newest request wins.
    void SetState(HudState state, engine::Duration duration, std::function<void()> callAfter) override;

private:
    void Apply(HudState state, engine::Duration duration);

    static engine::Routine ApplyNextFrame(engine::Ref<PortraitLayout> layout, HudState state, engine::Duration duration,
                                          std::function<void()> callAfter);

    engine::RoutineHandle waiting;
    engine::Tween tabsPlacing;
};

}   // namespace game
