#include "chamber/semblance/SemblancePhaseParticles.h"

#include "engine/base/EnumNames.h"
#include "engine/render/Particles.h"
#include "engine/scene/Template.h"

using namespace engine;

namespace game {

static std::vector<ParticleSystem*> SystemsOf(const SceneObject& effect) {
    return effect.GetAllInChildren<ParticleSystem>(Inactive::Include);
}

RuzizudedPhaseParticles& RuzizudedPhaseParticles::FindOrCreate(SceneObject& parent) {
    for (const auto& child : parent.Children())
        if (auto* found = child->Get<RuzizudedPhaseParticles>()) return *found;
    return parent.AddChild("Ruzizuded State Particles").Add<RuzizudedPhaseParticles>();
}

std::string RuzizudedPhaseParticles::ResourcePath(RuzizudedParticleEffect effect) {
    if (effect == RuzizudedParticleEffect::None) return "";
    return fmt::format("{}particles/{}Particles", RuzizudedPhaseModels::Folder,
                       effect == RuzizudedParticleEffect::ThreeHeads ? "3Head" : NameOf(effect));
}

void RuzizudedPhaseParticles::OnCreate() {
    RuzizudedPhaseSettings::OnChanged.Connect(this, [this] { RefreshSettings(); });
}

void RuzizudedPhaseParticles::Show(std::optional<SingularityPhase> phase, SceneObject* pose) {
    currentPhase = phase;
    modelPose = pose;
    RefreshSettings();
}

void RuzizudedPhaseParticles::Clear() {
    Show(std::nullopt);
    for (const Ref<SceneObject>& effect : std::exchange(draining, {}))
        if (effect) effect->Destroy();
}

void RuzizudedPhaseParticles::RefreshSettings() {
    using enum RuzizudedParticleEffect;
    auto effect =
        currentPhase == SingularityPhase::Initial ? None : RuzizudedPhaseSettings::Tuning(currentPhase).particleEffect;
    if (std::exchange(currentEffect, effect) == effect && (effect == None || active)) return;
    if (active) {
        for (ParticleSystem* system : SystemsOf(*active)) {
            system->playsAtOnce = false;
            system->Stop();
        }
        draining.push_back(std::exchange(active, nullptr));
    }
    if (effect == None) return;
    std::string path = ResourcePath(effect);
    if (!Template::Has(path)) return LogWarning("Missing Ruzizuded particle prefab: {}", path);

    active = object().AddChild(fmt::format("{} effect", NameOf(effect)));
    if (modelPose) {
        active->SetPosition(modelPose->Position());
        active->SetRotation(modelPose->Rotation());
        active->SetScale(modelPose->Scale());
    }
    for (ParticleSystem* system : SystemsOf(Template::Find(path).Make(*active))) system->usesRealTime = true;
}

void RuzizudedPhaseParticles::OnFrame() {
    std::erase_if(draining, [](const Ref<SceneObject>& effect) {
        if (effect && std::ranges::any_of(SystemsOf(*effect), &ParticleSystem::IsAlive)) return false;
        if (effect) effect->Destroy();
        return true;
    });
}

}   // namespace game
