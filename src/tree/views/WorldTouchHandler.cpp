#include "tree/views/WorldTouchHandler.h"

#include "beyond/sky/camera/SolarCameraUtil.h"
#include "engine/base/Clocks.h"
#include "engine/base/Lasting.h"

using namespace engine;

namespace game {

namespace {

struct Finger {
    int id;
    Vector2 position;
};
std::vector<Finger> fingers;   // the fingers that are down, in the order in which they came
Lasting<double> lastDrag = 0, lastHit = -std::numeric_limits<double>::infinity();   // in real time

Finger* Find(int id) {
    auto found = std::ranges::find(fingers, id, &Finger::id);
    return found == fingers.end() ? nullptr : &*found;
}

float Spread() { return glm::distance(fingers[0].position, fingers[1].position); }
Vector2 Middle() { return (fingers[0].position + fingers[1].position) * 0.5f; }

// The solar system can always be turned.
bool IsBlocked() { return WorldTouchHandler::blockWorldTouchInput && !SolarCameraUtil::IsSolarGarden(); }

// Forgets fingers that were lifted elsewhere. An object with pointer handlers of its own hears the release itself,
// unless it was dragged.
void ForgetLifted() {
    std::erase_if(fingers, [](const Finger& finger) { return !pointers().IsDown(finger.id); });
}

}   // namespace

bool WorldTouchHandler::IsHammering(double lastSeconds) { return clocks().RealTime() - lastHit < lastSeconds; }
void WorldTouchHandler::KeepHammering() { lastHit = clocks().RealTime(); }

int WorldTouchHandler::TouchCount() {
    ForgetLifted();
    return int(fingers.size());
}

double WorldTouchHandler::TimeSinceLastDragEvent() { return clocks().RealTime() - lastDrag; }

void WorldTouchHandler::Reset() { fingers.clear(); }

void WorldTouchHandler::Press(const PointerEvent& event) {
    if (IsBlocked() || Find(event.id)) return;
    ForgetLifted();
    fingers.push_back({event.id, event.position});
    if (fingers.size() == 1) OnWorldTouchDown.Raise(event.position);
    if (fingers.size() == 2) OnWorldPinchStart.Raise();
}

void WorldTouchHandler::Release(const PointerEvent& event) {
    Finger* finger = Find(event.id);
    if (!finger) return;
    bool wasPinching = fingers.size() == 2, wasFirst = finger == &fingers.front();
    fingers.erase(fingers.begin() + (finger - fingers.data()));
    if (wasFirst) OnWorldTouchUp.Raise(event.position);
    if (wasPinching) OnWorldPinchEnd.Raise();
}

void WorldTouchHandler::OnDrag(PointerEvent& event) {
    Finger* finger = Find(event.id);
    if (IsBlocked() || !finger) return;
    lastDrag = clocks().RealTime();
    if (fingers.size() == 2) {
        float spread = Spread();
        Vector2 middle = Middle();
        finger->position = event.position;
        OnWorldPinchDrag.Raise(Spread() - spread, Middle() - middle);
    } else {
        finger->position = event.position;
        if (fingers.size() == 1) OnWorldDrag.Raise(event.delta);
    }
}

void WorldTouchHandler::OnScroll(PointerEvent& event) {
    if (!IsBlocked() && event.wheel.y != 0) OnWorldScroll.Raise(event.wheel.y);
}

}   // namespace game
