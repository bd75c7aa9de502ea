#include "tree/views/WorldTouchHandler.h"

#include "beyond/sky/camera/SolarCameraUtil.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"

using namespace engine;

namespace game {

namespace {

struct Finger {
    int id;
    Vector2 position;
};
std::vector<Finger> fingers;   // the fingers that are down, in the order in which they came
Lasting<bool> isPinching = false;
Lasting<bool> isOver = false;   // the first finger has left, and the others do nothing until they have left, too
Lasting<double> lastDrag = 0, lastHit = -std::numeric_limits<double>::infinity();   // in real time

Finger* Find(int id) {
    auto found = std::ranges::find(fingers, id, &Finger::id);
    return found == fingers.end() ? nullptr : &*found;
}

float Spread() { return glm::distance(fingers[0].position, fingers[1].position); }
Vector2 Middle() { return (fingers[0].position + fingers[1].position) * 0.5f; }

// Forgets fingers that were lifted elsewhere. An object with pointer handlers of its own hears the release itself,
// unless it was dragged.
void ForgetLifted() {
    std::erase_if(fingers, [](const Finger& finger) { return !pointers().IsDown(finger.id); });
    if (fingers.size() < 2 && std::exchange(*isPinching, false)) WorldTouchHandler::OnWorldPinchEnd.Raise();
}

}   // namespace

bool WorldTouchHandler::IsBlocked() { return blockWorldTouchInput && !SolarCameraUtil::IsSolarGarden(); }

bool WorldTouchHandler::IsHammering(double lastSeconds) { return clocks().RealTime() - lastHit < lastSeconds; }
void WorldTouchHandler::KeepHammering() { lastHit = clocks().RealTime(); }

int WorldTouchHandler::TouchCount() {
    ForgetLifted();
    return int(fingers.size());
}

double WorldTouchHandler::TimeSinceLastDragEvent() { return clocks().RealTime() - lastDrag; }

void WorldTouchHandler::Reset() { fingers.clear(); }

void WorldTouchHandler::Log(const char* what, const PointerEvent& event) const {
    if (!logEvents) return;
    LogInfo("{}.{}.touchCount: {}", object().name, what, fingers.size());
    LogInfo("{}.{}.pointerPress: {}", object().name, what, event.pressed ? event.pressed->name : "");
    LogInfo("{}.{}.pointerId: {}", object().name, what, event.id);
}

void WorldTouchHandler::Press(const PointerEvent& event) const {
    if (IsBlocked() || Find(event.id)) return;
    ForgetLifted();
    fingers.push_back({event.id, event.position});
    Log("OnPointerDown", event);
    if (fingers.size() == 1) {
        isPinching = isOver = false;
        OnWorldTouchDown.Raise(event.position);
    } else if (fingers.size() == 2 && !isOver && fingers[0].id != LEFT_BUTTON) {   // a mouse drags and never pinches
        isPinching = true;
        OnWorldPinchStart.Raise();
    }
}

void WorldTouchHandler::Release(const PointerEvent& event) const {
    Finger* finger = Find(event.id);
    if (!finger) return;
    auto number = finger - fingers.data();
    fingers.erase(fingers.begin() + number);
    Log("OnPointerUp", event);
    if (isOver) return;
    if (number == 0) {
        isOver = !fingers.empty();
        OnWorldTouchUp.Raise(event.position);
    }
    if (number < 2 && std::exchange(*isPinching, false)) OnWorldPinchEnd.Raise();
}

void WorldTouchHandler::OnDrag(PointerEvent& event) {
    if (IsBlocked()) return;
    lastDrag = clocks().RealTime();
    ForgetLifted();
    Finger* finger = Find(event.id);
    if (!finger) return;
    bool isPinch = isPinching && fingers.size() == 2;
    float spread = isPinch ? Spread() : 0;
    Vector2 middle = isPinch ? Middle() : Vector2(0);
    finger->position = event.position;
    if (isPinch) OnWorldPinchDrag.Raise(Spread() - spread, Middle() - middle);
    else if (fingers.size() == 1 && !isOver) OnWorldDrag.Raise(event.delta);
}

void WorldTouchHandler::OnScroll(PointerEvent& event) {
    if (!IsBlocked() && event.wheel.y != 0) OnWorldScroll.Raise(event.wheel.y);
}

}   // namespace game
