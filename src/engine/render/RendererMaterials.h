#pragma once

#include "engine/render/Renderer.h"

namespace engine {

// The materials of any renderer, to read and to replace. Renderers that are made of shapes have none.
inline std::span<std::shared_ptr<Material>> MaterialsOf(Renderer& renderer) {
    if (auto* mesh = dynamic_cast<MeshRenderer*>(&renderer)) return mesh->materials;
    auto* sprite = dynamic_cast<SpriteRenderer*>(&renderer);
    if (sprite && sprite->material) return {&sprite->material, 1};
    return {};
}

inline std::shared_ptr<Material> FirstMaterialOf(Renderer* renderer) {
    return renderer && !MaterialsOf(*renderer).empty() ? MaterialsOf(*renderer)[0] : nullptr;
}

}   // namespace engine
