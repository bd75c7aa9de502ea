#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/Pointers.h"
#include "text/TextCache.h"

namespace engine {
class CanvasGroup;
}

// Small things that several screens put on their objects.
namespace game {

// A number on a badge, such as how much can be bought. The badge is hidden at 0, and calls for attention only where
// there is something to collect.
class Indicator final : public engine::Component {
public:
    std::function<int()> counter;
    std::function<bool()> hasPrizes;   // whether the counted things are prizes to collect; if empty, they aren't

    void OnCreate() override { OnFrame(); }
    void OnFrame() override;

private:
    void Show(bool asCall);

    IntToStringCacher text;
    std::optional<bool> isShownAsCall;
};

// Puts a badge on the upper right corner of something.
Indicator& AddIndicator(engine::SceneObject& on, std::function<int()> counter, std::function<bool()> hasPrizes = {});
// Counts twice a second only: for what is dear to count, and may show a moment later.
std::function<int()> CountNowAndThen(std::function<int()> count);

// Says what a picture stands for, once the mouse rests on it.
class HoverName final : public engine::Component,
                        public engine::PointerEnterHandler,
                        public engine::PointerExitHandler,
                        public engine::PointerDownHandler {
public:
    std::function<std::string()> text;   // the name, as a text or a term

    void OnPointerEnter(engine::PointerEvent& event) override;
    void OnPointerExit(engine::PointerEvent&) override { Hide(); }
    void OnPointerDown(engine::PointerEvent&) override { Hide(); }
    void OnDisable() override { Hide(); }

private:
    void Show();
    void Hide();

    engine::Ref<engine::SceneObject> sign;
    engine::Tween waiting;
};
void AddHoverName(engine::SceneObject& part, std::function<std::string()> text);
void AddHoverName(engine::SceneObject& part, const std::string& term);

// Keeps something on a canvas over a thing in the world.
class OverlayTracker final : public engine::Component {
public:
    static constexpr int ORDER = 101;   // the mark moves after the camera

    engine::Ref<engine::SceneObject> target;
    engine::Vector3 worldOffset{0, 0, 0};
    bool worldOffsetRelativeToCam = false;   // the offset turns with the camera
    engine::Vector2 offset{0, 0};            // how far the mark is from the thing, on the canvas

    void OnAfterFrame() override;
};

// Fades a group between two strengths for ever.
engine::Tween Breathe(engine::CanvasGroup& group, float from = 1, float to = 0.3f,
                      engine::Duration duration = engine::Duration::Seconds(1));

// Moves a rectangle into another parent. The rectangle then fills the parent, and stands upright.
void ReparentRect(engine::CanvasRect& parent, engine::CanvasRect& rect);

}   // namespace game
