/*
 * Works out how far a body's faders and the line art around it are faded in, from the camera's
 * radius or from a chosen object. OnCreate first settles the parent, then copies settings from it,
 * then registers the body as a selection that counts, if wished up the chain of parents. From then
 * on OnFrame computes one fade and hands it to each fader in the list.
 */
#include "beyond/sky/garden/BeyondSolarGardenObject.h"

#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/looks/Faders.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/rules/Ramps.h"
#include "engine/base/Log.h"

using namespace engine;

namespace game {

void BeyondSolarGardenObject::OnCreate() {
    // Has to come before the search for a parent, which is skipped if one is set. Once the wrong
    // one is nulled, autoParent can still find another.
    if (overrideParent == this) {
        LogError("BSGO::Init: override parent was ourself! this will cause bad things^TM, so its been nulled out.");
        overrideParent = nullptr;
    }
    if (!templateRoot) templateRoot = ApplyFloatingOrigin::TryResolveTemplateRoot(object());
    auto* bindings = templateRoot && autoParent && !overrideParent ? templateRoot->Get<OrbitBindings>() : nullptr;
    if (SceneObject* plane = bindings ? bindings->ParentReferencePlaneIgnoringReferenceSystem() : nullptr)
        overrideParent = plane->Get<BeyondSolarGardenObject>();
    // Needs the parent from the steps above, as does the registration that follows.
    SyncStateFromParent();
    ProximityFadeRegister(*this);
}

// Copies the parent's values as they stand at creation; nothing here copies them again later. The
// fade method and the fade-out settings remain the body's own.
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

void BeyondSolarGardenObject::ProximityFadeRegister(const BeyondSolarGardenObject& selection) {
    // A repeated selection ends the climb here, before it reaches the parents again.
    if (!proximityFadeRegisteredSet.insert(&selection.object()).second)
        return LogError("ProximityFadeRegister: already registered: {} on {}", selection.object().name, object().name);
    // Both the object and its template root are entered, so the body counts as selected whichever
    // of them the garden reports.
    if (selection.templateRoot) proximityFadeRegisteredSet.insert(selection.templateRoot.Get());
    // The flag is tested at each level. A moon with the flag enters itself at its planet, but it
    // reaches the star only if the planet has the flag, too.
    if (overrideParent && proximityFadeRegisterWithParent) overrideParent->ProximityFadeRegister(selection);
}

float BeyondSolarGardenObject::CalculatePerObject_SpaceLineArt_FadeFraction(double cameraRadius) const {
    return enablePerObjectFade ? float(Ramps::FadeIn(cameraRadius, perObjectFadeInStart, perObjectFadeInFinish)) : 1;
}

float BeyondSolarGardenObject::ComputeUpdatedLocalFade() const {
    if (!enableFadeByProximity) return 1;
    double distance = GameViewBeyondGarden::CameraRadius();
    if (pfFadeMethod == BSGOFadeMethod::FadeByDistanceToRegisteredSelection) {
        const GameViewBeyondGarden* garden = GameViewBeyondGarden::instance.Get();
        // Without a garden, or while something unregistered is selected, the body isn't faded.
        if (!garden || !proximityFadeRegisteredSet.contains(garden->GetSelectedGardenObjectGO())) return 1;
    } else if (pfFadeMethod != BSGOFadeMethod::FadeByDistanceToSpecificObject) {
        LogError("unhandled pfFadeMethod: {}", int(pfFadeMethod));
        return 1;
    } else {
        // This is the square of the distance from the world's origin: an object 30 units away
        // gives 900, so the fade limits must be squares as well. Without an object the plain
        // radius stays.
        if (pfSelectedObject) distance = DVector3(pfSelectedObject->WorldPosition()).SqrMagnitude();
        // From its start onwards the fade-out takes over; below it the fade-in applies.
        if (enableFadeOutByProximity && distance >= proximityFadeOutStart)
            return float(Ramps::FadeOut(distance, proximityFadeOutStart, proximityFadeOutFinish));
    }
    return float(Ramps::FadeIn(distance, proximityFadeInStart, proximityFadeInFinish));
}

void BeyondSolarGardenObject::OnFrame() {
    // If this returns early, lastProximityFade keeps its value, 1 at first, and the faders aren't
    // touched.
    if (!enableFadeByProximity || proximityFaders.empty()) return;
    lastProximityFade = ComputeUpdatedLocalFade();
    for (const Ref<BaseFader>& fader : proximityFaders) {
        if (fader) fader->SetExternalFade(lastProximityFade);
        else LogError("BSGO: null fader element!{}", object().name);
    }
}

}   // namespace game
