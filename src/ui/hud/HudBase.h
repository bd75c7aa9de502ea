#pragma once

#include "core/BySimulation.h"
#include "core/InitializationTracker.h"
#include "engine/base/Lock.h"
#include "engine/canvas/Canvas.h"
#include "engine/scene/Component.h"
#include "ui/hud/HudLayout.h"
#include "ui/kit/GameOrientation.h"

namespace game {

class AbstractDashboard;

// The permanent frame around a simulation's world: banks and buttons over the world, and a panel with the dashboard
// that the player pulls in and out.
class HudBase : public engine::Component, public Quill::Util::IInit {
public:
    inline static engine::Event<HudState> OnStateChanged;
    inline static engine::Lock standsStill;   // while this lock is held, SetState does nothing
    inline static bool logEvents = false;     // for developers: each change is logged

    engine::Ref<AbstractDashboard> Dashboard;
    engine::Ref<engine::CanvasRect> tabs;   // the dashboard's tabs, which stand where the layout has room for them
    engine::Ref<engine::CanvasRect> mainContents;   // holds all that stands over the world
    engine::Ref<PortraitLayout> portrait;
    engine::Ref<LandscapeLayout> landscape;

    void Init() override;   // derived types that override these two functions call them
    void Cleanup() override;

    HudState GetState() const { return state; }
    HudLayout& GetCurrentLayout() const;
    // The part of the screen, in pixels, in whose middle the world is shown. Empty while the HUD is hidden.
    virtual engine::Rect WorldArea() const;
    // The middle of the lower edge of the banks' bar, in pixels.
    engine::Vector2 GetTopBarPoint() const;

    // Slides into a state on real time, or at once with a duration of 0. The same state may be asked for again.
    void SetState(HudState newState, engine::Duration duration = HudLayout::DEFAULT_SLIDE);
    void SetStateWithCallback(HudState newState, engine::Duration duration, std::function<void()> callAfter);

    // Puts another dashboard into the panel, which stays as far out as it is. The old dashboard is hidden.
    void UseDashboard(AbstractDashboard& dashboard, engine::CanvasRect& tabRow);

    void SetPortrait();
    void SetLandscape();

protected:
    Quill::Util::InitializationTracker initTracker;

private:
    // Tabs are as large as the orientation has room for.
    void SizeTabs(const BySimulation<engine::Vector2>& size);

    HudState state = HudState::Unloaded;

    friend class HudHold;
    int holds = 0;
    HudState stateBeforeHolds = HudState::Unloaded;
};

// Fades a layer of the UI out and in, and keeps it from being pressed meanwhile.
class HudCanvasGroupController final : public engine::Component {
public:
    void FadeOut(engine::Duration time);
    void FadeIn(engine::Duration time);
    void Hide();
    void Show();
    bool CanInteract() const { return Group().BlocksPointer(); }

private:
    engine::CanvasGroup& Group() const { return object().GetOrAdd<engine::CanvasGroup>(); }

    engine::Tween fading;
};

// Shrinks a part of the HUD away while the HUD is unloaded, and grows it back.
class HudUnloader final : public engine::Component {
public:
    void OnCreate() override;

private:
    void Refresh();

    engine::Tween scaling;
};

}   // namespace game
