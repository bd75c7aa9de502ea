#include "beyond/sky/looks/Faders.h"

#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/rules/Ramps.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"

using namespace engine;

namespace game {

namespace {

double DistanceBetween(const Vector3& a, const Vector3& b) { return (DVector3(a) - DVector3(b)).Magnitude(); }

// For this renderer alone; its material stays as it is.
void SetOwnAlpha(Renderer& renderer, PropertyId property, float alpha) {
    auto* mesh = dynamic_cast<MeshRenderer*>(&renderer);
    bool hasColor = mesh && mesh->SharedMaterial() && mesh->SharedMaterial()->properties.Has(property);
    renderer.overrides.Set(property,
                           (hasColor ? mesh->SharedMaterial()->properties.GetColor(property) : WHITE).WithAlpha(alpha));
}

}   // namespace

// -- Everything below an object

const FaderShaderSubstitutionGroup::ShaderSubstitution* FaderShaderSubstitutionGroup::LookupShaderSub(
    std::string_view fromShader) const {
    auto found = std::ranges::find(shaderSubs, fromShader, &ShaderSubstitution::findShader);
    return found == shaderSubs.end() || found->swapWithShader.empty() ? nullptr : &*found;
}

void GeneralParticleFader::OnAfterFrame() {
    float wanted = isCulled ? 0 : disableFade ? 1 : CalculateCustomOpacity();
    float before = std::exchange(shown, eases ? Ramps::Approach(shown, wanted, clocks().RealDeltaTime()) : wanted);
    if (onFirstShown && shown <= 0) return;
    if (onFirstShown) std::exchange(onFirstShown, nullptr)();
    bool isNew = !std::exchange(hasTakenOver, true), readsAnew = ConsumeNeedRegenFlag();
    if (isNew) TakeOverRenderers();
    if (readsAnew) std::ranges::for_each(materials, [this](MaterialInfo& info) { ReadSource(info); });
    if (isNew || readsAnew || shown != before) UpdateOpacity();
}

void GeneralParticleFader::TakeOverRenderers() {
    if (searchSubtrees.empty()) searchSubtrees.push_back(object());
    for (const Ref<SceneObject>& subtree : searchSubtrees) {
        for (ParticleSystem* system : subtree->GetAllInChildren<ParticleSystem>()) {
            particleSystems.push_back(system);
            renderers.push_back(system);
        }
        for (MeshRenderer* renderer : subtree->GetAllInChildren<MeshRenderer>()) {
            renderers.push_back(renderer);
            for (std::shared_ptr<Material>& material : renderer->materials) {
                auto known = std::ranges::find(materials, material, &MaterialInfo::originalMat);
                if (known == materials.end()) {
                    known = materials.insert(known, {material, material->Copy()});
                    ReadSource(*known);
                }
                material = known->runtimeMat;
            }
        }
    }
}

void GeneralParticleFader::ReadSource(MaterialInfo& info) const {
    auto* substitute = shaderSubGroup ? shaderSubGroup->LookupShaderSub(info.originalMat->shader) : nullptr;
    info.runtimeMat->shader = substitute ? substitute->swapWithShader : info.originalMat->shader;
    info.propId = PropertyId(substitute ? substitute->customPropName : "_Color");
    const Properties& source = info.originalMat->properties;
    info.originalColor = source.Has(info.propId) ? source.GetColor(info.propId) : WHITE;
}

void GeneralParticleFader::UpdateOpacity() {
    for (const MaterialInfo& info : materials)
        info.runtimeMat->properties.Set(info.propId, info.originalColor.Faded(shown));
    for (const Ref<ParticleSystem>& system : particleSystems) {
        if (system) system->tint.a = shown;
    }
    for (const Ref<Renderer>& renderer : renderers) {
        if (renderer) renderer->SetEnabled(shown > 0);
    }
}

float DirectionalFader::CalculateCustomOpacity() const {
    if (disableDirectionalFade || !useForward || !Camera::Main()) return GetExternalFade();
    float dot = glm::dot(useForward->WorldRotation() * Z_AXIS, Camera::Main()->object().WorldRotation() * Z_AXIS);
    float facing = (fadeShift + (absoluteDot ? std::abs(dot) : invertDot ? -dot : dot)) / (fadeShift + 1);
    double counts = Ramps::FadeIn(GameViewBeyondGarden::CameraRadius(), disableDirectionalFadeBelowDistanceNear,
                                  disableDirectionalFadeBelowDistanceFar);
    return GetExternalFade() * glm::mix(1.f, std::clamp(oneMinusDot ? 1 - facing : facing, 0.f, 1.f), float(counts));
}

// -- One renderer

void FadeParticlesByDistance::OnCreate() {
    if (!modifyRenderer) modifyRenderer = Get<Renderer>();
    if (!modifyRenderer) LogError("FadeParticlesByDistance: Missing modifyRenderer!");
}

float FadeParticlesByDistance::AlphaAt(double distance) const {
    auto part = [](double way, double length) { return length <= 0 ? 1.f : float(std::clamp(way / length, 0.0, 1.0)); };
    if (distance <= nearDistance) return glm::mix(nearAlpha, nearAlphaEdge, part(nearDistance - distance, nearFalloff));
    if (distance <= farDistance)
        return glm::mix(nearAlpha, farAlpha, part(distance - nearDistance, farDistance - nearDistance));
    if (!enableVF || distance < vfNear)
        return glm::mix(farAlpha, farAlphaEdge, part(distance - farDistance, farFalloff));
    float far = part(distance - vfNear, vfFar - vfNear);
    return glm::mix(farAlphaEdge, vfAlpha, bVFNonLinear ? OutQuad(far) : far);
}

void FadeParticlesByDistance::OnAfterFrame() {
    static const PropertyId TINT("_TintColor");
    if (!viewTransform && Camera::Main()) viewTransform = Camera::Main()->object();
    if (!modifyRenderer || !viewTransform) return;
    if (targetTransform) targetPosition = targetTransform->WorldPosition();
    SetOwnAlpha(*modifyRenderer, TINT, AlphaAt(DistanceBetween(targetPosition, viewTransform->WorldPosition())));
}

void VibeSphereController::OnCreate() {
    if (!myRenderer) myRenderer = Get<Renderer>();
    if (!fader) LogError("VibeSphereController: null fader!");
    if (fader && !myRenderer) LogError("VibeSphereController: no renderer found!");
    OnFrame();
}

void VibeSphereController::OnFrame() {
    if (!fader || !myRenderer) return SetEnabled(false);
    float part = std::clamp(doReverse ? fader->GetOpacity() : 1 - fader->GetOpacity(), 0.f, 1.f);
    SetOwnAlpha(*myRenderer, colorPropName, glm::mix(minAlpha, maxAlpha, part));
}

void SpriteColorChangerByDistance::OnCreate() {
    if (!targetSprite) targetSprite = Get<SpriteRenderer>();
    if (farDistance <= nearDistance) LogError("distRange <= 0: {}", farDistance - nearDistance);
}

void SpriteColorChangerByDistance::OnFrame() {
    if (!fadeBasedOnTarget || !targetSprite || !Camera::Main()) return SetEnabled(false);
    double distance = DistanceBetween(fadeBasedOnTarget->WorldPosition(), Camera::Main()->object().WorldPosition());
    SetU(farDistance <= nearDistance ? 1 : float(Ramps::FadeIn(distance, nearDistance, farDistance)));
}

void SpriteColorChangerByDistance::SetU(float u) const {
    Color color = Mix(nearColor, farColor, std::clamp(u, 0.f, 1.f));
    targetSprite->SetColor(alphaOnly ? targetSprite->GetColor().WithAlpha(color.a) : color);
}

}   // namespace game
