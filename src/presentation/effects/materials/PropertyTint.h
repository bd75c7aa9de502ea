#pragma once

#include "engine/render/Renderer.h"

namespace game {

// Tells the shaders of some renderers other values than their materials do, without a copy of any material. The tint
// can give back exactly what it found. A renderer whose material doesn't know a value is left alone.
class PropertyTint {
public:
    PropertyTint() = default;
    explicit PropertyTint(engine::Renderer* renderer) { Take(renderer); }
    // Takes all renderers at and below an object, hidden ones too, except those below `excluded`.
    explicit PropertyTint(const engine::SceneObject* root, const engine::SceneObject* excluded = nullptr);

    void Set(engine::PropertyId id, const engine::Color& color) const;
    void Set(engine::PropertyId id, float value) const { Set(id, engine::Color{value, 0, 0, 0}); }
    // Multiplies the colour that the tint found.
    void Multiply(engine::PropertyId id, const engine::Color& factor) const;
    void Restore() const;

private:
    struct Target {
        engine::Ref<engine::Renderer> renderer;
        engine::Properties original;
    };
    void Take(engine::Renderer* renderer);

    std::vector<Target> targets;
};

}   // namespace game
