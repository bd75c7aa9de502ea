#pragma once

#include "engine/render/Material.h"

namespace game {

// One copy of a material for each way in which it is set up, shared by all who ask for the same:
//
//     static MaterialCacher<Color> glass(Material::Find("glass"), [](Material& copy, const Color& tint) {
//         copy.properties.Set("_Color", tint);
//     });
//     renderer.materials = {glass.GetInstancedMaterial(Look::LIFE)};
template <class Args>
class MaterialCacher {
public:
    using ConfigureMaterialFunc = std::function<void(engine::Material&, const Args&)>;

    MaterialCacher(std::shared_ptr<const engine::Material> base, ConfigureMaterialFunc configure)
        : base(std::move(base)), configure(std::move(configure)) {}

    const std::shared_ptr<engine::Material>& GetInstancedMaterial(const Args& args) {
        auto found = std::ranges::find(cache, args, &std::pair<Args, std::shared_ptr<engine::Material>>::first);
        if (found != cache.end()) return found->second;
        auto copy = base->Copy();
        configure(*copy, args);
        return cache.emplace_back(args, std::move(copy)).second;
    }

private:
    std::shared_ptr<const engine::Material> base;
    ConfigureMaterialFunc configure;
    // A list is enough, since there are few copies.
    std::vector<std::pair<Args, std::shared_ptr<engine::Material>>> cache;
};

// The cachers of a scene, one for each material and way of setting it up.
class GeneralMaterialCacher {
public:
    template <class Args>
    MaterialCacher<Args>& GetMaterialCacher(const std::shared_ptr<engine::Material>& base,
                                            void (*configure)(engine::Material&, const Args&)) {
        std::shared_ptr<void>& cacher = cases[{base.get(), reinterpret_cast<uintptr_t>(configure)}];
        if (!cacher) cacher = std::make_shared<MaterialCacher<Args>>(base, configure);
        return *static_cast<MaterialCacher<Args>*>(cacher.get());
    }

private:
    std::map<std::pair<const engine::Material*, uintptr_t>, std::shared_ptr<void>> cases;
};

}   // namespace game
