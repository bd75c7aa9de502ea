/*
 * Turns comets away from their sun, sets how far the Sun's rays reach and gives chosen renderers a
 * light of their own. The three components don't depend on each other. The comets and the light
 * override read world positions after the frame, so the bodies must have been placed by then,
 * while the rays follow what the player owns in the fixed step.
 */
#include "beyond/sky/looks/SunEffects.h"

#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/orbits/OrbitMotion.h"
#include "core/Constants.h"
#include "engine/motion/Turns.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "items/ItemLiterals.h"

using namespace engine;

namespace game {

static void SetEmitting(ParticleSystem& system, bool emits) { emits ? system.Play() : system.Stop(); }

void CometLookAt::OnCreate() {
    // Only a lookAtGO that is set gets replaced. With none, customPosition stays in use even for a
    // comet on an orbit.
    if (auto* orbit = Get<OrbitMotion>(); orbit && lookAtGO && orbit->OrbitParent()) lookAtGO = orbit->OrbitParent();
    if (!modifyGO) modifyGO = object();
    for (ParticleSystem* system : modifyGO->GetAllInChildren<ParticleSystem>(Inactive::Include))
        trails.push_back(system);
}

void CometLookAt::OnAfterFrame() {
    if (!modifyGO || !modifyGO->IsActiveInScene()) return;
    // Both ends must be in the engine's space, so a true position is first shifted by the floating
    // origin.
    DVector3 sun = lookAtGO ? DVector3(lookAtGO->WorldPosition())
                            : GameViewBeyondGarden::ApplyFloatingOrigin(DVector3(customPosition));
    DVector3 away = DVector3(modifyGO->WorldPosition()) - sun;
    modifyGO->SetWorldRotation(LookRotation(away.Normalized().ToVec3()));
    if (!enableEmitDistance) return;
    for (const auto* shed : {&trails, &extraTrails}) {
        for (const Ref<ParticleSystem>& trail : *shed)
            if (trail) SetEmitting(*trail, away.Magnitude() <= maxEmitDistance);
    }
}

void SunrayParticleSystem::OnFixedStep() {
    // The order runs from the outermost body inwards, so the first one owned decides. A player
    // with Mars and Earth but nothing further out gets 9.
    static const std::pair<const ItemInCode&, float> REACHES[] = {
        {"s_comet_field"_item, 58}, {"s_sedna"_item, 52},         {"s_kuiper_belt"_item, 48}, {"s_shoemaker"_item, 42},
        {"s_pluto"_item, 38},       {"s_neptune"_item, 34},       {"s_uranus"_item, 30},      {"s_saturn"_item, 22},
        {"s_jupiter"_item, 16},     {"s_asteroid_belt"_item, 12}, {"s_mars"_item, 9},         {"s_earth"_item, 7},
        {"s_venus"_item, 5},        {"s_mercury"_item, 4}};
    constexpr float ALONE = 2;
    if (!ps) return;
    SetEmitting(*ps, "s_sol"_item->owned() > 0);
    // The reach is set through the particles' lifetime: the longer they live, the further they
    // fly.
    auto outermost = std::ranges::find_if(REACHES, [](const auto& reach) { return reach.first->owned() > 0; });
    ps->lifetime = outermost == std::end(REACHES) ? ALONE : outermost->second;
}

void SwingStarInstancedLightingOverride::Sync() const {
    static const PropertyId LIGHT("_CustomLight");
    if (!lightWorldPositionSource) return;
    for (const Ref<Renderer>& renderer : renderers) {
        if (renderer) renderer->overrides.Set(LIGHT, Vector4(lightWorldPositionSource->WorldPosition(), 1));
    }
}

void SwingStarInstancedLightingOverride::OnAfterFrame() {
    // The exchange comes first so that the flag is used up even when updateEveryFrame is set.
    // Setting the flag again later asks for one more Sync().
    if (std::exchange(triggerOnceInUpdate, false) || updateEveryFrame) Sync();
}

}   // namespace game
