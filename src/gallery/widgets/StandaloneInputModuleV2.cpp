/*
 * Answers questions about the pointers from the last event kept for a pointer and from the current
 * selection.
 */
#include "gallery/widgets/StandaloneInputModuleV2.h"

#include "engine/canvas/CanvasRect.h"

using namespace engine;

namespace game {

SceneObject* StandaloneInputModuleV2::GameObjectUnderPointer(int pointerId) {
    const PointerEvent* event = pointers().Last(pointerId);
    return event ? event->over.Get() : nullptr;
}

SceneObject* StandaloneInputModuleV2::GameObjectPressedBy(int pointerId) {
    const PointerEvent* event = pointers().Last(pointerId);
    return event ? event->pressed.Get() : nullptr;
}

// Goes by the selected object, not by the pointer's place: with nothing selected it is false.
bool StandaloneInputModuleV2::IsOverUI() { return pointers().Selected() && pointers().Selected()->Get<CanvasRect>(); }

}   // namespace game
