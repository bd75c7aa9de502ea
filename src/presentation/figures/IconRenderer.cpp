#include "presentation/figures/IconRenderer.h"

#include "engine/figures/Lamplight.h"
#include "engine/motion/Turns.h"
#include "engine/render/Texture.h"
#include "presentation/figures/IconEffect.h"

using namespace engine;

namespace game {

namespace {

constexpr Vector3 VIEW{14, 145, 0};   // the camera looks from the front, a little from the figure's left and from above

SceneObject& MakeIconRenderer(SceneObject& parent) {
    SceneObject& stage = parent.AddChild("IconRenderer");
    stage.SetLayer(Camera::STAGE_LAYER);
    SceneObject& eye = stage.AddChild("camera");
    eye.SetRotation(Euler(VIEW));
    eye.SetPosition(eye.Rotation() * Z_AXIS * -5.f);
    AddKeyLight(stage, VIEW.y);
    stage.Add<IconRenderer>([&](IconRenderer& renderer) {
        renderer.avatarHolder = stage.AddChild("holder");
        renderer.renderCam = eye.Add<Camera>([&](Camera& camera) {
            camera.stage = stage;
            camera.ownSurroundings = LamplightAir();
            camera.backgroundColor = CLEAR;
            camera.fieldOfView = 26;
            camera.takesPointers = false;
        });
    });
    return stage;
}

const RegisterTemplate registered(IconRenderer::TEMPLATE, MakeIconRenderer);

}   // namespace

void IconRenderer::SetAvatar(const Template& newAvatar) {
    if (avatar) {
        avatar->SetActive(false);
        avatar->Destroy();
    }
    avatar = newAvatar.Make(*avatarHolder);
    avatar->SetPosition({0, 0, 0});
    avatar->SetLayer(Camera::STAGE_LAYER, true);
    if (auto* effect = avatar->Get<IconEffect>()) effect->SetProfileEffect(true);
    FitCamera();
}

void IconRenderer::FitCamera() {
    std::optional<Vector3> middle = engine::FitCamera(*renderCam, *avatarHolder, {.isTurning = degreesPerSecond != 0});
    Light* key = Light::SunOf(*renderCam);
    if (!middle || !key) return;
    float distance = glm::distance(renderCam->object().WorldPosition(), *middle);
    key->shadowCenter = middle;
    key->shadowReach = distance * 0.6f;
    key->shadowSoftness = distance * 0.006f;
}

void IconRenderer::Resize(glm::ivec2 pixels) {
    renderTextureSize = pixels;
    tempRenderTexture = renderCam->target = std::make_shared<Texture>(pixels.x, pixels.y, PixelFormat::Light);
}

void IconRenderer::OnFrame() {
    if (degreesPerSecond == 0) return;
    float degrees = degreesPerSecond * float(clocks().RealDeltaTime());
    avatarHolder->SetRotation(glm::normalize(Euler({0, degrees, 0}) * avatarHolder->Rotation()));
}

}   // namespace game
