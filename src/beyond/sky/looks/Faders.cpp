/*
 * Brings one opacity to all the meshes and particle systems that a fader has found, after each
 * frame. GeneralParticleFader searches for its renderers once, gives the meshes copies of their
 * materials, and from then on writes to them only when the opacity changes or a regeneration was
 * asked for. Each copy's colour is worked out from the colour read from its original, so repeated
 * fades don't add up. The substitution group decides which shader a copy gets in place of its
 * original's.
 */
#include "beyond/sky/looks/Faders.h"

#include "beyond/sky/rules/Ramps.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"

using namespace engine;

namespace game {

void FaderShaderSubstitutionGroup::Init() const {
    if (std::exchange(bHaveInit, true)) return;
    // An entry counts only if the lookup leads back to it: of two usable entries for one
    // findShader the first wins, and the second is logged.
    for (size_t i = 0; i < shaderSubs.size(); ++i) {
        const auto& [from, to, property] = shaderSubs[i];
        if (from.empty() || to.empty())
            LogError("shadersubstitution with null findshader and/or swapWithShader! i={}", i);
        else if (LookupShaderSub(from) != &shaderSubs[i]) LogError("shader already has a replacement: {}", from);
    }
}

const FaderShaderSubstitutionGroup::ShaderSubstitution* FaderShaderSubstitutionGroup::LookupShaderSub(
    std::string_view fromShader) const {
    auto found = std::ranges::find_if(shaderSubs, [=](const ShaderSubstitution& substitution) {
        return substitution.findShader == fromShader && !substitution.swapWithShader.empty();
    });
    return found == shaderSubs.end() ? nullptr : &*found;
}

void GeneralParticleFader::OnAfterFrame() {
    float wanted = isCulled ? 0 : disableFade ? 1 : CalculateCustomOpacity();
    float before = std::exchange(shown, eases ? Ramps::Approach(shown, wanted, clocks().RealDeltaTime()) : wanted);
    // While the callback is pending and nothing shows, no renderer is searched for, and a request
    // to regenerate stays set for later.
    if (onFirstShown && shown <= 0) return;
    // Runs before FindRenderers, so that the search also finds what the callback builds. It is
    // cleared before the call and so can't run twice.
    if (onFirstShown) std::exchange(onFirstShown, nullptr)();
    bool isNew = !std::exchange(hasTakenOver, true), readsAnew = ConsumeNeedRegenFlag();
    if (isNew) FindRenderers();
    if (readsAnew) std::ranges::for_each(materials, [this](MaterialInfo& info) { ReadSource(info); });
    if (isNew || readsAnew) TakeOverMaterials();
    if (isNew || readsAnew || shown != before) UpdateOpacity();
}

void GeneralParticleFader::FindRenderers() {
    if (shaderSubGroup) shaderSubGroup->Init();
    if (searchSubtrees.empty()) searchSubtrees.push_back(object());
    for (const Ref<SceneObject>& subtree : searchSubtrees) {
        if (!subtree) continue;
        for (ParticleSystem* system : subtree->GetAllInChildren<ParticleSystem>()) particleSystems.push_back(system);
        for (MeshRenderer* mesh : subtree->GetAllInChildren<MeshRenderer>()) meshes.push_back(mesh);
    }
}

void GeneralParticleFader::TakeOverMaterials() {
    for (const Ref<MeshRenderer>& mesh : meshes) {
        if (!mesh) continue;
        for (std::shared_ptr<Material>& material : mesh->materials) {
            if (!material) {
                LogError("{} has null mat!", mesh->object().name);
                continue;
            }
            // Meshes that share a material share its copy too. On a regeneration the slots already
            // hold copies, which are recognised here and not copied again.
            auto known = std::ranges::find_if(materials, [&](const MaterialInfo& info) {
                return info.originalMat == material || info.runtimeMat == material;
            });
            if (known == materials.end()) {
                known = materials.insert(known, {material, material->Copy()});
                known->runtimeMat->name += " (Runtime Copy)";
                ReadSource(*known);
            }
            material = known->runtimeMat;
        }
    }
}

// Reads only the shader and the colour anew. The colour is looked up in the original under the
// property name of the new shader, and is white if the original has no such property.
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
        if (!system) continue;
        system->tint.a = shown;
        system->SetEnabled(shown > 0);
    }
    for (const Ref<MeshRenderer>& mesh : meshes) {
        if (mesh) mesh->SetEnabled(shown > 0);
    }
}

}   // namespace game
