#include "beyond/sky/garden/BeyondSolarGardenObject.h"

#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/looks/Faders.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/rules/Ramps.h"
#include "engine/base/Log.h"

using namespace engine;

namespace game {

void BeyondSolarGardenObject::OnCreate() {
    if (overrideParent == this) {
        LogError("BSGO::Init: override parent was ourself! this will cause bad things^TM, so its been nulled out.");
        overrideParent = nullptr;
    }
    SceneObject* root = game::ApplyFloatingOrigin::TryResolveTemplateRoot(object());
    auto* bindings = root && autoParent && !overrideParent ? root->Get<OrbitBindings>() : nullptr;
    if (SceneObject* plane = bindings ? bindings->ParentReferencePlaneIgnoringReferenceSystem() : nullptr)
        overrideParent = plane->Get<BeyondSolarGardenObject>();
    SyncStateFromParent();
    ProximityFadeRegister(object());
    if (root) ProximityFadeRegister(*root);
}

void BeyondSolarGardenObject::SyncStateFromParent() {
    if (!overrideParent) return;
    if (perObjectFadeUseParent) {
        enablePerObjectFade = overrideParent->enablePerObjectFade;
        perObjectFadeInStart = overrideParent->perObjectFadeInStart;
        perObjectFadeInFinish = overrideParent->perObjectFadeInFinish;
    }
    if (proximityFadeUseParent) {
        enableFadeByProximity = overrideParent->enableFadeByProximity;
        proximityFadeInStart = overrideParent->proximityFadeInStart;
        proximityFadeInFinish = overrideParent->proximityFadeInFinish;
    }
}

void BeyondSolarGardenObject::ProximityFadeRegister(const SceneObject& selection) {
    bool isNew = proximityFadeRegisteredSet.insert(&selection).second;
    if (isNew && overrideParent && proximityFadeRegisterWithParent) overrideParent->ProximityFadeRegister(selection);
}

float BeyondSolarGardenObject::CalculatePerObject_SpaceLineArt_FadeFraction(double cameraRadius) const {
    return enablePerObjectFade ? float(Ramps::FadeIn(cameraRadius, perObjectFadeInStart, perObjectFadeInFinish)) : 1;
}

float BeyondSolarGardenObject::ComputeUpdatedLocalFade() const {
    if (!enableFadeByProximity) return 1;
    double distance = GameViewBeyondGarden::CameraRadius();
    if (pfFadeMethod == BSGOFadeMethod::FadeByDistanceToRegisteredSelection) {
        const GameViewBeyondGarden* garden = GameViewBeyondGarden::instance.Get();
        if (!garden || !proximityFadeRegisteredSet.contains(garden->GetSelectedGardenObjectGO())) return 1;
    } else {
        if (pfSelectedObject) distance = DVector3(pfSelectedObject->WorldPosition()).SqrMagnitude();
        if (enableFadeOutByProximity && distance >= proximityFadeOutStart)
            return float(Ramps::FadeOut(distance, proximityFadeOutStart, proximityFadeOutFinish));
    }
    return float(Ramps::FadeIn(distance, proximityFadeInStart, proximityFadeInFinish));
}

void BeyondSolarGardenObject::OnFrame() {
    if (!enableFadeByProximity || proximityFaders.empty()) return;
    lastProximityFade = ComputeUpdatedLocalFade();
    for (const Ref<BaseFader>& fader : proximityFaders) {
        if (fader) fader->SetExternalFade(lastProximityFade);
    }
}

}   // namespace game
