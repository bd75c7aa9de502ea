#pragma once

#include "engine/base/Lasting.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Pointers.h"
#include "ui/hud/HudState.h"

namespace game {

class HudBase;

// A handle by which the player pulls the HUD's panel in and out. Each handle finds the HUD above it.
class HudHandle : public engine::Component {
public:
    // Raised when the player has opened or closed the panel by hand; tutorials wait for this.
    inline static engine::Event<HudState> OnMovedByHand;

    engine::Ref<engine::CanvasRect> slideRect, viewportRect;

    void DisableDragInput() { SetEnabled(false); }
    void EnableDragInput() { SetEnabled(true); }

protected:
    HudBase* Hud() const;
    void MoveTo(HudState state);
};

// In portrait, the panel's height follows the pointer; when the player lets go, the panel snaps to the nearest state.
class SlideDragHandle final : public HudHandle,
                              public engine::BeginDragHandler,
                              public engine::DragHandler,
                              public engine::EndDragHandler {
public:
    // While the player drags the panel, pagers don't snap to a page.
    inline static engine::Lasting<bool> isDragging = false;

    // The state into which a panel of the first height snaps, in a HUD of the second.
    static HudState StateAfterRelease(HudState state, float panelHeight, float hudHeight);

    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;
    void OnDisable() override { isDragging = false; }
};

// In landscape, a click on the panel's edge opens or closes the panel. The arrow points where the panel will go.
class SlideDragHandleLandscape final : public HudHandle,
                                       public engine::PointerClickHandler,
                                       public engine::PointerEnterHandler,
                                       public engine::PointerExitHandler {
public:
    engine::Ref<engine::Image> handle;

    void ToggleHUDState();

    void OnCreate() override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnPointerEnter(engine::PointerEvent& event) override;
    void OnPointerExit(engine::PointerEvent& event) override;

private:
    void Turn();
    engine::Tween turning;
};

// In landscape, the player can drag the panel itself, too.
class LandscapeSlidePanel final : public HudHandle,
                                  public engine::BeginDragHandler,
                                  public engine::DragHandler,
                                  public engine::EndDragHandler {
public:
    static constexpr float maxX = 400;

    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;
};

// A panel at the right edge that can be pushed away, such as the settings.
class PauseSlidePanel final : public engine::Component, public engine::DragHandler, public engine::EndDragHandler {
public:
    engine::Ref<engine::CanvasRect> panel;
    std::function<void()> close, slideBack;

    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;
};

}   // namespace game
