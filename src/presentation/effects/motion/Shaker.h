#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class CanvasRect;
}

namespace game {

// Shakes its object when asked, less and less, and leaves the object where it stood. Cameras shake when a geode is hit,
// and amounts that are too small for a price. The newest shake replaces the one before.
class Shaker final : public engine::Component {
public:
    float xMult = 1, yMult = 1;
    bool useXZAxis = false;   // shakes along z in place of y

    // The arguments say how fast, how far in units of the object's parent, and for how many seconds of real time.
    void Shake(float intensity, float moveRange, float duration);
    // A shake that the caller starts or awaits on a component of its own.
    engine::Routine ShakeCR(float intensity, float moveRange, float duration);
    void Abort();

    void Sample();   // moves the object by one step along the noise

private:
    static engine::Routine Run(engine::Ref<Shaker> shaker, float intensity, float moveRange, float duration);
    void TakeOrigin();

    engine::Ref<engine::CanvasRect> rect;   // null unless the object stands on a canvas
    int curShakeIndex = 0;                  // the number of the newest shake; older ones have ended
    float perlinSample = 0, intensity = 0, moveRange = 0;
    std::optional<engine::Vector3> localOrigin;   // null while the object is at rest
};

}   // namespace game
