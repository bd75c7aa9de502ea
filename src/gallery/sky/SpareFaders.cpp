/*
 * Turns distances, angles and other faders' opacity into the look of a renderer. Most of the work
 * follows one pattern: a value is measured, brought into the range from 0 to 1, and used to mix
 * two alphas or colours. Components without an explicit renderer or sprite take the one on their
 * own object in OnCreate. The two that work in OnFrame switch themselves off when something they
 * need is absent, while the particle fader just skips the frame.
 */
#include "gallery/sky/SpareFaders.h"

#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/rules/Ramps.h"
#include "engine/base/Log.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"

using namespace engine;

namespace game {

namespace {

// Both places become doubles before the subtraction, so that neither the difference nor its
// squares are rounded to float.
double DistanceBetween(const Vector3& a, const Vector3& b) { return (DVector3(a) - DVector3(b)).Magnitude(); }

// Sets the opacity for this renderer alone, without a change to its material. Particles have a tint instead.
void SetOwnAlpha(Renderer& renderer, PropertyId property, float alpha) {
    if (auto* particles = dynamic_cast<ParticleSystem*>(&renderer)) {
        particles->tint.a = alpha;
        return;
    }
    auto* mesh = dynamic_cast<MeshRenderer*>(&renderer);
    bool hasColor = mesh && mesh->SharedMaterial() && mesh->SharedMaterial()->properties.Has(property);
    // The override replaces the whole colour, so red, green and blue are copied from the material,
    // or are white if it lacks the property.
    renderer.overrides.Set(property,
                           (hasColor ? mesh->SharedMaterial()->properties.GetColor(property) : WHITE).WithAlpha(alpha));
}

}   // namespace

// Multiplies the external fade by a factor for the angle between the two forward axes. Without an
// axis or a main camera, the external fade stands alone.
float DirectionalFader::CalculateCustomOpacity() const {
    if (disableDirectionalFade || !useForward || !Camera::Main()) return GetExternalFade();
    float dot = glm::dot(useForward->WorldRotation() * Z_AXIS, Camera::Main()->object().WorldRotation() * Z_AXIS);
    // The shift raises the low end and keeps 1 at 1. With a shift of 1, a dot of 0 gives (1 + 0) /
    // 2 = 0.5, and a dot of 1 still gives 1.
    float facing = (fadeShift + (absoluteDot ? std::abs(dot) : invertDot ? -dot : dot)) / (fadeShift + 1);
    double counts = Ramps::FadeIn(GameViewBeyondGarden::CameraRadius(), disableDirectionalFadeBelowDistanceNear,
                                  disableDirectionalFadeBelowDistanceFar);
    // At a weight of 0 the mix is 1, and the angle has no effect.
    return GetExternalFade() * glm::mix(1.f, std::clamp(oneMinusDot ? 1 - facing : facing, 0.f, 1.f), float(counts));
}

void FadeParticlesByDistance::OnCreate() {
    if (!modifyRenderer) modifyRenderer = Get<Renderer>();
    if (!modifyRenderer) LogError("FadeParticlesByDistance: Missing modifyRenderer!");
}

// Finds the band by testing the limits from near to far, so each test relies on the ones before
// it. With the defaults, a distance of 1750 is in band 2, 250 / 500 = 0.5 of the way from 0 to 1,
// so the alpha is 0.5.
FadeParticlesByDistance::Band FadeParticlesByDistance::BandAt(double distance) const {
    // A band without length counts as already crossed, which avoids a division by zero.
    auto part = [](double way, double length) { return length <= 0 ? 1.f : float(std::clamp(way / length, 0.0, 1.0)); };
    if (distance <= nearDistance) return {0, nearAlpha, nearAlphaEdge, part(nearDistance - distance, nearFalloff)};
    if (distance <= farDistance)
        return {1, nearAlpha, farAlpha, part(distance - nearDistance, farDistance - nearDistance)};
    if (!enableVF || distance < vfNear) return {2, farAlpha, farAlphaEdge, part(distance - farDistance, farFalloff)};
    if (distance >= vfFar) return {4, vfAlpha, vfAlpha, 1};
    float far = part(distance - vfNear, vfFar - vfNear);
    // This band starts at the alpha where band 2 ends, so the opacity doesn't jump if the far
    // falloff is over before `vfNear`.
    return {3, farAlphaEdge, vfAlpha, bVFNonLinear ? OutQuad(far) : far};
}

void FadeParticlesByDistance::SetAlpha(float alpha) const {
    static const PropertyId TINT("_TintColor");
    auto* mesh = dynamic_cast<MeshRenderer*>(modifyRenderer.Get());
    if (!mesh) return SetOwnAlpha(*modifyRenderer, TINT, alpha);
    if (matIndex >= mesh->materials.size() || !mesh->materials[matIndex]) return;
    // An own material keeps the change to this renderer. Otherwise the shared one is written.
    Material& material = duplicateMaterialAtRuntime ? mesh->OwnMaterial(matIndex) : *mesh->materials[matIndex];
    Properties& look = material.properties;
    look.Set(TINT, (look.Has(TINT) ? look.GetColor(TINT) : WHITE).WithAlpha(alpha));
}

void FadeParticlesByDistance::OnAfterFrame() {
    if (!viewTransform && Camera::Main()) viewTransform = Camera::Main()->object();
    if (!modifyRenderer || !viewTransform) return;
    if (targetTransform) targetPosition = targetTransform->WorldPosition();
    double distance = DistanceBetween(targetPosition, viewTransform->WorldPosition());
    Band band = BandAt(distance);
    if (bDebug)
        LogError("[{}]CASE: {}, distance={}, alpha0={}, alpha1={}, U={}, alpha={}", object().name, band.number,
                 distance, band.alpha0, band.alpha1, band.part, band.Alpha());
    // The renderer is touched only when the alpha changes. The initial -1 lies outside the usual
    // range of alphas, so the first frame writes.
    if (std::exchange(lastAlpha, band.Alpha()) != band.Alpha()) SetAlpha(band.Alpha());
}

void VibeSphereController::OnCreate() {
    if (!myRenderer) myRenderer = Get<Renderer>();
    if (!fader) LogError("VibeSphereController: null fader!");
    if (fader && !myRenderer) LogError("VibeSphereController: no renderer found!");
    auto* mesh = dynamic_cast<MeshRenderer*>(myRenderer.Get());
    const Material* material = mesh ? mesh->SharedMaterial().get() : nullptr;
    if (fader && material && !colorPropName.empty() && !material->properties.Has(colorPropName))
        LogError("VSC: Warning: mat does not have prop! mat={}, prop: {}", material->name, colorPropName);
    // Sets the alpha at once instead of a frame late, and switches the component off if a part is
    // missing.
    OnFrame();
}

void VibeSphereController::OnFrame() {
    if (!fader || !myRenderer) return SetEnabled(false);
    // At a fader opacity of 0.25 the sphere is 0.75 of the way to `maxAlpha`, or 0.25 with
    // `doReverse`.
    float part = std::clamp(doReverse ? fader->GetOpacity() : 1 - fader->GetOpacity(), 0.f, 1.f);
    SetOwnAlpha(*myRenderer, colorPropName.empty() ? "_Color" : colorPropName, glm::mix(minAlpha, maxAlpha, part));
}

void SpriteColorChangerByDistance::OnCreate() {
    if (!targetSprite) targetSprite = Get<SpriteRenderer>();
}

void SpriteColorChangerByDistance::OnFrame() {
    if (!fadeBasedOnTarget || !targetSprite || !Camera::Main()) return SetEnabled(false);
    if (farDistance <= nearDistance) {
        LogError("distRange <= 0: {}", farDistance - nearDistance);
        // Without a range to fade over, the sprite gets the far colour.
        return SetU(1);
    }
    double distance = DistanceBetween(fadeBasedOnTarget->WorldPosition(), Camera::Main()->object().WorldPosition());
    if (debug) LogInfo("{}: dist={}", object().name, distance);
    SetU(float(Ramps::FadeIn(distance, nearDistance, farDistance)));
}

void SpriteColorChangerByDistance::SetU(float u) const {
    if (debug) LogInfo("--setU({})", u);
    Color color = Mix(nearColor, farColor, std::clamp(u, 0.f, 1.f));
    // With `alphaOnly` the sprite keeps its own red, green and blue.
    targetSprite->SetColor(alphaOnly ? targetSprite->GetColor().WithAlpha(color.a) : color);
}

}   // namespace game
