#include "tree/camera/LightData.h"

#include "core/GameController.h"
#include "engine/render/Material.h"
#include "tree/camera/CameraHandler.h"

using namespace engine;

namespace game {

void LightData::Apply() {
    prevSetting = std::exchange(currentSetting, this);
    Show();
}

void LightData::ShowChanges() const {
    if (currentSetting == this && object().IsActiveInScene()) Show();
}

void LightData::Show() const {
    Surroundings& around = surroundings();
    around.skyLight = skyColor;
    around.equatorLight = equatorColor;
    around.groundLight = groundColor;
    around.hasFog = fog;
    around.fogColor = fogColor;
    around.fogStart = fogStartDistance;
    around.fogEnd = fogEndDistance;
    around.sky = sky.empty() ? nullptr : Material::Find(sky);
    if (Light* sun = Light::Sun()) sun->shadowStrength = shadowStrength;
    if (!GameController::camHandler) return;
    Camera& camera = GameController::camHandler->cam();
    camera.background = sky.empty() ? Camera::Background::Color : Camera::Background::Sky;
    camera.backgroundColor = camBgColor;
}

void LightData::RestoreLastSetting() {
    if (LightData* last = prevSetting.Get()) last->Apply();
}

}   // namespace game
