#include "beyond/sky/lines/SpaceLineArtGroupController.h"

#include "beyond/sky/rules/Ramps.h"
#include "engine/base/Log.h"
#include "engine/motion/Turns.h"
#include "items/ItemInfo.h"

using namespace engine;

namespace game {

void SpaceLineArtGroupController::OnCreate() {
    if (parentGroupSceneObject) parentGroup = parentGroupSceneObject->Get<SpaceLineArtGroupController>();
    SyncAxes();
}

void SpaceLineArtGroupController::SyncAxes() {
    if (parentGroup == this) {
        LogError("CRITICAL: parent group IS ourself!: {}", object().name);
        parentGroup = nullptr;
    }
    localScale = localScaleModifier;
    if (parentGroup) {
        parentGroup->SyncAxes();
        if (useParentFade) fade = parentGroup->fade;
        if (inheritParentAxes) axes = parentGroup->axes;
        if (useParentScale) localScale *= parentGroup->localScale;
    }
    if (eulerAxes) axes = Euler(*eulerAxes);
}

DVector3 SpaceLineArtGroupController::Displacement() const {
    return useParentDisplacement && parentGroup ? parentGroup->Displacement() : displacement;
}

std::optional<float> SpaceLineArtGroupController::CalcFadeFraction(double distance) const {
    if (!enableFade) return 1;
    if (fade.scaleFadeByScale) distance /= localScale;
    if (distance < fade.innerFadeHideDistance || distance > fade.outerFadeHideDistance) return std::nullopt;
    Ramps::Band band{fade.innerFadeHideDistance, fade.innerFadeBeginFade, fade.outerFadeBeginFade,
                     fade.outerFadeHideDistance};
    return float(band.At(distance));
}

std::optional<float> SpaceLineArtGroupController::CalcAlphaAndVisibility(double distance) const {
    std::optional<float> fraction = CalcFadeFraction(distance);
    if (!fraction) return std::nullopt;
    return glm::mix(fade.minAlpha, fade.maxAlpha, *fraction);
}

double SpaceLineArtGroupController::DistanceSquaredFunction(const Vector3& a, const Vector3& b,
                                                            const std::optional<Plane>& measured) {
    Vector3 way = b - a;
    if (!measured) return glm::dot(way, way);
    Vector2 flat(glm::dot(way, measured->first), glm::dot(way, measured->second));
    return glm::dot(flat, flat);
}

// -- Requirements

void SpaceLineRequirementsNode::Init() {
    if (!requireItem.empty()) item = ItemInfo::FindItemOrNull(requireItem);
    if (!requireItem.empty() && !item) LogError("unknown iteminfo: '{}'", requireItem);
    CheckRequirements();
}

void SpaceLineRequirementsNode::CheckRequirements() {
    object().SetActive((requireRank == -1 || ItemInfo::GetCurrentRank() >= requireRank) &&
                       (!item || item->owned() >= requireAmountOfItem));
}

void SpaceLineArtsObject::OnStart() {
    for (const Ref<SpaceLineRequirementsNode>& node : reqNodes) {
        if (node) node->Init();
    }
}

void SpaceLineArtsObject::OnFrame() {
    for (const Ref<SpaceLineRequirementsNode>& node : reqNodes) {
        if (node) node->CheckRequirements();
    }
}

}   // namespace game
