#pragma once

#include "engine/scene/Component.h"

namespace engine {

class Camera;
class Texture;

// Looks to all sides from its object's place. Materials with the keyword MIRROR show what it saw; one at a time, the
// last that has looked counts.
class ReflectionProbe final : public Component {
public:
    int resolution = 128;    // of each of its six pictures, in pixels
    uint32_t layers = ~0u;   // as a camera's

    // Looks again, when the next frame is drawn. It does so by itself when it is switched on.
    void RenderProbe();

    void OnCreate() override;
    void OnEnable() override { RenderProbe(); }
    void OnDisable() override;

private:
    std::shared_ptr<Texture> picture;
    std::vector<Ref<Camera>> cameras;
};

}   // namespace engine
