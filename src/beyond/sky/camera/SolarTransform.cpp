#include "beyond/sky/camera/SolarTransform.h"

#include "beyond/sky/garden/BeyondSolarGardenObject.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "engine/base/Log.h"
#include "tree/camera/CameraHandlerTarget.h"

using namespace engine;

namespace game {

static ITruePosition* EnabledPositionOf(const SceneObject* object) {
    auto* position = object ? object->Get<ITruePosition>() : nullptr;
    auto* component = dynamic_cast<Component*>(position);
    return component && component->IsEnabled() ? position : nullptr;
}

SolarTransform::SolarTransform(SceneObject& target) {
    if (auto* settings = target.Get<BeyondSolarGardenObject>()) {
        cameraOffset = settings->cameraOffset;
        useRotationFix = settings->optInToRotationFix;
    }
    auto* placed = target.Get<ApplyFloatingOrigin>();
    SceneObject& body = placed ? placed->GetRegistrationTarget() : target;
    myTransform = body;

    for (const SceneObject* holder : {&body, body.Parent(), &target}) {
        if (!positionHelper) positionHelper = EnabledPositionOf(holder);
        if (!bindings && holder) bindings = holder->Get<OrbitBindings>();
    }
    if (!positionHelper) LogError("SolarTransform: null ITruePosition!: {}", body.name);

    for (const SceneObject* holder : {bindings ? bindings->referencePlane.Get() : nullptr, &body, &target}) {
        if (!cht && holder) cht = holder->Get<CameraHandlerTarget>();
    }
    if (!cht) LogError("MISSING CHT: {}", body.name);
}

DVector3 SolarTransform::GetRealSolution() const {
    return positionHelper ? positionHelper->GetRealSolution() : DVector3();
}

DVector3 SolarTransform::GetWorldPosition() const {
    return myTransform ? GetRealSolution() - skyState().floatingOrigin : DVector3();
}

double SolarTransform::GetPreferredZoomDistance() const { return cht ? cht->followCamDist4 : 1; }
double SolarTransform::GetMinimumZoomDistance() const { return cht ? cht->GetMinCameraDist() : 1; }
SceneObject* SolarTransform::GetConfigSceneObject() const {
    if (!myTransform) LogError("GetConfigSceneObject: null myTransform -- are we the identity?");
    return myTransform && bindings ? &bindings->object() : nullptr;
}

std::string SolarTransform::GetDebugString() const {
    if (!myTransform) return "<identity>";
    auto* source = dynamic_cast<const Component*>(positionHelper.Get());
    return fmt::format("<solartransform: {}, bindings? {}>", myTransform->name,
                       source ? source->object().name : "null");
}

void SaveTransformState::StoreTransformLocal(const SceneObject& object) {
    *this = {object.Position(), object.Scale(), object.Rotation()};
}

void SaveTransformState::ApplyToLocal(SceneObject& object) const {
    object.SetPosition(localPosition);
    object.SetRotation(localRotation);
    object.SetScale(localScale);
}

}   // namespace game
