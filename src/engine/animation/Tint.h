#pragma once

#include "engine/base/Color.h"
#include "engine/base/Ref.h"
#include "engine/render/Property.h"

namespace engine {

class CanvasGroup;
class Graphic;
class Renderer;
class SceneObject;
class SpriteRenderer;

// The colour of an object, whatever draws it: a graphic on a canvas, a sprite, or a mesh by its "_Color". Where the
// object has a canvas group, the alpha is the group's. For an object without any of these, the colour reads white, and
// setting it does nothing.
class Tint {
public:
    Tint() = default;
    explicit Tint(const SceneObject& object);
    explicit operator bool() const { return group || graphic || renderer; }

    Color Get() const;
    void Set(const Color& color) const;
    float Alpha() const;
    void SetAlpha(float alpha) const;

private:
    Ref<CanvasGroup> group;
    Ref<Graphic> graphic;
    Ref<Renderer> renderer;
    Ref<SpriteRenderer> sprite;
};

// The value that a renderer's shader gets under this name, from the renderer or else from its first material.
std::optional<Vector4> ShownProperty(Renderer& renderer, PropertyId id);

}   // namespace engine
