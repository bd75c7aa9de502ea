#include "presentation/effects/motion/Shaker.h"

#include "engine/canvas/CanvasRect.h"
#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

void Shaker::Shake(float speed, float range, float duration) {
    if (object().IsActiveInScene()) StartRoutine(ShakeCR(speed, range, duration));
}

Routine Shaker::ShakeCR(float speed, float range, float duration) { return Run(this, speed, range, duration); }

Routine Shaker::Run(Ref<Shaker> shaker, float intensity, float moveRange, float duration) {
    if (!shaker) co_return;
    // However the shake ends, the object comes to rest, unless a newer shake has taken over.
    struct Turn {
        Ref<Shaker> shaker;
        int index = ++shaker->curShakeIndex;
        bool Lasts() const { return shaker && shaker->curShakeIndex == index; }
        ~Turn() {
            if (Lasts()) shaker->Abort();
        }
    } turn{shaker};

    if (duration <= 0) co_return;
    if (!shaker->localOrigin) shaker->TakeOrigin();
    for (float left = 1; left > 0 && turn.Lasts();) {
        left -= FrameTime::Real() / duration;
        shaker->intensity = intensity * left;
        shaker->moveRange = moveRange * left;
        shaker->Sample();
        co_await EndOfFrame{};
    }
}

// On a canvas, places count from the anchors, so the object moves with a parent that is laid out anew meanwhile.
void Shaker::TakeOrigin() {
    rect = Get<CanvasRect>();
    localOrigin = rect ? Vector3(rect->AnchoredPosition(), 0) : object().Position();
}

void Shaker::Abort() {
    ++curShakeIndex;
    intensity = moveRange = 0;
    Sample();
    localOrigin.reset();
}

void Shaker::Sample() {
    if (!localOrigin) return;
    perlinSample += intensity * FrameTime::Scaled();
    float x = PerlinNoise(perlinSample, 0) * moveRange * xMult, y = PerlinNoise(0, perlinSample) * moveRange * yMult;
    Vector3 place = *localOrigin + (useXZAxis ? Vector3(x, 0, y) : Vector3(x, y, 0));
    if (rect) rect->SetAnchoredPosition(Vector2(place));
    else object().SetPosition(place);
}

}   // namespace game
