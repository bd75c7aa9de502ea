#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "engine/base/Lock.h"
#include "engine/canvas/Pointers.h"

namespace game {

// Turns what fingers and the mouse do into movements of the world: one finger drags, two pinch, the wheel scrolls. The
// handler stands on the object of a view. An object with pointer handlers of its own is pressed instead, but the player
// can start a drag on it.
class WorldTouchHandler final : public engine::Component,
                                public engine::PointerDownHandler,
                                public engine::PointerUpHandler,
                                public engine::PotentialDragHandler,
                                public engine::DragHandler,
                                public engine::EndDragHandler,
                                public engine::ScrollHandler {
public:
    // Places and ways are in pixels of the screen.
    inline static engine::Event<engine::Vector2> OnWorldTouchDown, OnWorldTouchUp;   // the place of the first finger
    inline static engine::Event<engine::Vector2> OnWorldDrag;                        // the way since the last time
    inline static engine::Event<> OnWorldPinchStart, OnWorldPinchEnd;
    inline static engine::Event<float, engine::Vector2>
        OnWorldPinchDrag;   // how the fingers' distance and middle changed
    // Counts notches of the wheel; turning away from the player is positive.
    inline static engine::Event<float> OnWorldScroll;

    // While this lock is held, no new touch begins, but touches that have begun still end.
    inline static engine::Lock blockWorldTouchInput;
    static bool IsBlocked();   // the solar system can always be turned

    inline static engine::Lasting<bool> logEvents = false;   // for developers: logs each press and release

    static int TouchCount();
    static double TimeSinceLastDragEvent();

    // Whether the player has tapped something that breaks after many taps in the last seconds. Things that fly by then
    // take no taps.
    static bool IsHammering(double lastSeconds = 1);
    static void KeepHammering();

    static void Reset();   // forgets all fingers, since their scene has gone

    void OnPointerDown(engine::PointerEvent& event) override { Press(event); }
    void OnPotentialDrag(engine::PointerEvent& event) override { Press(event); }
    void OnDrag(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override { Release(event); }
    void OnEndDrag(engine::PointerEvent& event) override { Release(event); }
    void OnScroll(engine::PointerEvent& event) override;

private:
    void Press(const engine::PointerEvent& event) const;
    void Release(const engine::PointerEvent& event) const;
    void Log(const char* what, const engine::PointerEvent& event) const;
};

}   // namespace game
