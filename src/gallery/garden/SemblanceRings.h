#pragma once

// "Ruzizuded" is the name of the semblance in classes and ids.

#include "engine/scene/Component.h"

namespace game {

class RotationAxis;

// Five rings that spin around the semblance, each about an axis of its own.
class RuzizudedRingsManager final : public engine::Component {
public:
    static constexpr int RingCount = 5;
    static RuzizudedRingsManager& AddTo(engine::SceneObject& parent);

    RotationAxis* GetRing(int index) const;   // null for an index without a ring
    void SetActiveRingCount(int activeRingCount);
    void StopRingAtRotation(int ringIndex, engine::Duration duration);

private:
    std::array<engine::Ref<RotationAxis>, RingCount> rings;
};

}   // namespace game
