/*
 * Reads and writes an object's colour through the components found when the Tint was made. Get and
 * Set ask them in the same order, graphic, sprite, renderer, so that SetAlpha, which reads the
 * colour and writes it back, stays with one of them.
 */
#include "engine/animation/Tint.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/render/RendererMaterials.h"

namespace engine {

static const PropertyId COLOR("_Color");

Tint::Tint(const SceneObject& object)
    : group(object.Get<CanvasGroup>()),
      graphic(object.Get<Graphic>()),
      renderer(object.Get<Renderer>()),
      sprite(object.Get<SpriteRenderer>()) {}

Color Tint::Get() const {
    if (graphic) return graphic->GetColor();
    if (sprite) return sprite->GetColor();
    Vector4 color = renderer ? ShownProperty(*renderer, COLOR).value_or(Vector4(1)) : Vector4(1);
    return {color.r, color.g, color.b, color.a};
}

void Tint::Set(const Color& color) const {
    // For a plain renderer the colour goes into its own overrides, and its material is left as it
    // is.
    if (graphic) graphic->SetColor(color);
    else if (sprite) sprite->SetColor(color);
    else if (renderer) renderer->overrides.Set(COLOR, color);
}

float Tint::Alpha() const { return group ? group->Alpha() : Get().a; }

void Tint::SetAlpha(float alpha) const {
    if (group) group->SetAlpha(alpha);
    else Set(Get().WithAlpha(alpha));
}

// Overrides come first, so Get reads back what Set wrote. None if neither place has the property.
std::optional<Vector4> ShownProperty(Renderer& renderer, PropertyId id) {
    if (renderer.overrides.Has(id)) return renderer.overrides.Vector(id);
    std::shared_ptr<Material> material = FirstMaterialOf(&renderer);
    if (material && material->properties.Has(id)) return material->properties.Vector(id);
    return {};
}

}   // namespace engine
