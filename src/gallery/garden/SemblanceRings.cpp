/*
 * Builds five rings of growing size below a manager, which keeps a reference to the spin of each.
 * The other methods reach the rings through GetRing, so a bad index does nothing.
 */
#include "gallery/garden/SemblanceRings.h"

#include "engine/figures/Figure.h"
#include "engine/motion/Tween.h"
#include "engine/render/Renderer.h"
#include "presentation/effects/motion/Rotators.h"

using namespace engine;

namespace game {

RuzizudedRingsManager& RuzizudedRingsManager::AddTo(SceneObject& parent) {
    constexpr std::pair<float, Vector3> SPINS[RingCount] = {{100, {0.2f, 0.5f, 1}},
                                                            {120, {1, 0.5f, 0.5f}},
                                                            {80, {0.5f, 1, 0.2f}},
                                                            {110, {0.5f, 0.2f, 1}},
                                                            {90, {1, 0.2f, 0.5f}}};
    auto& manager = parent.AddChild("rings").Add<RuzizudedRingsManager>();
    for (size_t i = 0; i < RingCount; ++i) {
        SceneObject& ring = AddFigure(manager.object(), "model/engine/ring");
        // Sizes run from 0.6 to 1.0, so that the rings lie inside one another.
        ring.SetScale(0.6f + 0.1f * float(i));
        RotationAxis& spin = ring.Add<RotationAxis>();
        std::tie(spin.speed, spin.axis) = SPINS[i];
        manager.rings[i] = spin;
    }
    return manager;
}

RotationAxis* RuzizudedRingsManager::GetRing(int index) const {
    return index >= 0 && index < RingCount ? rings[size_t(index)].Get() : nullptr;
}

void RuzizudedRingsManager::SetActiveRingCount(int activeRingCount) {
    // Shows the first rings and hides the rest: 2 leaves rings 0 and 1, 0 leaves none, and 5 or
    // more leaves all.
    for (int i = 0; i < RingCount; ++i)
        if (RotationAxis* ring = GetRing(i)) ring->object().SetActive(i < activeRingCount);
}

void RuzizudedRingsManager::StopRingAtRotation(int ringIndex, Duration duration) {
    RotationAxis* ring = GetRing(ringIndex);
    if (!ring) return;
    // The spin dies down to 0 while the ring turns to a fixed pose; both take `duration` and the
    // same easing, so they end together.
    DriveValue(*ring, ring->speed, 0, duration, [ring](float speed) { ring->speed = speed; }).Ease(OutQuad);
    RotateTo(ring->object(), Euler({-25.488f, -70.966f, 95.544f}), duration).Ease(OutQuad);
}

}   // namespace game
