#pragma once

#include "engine/scene/Component.h"

namespace engine {

class Camera;
class Texture;

// Takes pictures to all sides from its object's place, which materials with the keyword MIRROR show. Only the probe
// that took its pictures last counts.
class ReflectionProbe final : public Component {
public:
    int resolution = 128;    // width and height of each of the six pictures, in pixels
    uint32_t layers = ~0u;   // as in a camera

    // Takes new pictures when the next frame is drawn. This also happens when the probe is switched on.
    void RenderProbe();

    void OnCreate() override;
    void OnEnable() override { RenderProbe(); }
    void OnDisable() override;

private:
    std::shared_ptr<Texture> picture;
    std::vector<Ref<Camera>> cameras;
};

}   // namespace engine
