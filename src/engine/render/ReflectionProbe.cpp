#include "engine/render/ReflectionProbe.h"

#include "engine/render/Camera.h"
#include "engine/render/Property.h"
#include "engine/render/Texture.h"

namespace engine {

// Pitch and yaw of the six pictures, in the order in which content/shaders/shared/light.glsl reads them.
static constexpr Vector2 SIDES[] = {{0, 0}, {0, 90}, {0, 180}, {0, 270}, {-90, 0}, {90, 0}};

void ReflectionProbe::OnCreate() {
    picture = std::make_shared<Texture>(resolution * 6, resolution, PixelFormat::Light);
    for (float side = 0; side < 6; ++side) {
        cameras.emplace_back(&object().AddChild("probe").Add<Camera>([&](Camera& camera) {
            camera.target = picture;
            // Half a pixel is added, so that no square loses a pixel to rounding.
            camera.area =
                Rect::Of({(side + 0.5f / float(resolution)) / 6, 0}, {(1 + 0.25f / float(resolution)) / 6, 1});
            camera.fieldOfView = 90;
            camera.drawsShadows = false;
            camera.drawsOnce = true;
        }));
    }
}

void ReflectionProbe::RenderProbe() {
    if (!IsActive()) return;
    const Camera* main = Camera::Main();
    for (size_t side = 0; side < cameras.size(); ++side) {
        Camera* camera = cameras[side].Get();
        if (!camera) continue;
        camera->object().SetWorldRotation(Quaternion(glm::radians(Vector3(SIDES[side], 0))));
        camera->layers = layers;
        camera->background =
            main && main->background == Camera::Background::Color ? main->background : Camera::Background::Sky;
        if (main) camera->backgroundColor = main->backgroundColor, camera->sky = main->sky;
        camera->SetEnabled(true);
    }
    sharedProperties().Set("reflectionPicture", picture);
    sharedProperties().Set("hasReflection", 1.f);
}

void ReflectionProbe::OnDisable() {
    if (sharedProperties().GetTexture("reflectionPicture") != picture) return;
    sharedProperties().Remove("reflectionPicture");
    sharedProperties().Remove("hasReflection");
}

}   // namespace engine
