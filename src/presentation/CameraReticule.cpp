#include "presentation/CameraReticule.h"

#include "engine/canvas/Canvas.h"
#include "presentation/CameraHandlerTarget.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

class Brackets final : public Graphic {
public:
    Brackets() { takesPointer = false; }
    void Draw(Painter& painter) override {
        constexpr float LENGTH = 18, WIDTH = 2.5f;
        Rect area = rect().Area();
        for (Vector2 corner : {Vector2(0, 0), Vector2(1, 0), Vector2(0, 1), Vector2(1, 1)}) {
            Vector2 start = glm::mix(area.min, area.max, corner), inwards = 1.f - 2.f * corner;
            for (Vector2 size : {Vector2(LENGTH, WIDTH), Vector2(WIDTH, LENGTH)})
                painter.Add(
                    {.rect = Rect::Around(start + inwards * size * 0.5f, size), .color = GetColor(), .radius = 1});
        }
    }
};

}   // namespace

void CameraReticule::OnCreate() {
    RectOf(object()).SetAnchors(BOTTOM_LEFT).SetPivot(CENTER);
    brackets = &AddRect(object(), "brackets").object().Add<Brackets>();
    SceneObject& cross = Look::AddCloseButton(object(), [] { DoCancelSelectionHelper(); }).object();
    cross.name = "whole view";
    RectOf(cross).SetPivot(CENTER).SetAnchoredPosition({20, 20});
}

void CameraReticule::ShowFor(CameraHandlerTarget* chosen) {
    if (chosen && chosen->showReticule2) {
        SetTarget(*chosen);
    } else {
        Hide();
    }
}

void CameraReticule::SetTarget(CameraHandlerTarget& newTarget) {
    constexpr float SEEN = 0.2f;
    target = newTarget;
    object().SetActive(true);
    brackets->SetColor(Look::HIGHLIGHT);
    FadeTo(*brackets, SEEN, 2_s).Ease(InOutQuad).InRealTime();
    Place();
}

void CameraReticule::Place() {
    constexpr float LEAST = 32;
    if (!target) return Hide();
    Rect seen = target->ScreenRect();
    const Canvas& canvas = *RectOf(object()).canvas();
    Vector2 low = canvas.FromScreen(seen.min), high = canvas.FromScreen(seen.max);
    RectOf(object()).SetAnchoredPosition((low + high) * 0.5f).SetSize(glm::max(high - low, Vector2(LEAST)));
}

}   // namespace game
