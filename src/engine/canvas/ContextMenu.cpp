#include "engine/canvas/ContextMenu.h"

#include "engine/canvas/Pointers.h"

namespace engine {

void ContextMenu::ShowAt(Vector2 screenPoint) {
    object().SetActive(true);
    CanvasRect &menu = RectOf(object()), &parent = RectOf(*object().Parent());
    menu.SetAnchors(BOTTOM_LEFT).SetPivot(TOP_LEFT);
    Vector2 corner = parent.ToLocal(screenPoint) - parent.Area().min, size = menu.Size(), room = parent.Size();
    menu.SetAnchoredPosition(
        {std::max(std::min(corner.x, room.x - size.x), 0.0f), std::min(std::max(corner.y, size.y), room.y)});
}

void ContextMenu::OnFrame() {
    for (const InputEvent& event : input().Events()) {
        if (event.kind == InputEvent::PointerDown && !RectOf(object()).AreaOnScreen().Grown(1).Contains(event.position))
            return Hide();
    }
}

}   // namespace engine
