/*
 * Collects the renderers below an object once, then runs a routine that makes random ones glitch,
 * waits, restores them all and starts again. Meshes get other materials and flat renderers an
 * override, and the collected list holds what is needed to undo both.
 */
#include "gallery/effects/GlitchMyWorld.h"

#include "engine/render/RendererMaterials.h"
#include "engine/render/ShapeWear.h"

using namespace engine;

namespace game {

void GlitchMyWorld::OnStart() {
    for (Renderer* renderer : object().GetAllInChildren<Renderer>(Inactive::Include)) {
        if (auto* mesh = dynamic_cast<MeshRenderer*>(renderer)) rends.push_back({mesh, mesh->materials});
        else if (dynamic_cast<FlatRenderer*>(renderer) && MaterialsOf(*renderer).empty())
            rends.push_back({renderer, {}});
    }
    // OnEnable starts nothing while the list is empty, so it is called again once the list is
    // filled.
    OnEnable();
}

void GlitchMyWorld::OnEnable() {
    if (!rends.empty()) StartRoutine(GlitchAndReset());
}

void GlitchMyWorld::OnDisable() {
    // The routine has to stop before the reset, or it could make parts glitch again afterwards.
    StopRoutines();
    ResetAllNormal();
}

Routine GlitchMyWorld::GlitchAndReset() {
    while (true) {
        // The same part may be picked repeatedly, so 500 is an upper limit: of 500 equally likely
        // parts, about 63% would glitch at once.
        for (int i = 0; i < 500; ++i) SetRandomToGlitch();
        co_await RealTime{4_s};
        ResetAllNormal();
    }
}

void GlitchMyWorld::SetRandomToGlitch() {
    Renderer* renderer = rends.empty() ? nullptr : engine::random().Pick(rends).renderer.Get();
    if (auto* mesh = dynamic_cast<MeshRenderer*>(renderer)) mesh->materials = {shaderGlitch};
    else if (renderer) renderer->overrides.Set(ShapeWear::GLITCH, 1.f);
}

void GlitchMyWorld::ResetAllNormal() {
    for (const auto& [renderer, originalMaterials] : rends) {
        if (auto* mesh = dynamic_cast<MeshRenderer*>(renderer.Get())) mesh->materials = originalMaterials;
        else if (renderer) renderer->overrides.Remove(ShapeWear::GLITCH);
    }
}

}   // namespace game
