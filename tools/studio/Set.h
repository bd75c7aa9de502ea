#pragma once

#include "engine/base/Clocks.h"
#include "engine/render/Camera.h"
#include "studio/Paper.h"

namespace studio {

// A scene in lamplight with a camera, for one picture. It needs no display; one exists at a time.
class Set {
public:
    Set();
    ~Set();
    Set(const Set&) = delete;

    engine::SceneObject& root;
    engine::SceneObject& cast;   // what the camera is fitted to
    engine::Camera& camera;
    engine::Light& key;

    // From where the camera looks, in degrees: 0 is the front of a figure, 90 its left side; and how far from above.
    engine::Vector2 view{35, 14};
    float zoom = 1;
    std::optional<engine::Vector4> target;   // what it looks at, and from how far; otherwise it is fitted to the cast
    engine::Vector2 keyTurn{0, 0};           // of the key light from its usual place: around, and higher
    bool isRough = false;                    // fewer samples, for speed

    // A round table whose top is at this height.
    void AddGround(const engine::Color& color, float radius, const engine::Vector3& middle = {0, 0, 0});
    // The camera is placed for the first picture, and stays. Throws if nothing can draw.
    void Shoot(Paper& paper, const engine::Rect& area);

private:
    engine::FakeClocks clock;   // no time passes, so what is seen from nearby is read before it is drawn

    void Aim();
    bool isAimed = false;
};

}   // namespace studio
