#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/rules/Ramps.h"
#include "core/Constants.h"
#include "items/ItemInfo.h"
#include "presentation/CameraHandler.h"
#include "presentation/CameraHandlerTarget.h"

using namespace engine;

namespace game {

// Worked out whenever it is asked for: ranks and keys are won while the player is in this garden.
double GameViewBeyondGarden::MaxCamDist() const {
    if (disableZoomLimit && !Constants::IsProduction()) return std::numeric_limits<float>::max();
    return ZoomLimit(ItemInfo::GetCurrentRank());
}

double GameViewBeyondGarden::CameraRadius() { return instance ? instance->lastActualDistance : 100; }

double GameViewBeyondGarden::CalcIdealDist(const CameraHandlerTarget& target, float screenFraction) const {
    const Camera& eye = handler->cam();
    double distance = target.GetOverlayRadius() * 0.5 / screenFraction / std::tan(glm::radians(eye.fieldOfView) / 2);
    return bEnableMinClipCase ? std::max(distance, 2.0 * eye.near) : distance;
}

void GameViewBeyondGarden::SetTargetZoom(float part, bool bForce) {
    if (part != 0 || bForce) SetTargetZoomToSpecificDistance(handler->GetCameraZoomTarget() * (1 + part));
}

void GameViewBeyondGarden::ModifyTargetZoomBySpecificAmount(double amount) {
    SetTargetZoomToSpecificDistance(handler->GetCameraZoomTarget() + amount);
}

void GameViewBeyondGarden::SetTargetZoomToSpecificDistance(double distance, bool bUnclamped) {
    if (bUnclamped) return handler->SetCamDistance(distance);
    constexpr double WITHOUT_A_TARGET = 200;
    const CameraHandlerTarget* target = handler->focusCHT ? handler->focusCHT.Get() : ResolveCHT(object());
    double least = WITHOUT_A_TARGET;
    if (target) least = enableAutoMinDist ? CalcIdealDist(*target, wantedScreenFraction) : target->GetMinCameraDist();
    SetCamDistance(std::max(least, distance));
}

void GameViewBeyondGarden::SetCamDistance(double distance) {
    handler->SetCamDistance(std::min(MaxCamDist(), distance));
}

float GameViewBeyondGarden::NearPlane(bool inMapMode) const {
    if (!enableNearClipPlaneFix) return GameView::NearPlane(inMapMode);
    float least = glm::mix(minNearClipComic, minNearClipReal, std::clamp(skyState().globalSizeU, 0.f, 1.f));
    double far = Ramps::FadeIn(solarGardenCamera->GetCurrentOrbitalRadius(), minNearDist, maxNearDist);
    return glm::mix(least, maxNearClip, float(far));
}

}   // namespace game
