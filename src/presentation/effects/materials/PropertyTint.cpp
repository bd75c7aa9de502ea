/*
 * Tints renderers through their overrides. Each target pairs a renderer with a copy of the
 * overrides it had when it was taken; Set and Multiply write to the live overrides, and Restore
 * assigns the copy back. Restore therefore also drops overrides that others have set in the
 * meantime.
 */
#include "presentation/effects/materials/PropertyTint.h"

#include "engine/render/RendererMaterials.h"

using namespace engine;

namespace game {

// The properties of a renderer's material; null if they lack this value.
static const Properties* PropertiesWith(Renderer* renderer, PropertyId id) {
    // The returned pointer doesn't keep the material alive, so callers use it at once and don't
    // store it.
    std::shared_ptr<Material> material = FirstMaterialOf(renderer);
    return material && material->properties.Has(id) ? &material->properties : nullptr;
}

PropertyTint::PropertyTint(const SceneObject* root, const SceneObject* excluded) {
    if (!root) return;
    for (Renderer* renderer : root->GetAllInChildren<Renderer>(Inactive::Include))
        if (!excluded || !renderer->object().IsChildOf(*excluded)) Take(renderer);
}

void PropertyTint::Take(Renderer* renderer) {
    if (renderer) targets.push_back({renderer, renderer->overrides});
}

void PropertyTint::Set(PropertyId id, const Color& color) const {
    for (const Target& target : targets)
        if (PropertiesWith(target.renderer.Get(), id)) target.renderer->overrides.Set(id, color);
}

void PropertyTint::Multiply(PropertyId id, const Color& factor) const {
    for (const auto& [renderer, original] : targets) {
        // The factor applies to the stored colour, not the live one, so repeated calls don't pile
        // up: 0.8 times 0.5 gives 0.4 each time. An override found at the start wins over the
        // material's value.
        if (const Properties* ofMaterial = PropertiesWith(renderer.Get(), id))
            renderer->overrides.Set(id, (original.Has(id) ? original : *ofMaterial).GetColor(id) * factor);
    }
}

void PropertyTint::Restore() const {
    for (const auto& [renderer, original] : targets)
        if (renderer) renderer->overrides = original;
}

}   // namespace game
