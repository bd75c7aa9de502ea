#include "tree/hud/HudStage.h"

#include "tree/hud/Hud.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

Rect HudStage::Area() {
    Rect area = instance ? instance->Get<Hud>()->HudBase::WorldArea() : Rect();
    return area.IsEmpty() ? area
                          : Rect{area.min + Vector2(0, instance->rows.x), area.max - Vector2(0, instance->rows.y)};
}

// The stage changes softly: notes come and go, and the world must not jump when they do.
void HudStage::OnFixedStep() {
    constexpr float HASTE = 0.15f, MOST = 0.45f;   // MOST: the largest part of the height, above as well as below
    const Hud& hud = *Get<Hud>();
    Rect area = hud.HudBase::WorldArea();
    Vector2 wanted(0);
    if (hud.GetState() == HudState::Split && UIManager::Orientation() == GameOrientation::Portrait && !area.IsEmpty()) {
        for (const Rect& place : hud.CoveredPlaces()) {
            if (place.max.y <= area.min.y || place.min.y >= area.max.y) continue;
            bool isAbove = place.Center().y > area.Center().y;
            float& taken = isAbove ? wanted.y : wanted.x;
            taken = std::max(taken, isAbove ? area.max.y - place.min.y : place.max.y - area.min.y);
        }
        wanted = glm::min(wanted, Vector2(area.Height() * MOST));
    }
    rows = glm::distance(rows, wanted) < 1 ? wanted : glm::mix(rows, wanted, HASTE);
}

}   // namespace game
