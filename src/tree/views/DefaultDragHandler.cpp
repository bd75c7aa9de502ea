#include "tree/views/DefaultDragHandler.h"

#include "engine/canvas/Pointers.h"
#include "engine/render/Camera.h"

using namespace engine;

namespace game {

namespace {

std::vector<Ref<DefaultDragHandler>> shown;   // the last one takes the pointers

void AddFinderOnce() {
    static bool isThere = false;
    if (std::exchange(isThere, true)) return;
    constexpr int BEHIND_EVERYTHING = 100;
    pointers().AddFinder(BEHIND_EVERYTHING, [](Vector2) -> std::optional<PointerHit> {
        std::erase_if(shown, [](const Ref<DefaultDragHandler>& handler) { return !handler; });
        // While a sequence has blocked the world, its empty space is blocked, too.
        Camera* eye = Camera::Main();
        if (shown.empty() || !eye || !eye->takesPointers) return {};
        return PointerHit{.object = shown.back()->object(), .camera = eye};
    });
}

}   // namespace

void DefaultDragHandler::OnEnable() {
    AddFinderOnce();
    shown.push_back(this);
}

void DefaultDragHandler::OnDisable() { std::erase(shown, this); }

}   // namespace game
