/*
 * Overrides how existing things are drawn: sort order and render queue for listed renderers,
 * colours for single meshes, and the look of one screen copied to another. The order and queue are
 * forced at most once through TryInit, and Apply does nothing unless the running simulation is
 * among the wanted ones. A new queue is given to a copy of the material, which a component of the
 * scene keeps for others to share. Colours go into the overrides of a renderer, so its material
 * stays unchanged.
 */
#include "gallery/effects/DrawingFixes.h"

#include "core/GameScene.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Renderer.h"
#include "engine/render/RendererMaterials.h"
#include "presentation/effects/materials/MaterialCacher.h"

using namespace engine;

namespace game {

namespace {

// The copies of materials that were put into other queues. The copies are destroyed with their scene.
class RequeuedMaterials final : public Component {
public:
    static RequeuedMaterials& Of(Scene& scene) {
        auto* found = scene.Find<RequeuedMaterials>();
        return found ? *found : scene.Add("requeued materials").Add<RequeuedMaterials>();
    }

    // Each base material has one cacher, which is asked by queue number. try_emplace builds a
    // cacher only if the base has none yet, so later requests for the same base reach the same
    // one.
    std::shared_ptr<Material> InQueue(const std::shared_ptr<Material>& base, int queue) {
        auto configure = [](Material& copy, const int& to) { copy.queue = to; };
        return copies.try_emplace(base.get(), base, configure).first->second.GetInstancedMaterial(queue);
    }

private:
    std::map<const Material*, MaterialCacher<int>> copies;
};

}   // namespace

void QuantumSortOrderHack::TryInit() {
    // The flag is cleared before Apply runs, so there is no second try, even if the simulation did
    // not fit the first time.
    if (std::exchange(initOnce, false)) Apply();
}

bool QuantumSortOrderHack::CheckValidSim() const {
    return (legacy_ApplyToMainSim && GameScene::IsMainSim()) ||
           std::ranges::count(applyToSims, GameScene::Simulation());
}

void QuantumSortOrderHack::Apply() {
    if (!CheckValidSim()) return;
    bool sorts = applySortOrder && forceSortOrder != -1;
    for (const Ref<Graphic>& text : textUIs) {
        // Inactive parents are searched too, so a text under a hidden canvas passes on its order
        // as well.
        Canvas* canvas = text && sorts ? text->object().GetInParents<Canvas>(Inactive::Include) : nullptr;
        if (canvas) canvas->SetOrder(forceSortOrder);
    }
    for (const Ref<Renderer>& renderer : renderers) {
        if (renderer && sorts) renderer->order = forceSortOrder;
        // The queue does not depend on the order: it is also changed when forceSortOrder is -1.
        if (renderer && applyRenderQueue) FixMaterialRenderQueue(MaterialsOf(*renderer));
    }
}

void QuantumSortOrderHack::FixMaterialRenderQueue(std::span<std::shared_ptr<Material>> mats) const {
    for (std::shared_ptr<Material>& material : mats) {
        // `material` refers to the renderer's own slot, so the assignment swaps what the renderer
        // draws with. A material already in the wanted queue is kept.
        if (material && material->queue != setRenderQueue)
            material = RequeuedMaterials::Of(scene()).InQueue(material, setRenderQueue);
    }
}

void Block::UpdateProperties() {
    if (!mr) mr = Get<MeshRenderer>();
    if (!mr) return;
    // The pairs hold copies of the colours, so a later change to a field shows only after another
    // call.
    for (auto [name, color] : {std::pair{"_Tint", tint},
                               {"_BaseColorA", baseColorA},
                               {"_HMultA", hMultA},
                               {"_VMultA", vMultA},
                               {"_BaseColorB", baseColorB},
                               {"_HMultB", hMultB},
                               {"_VMultB", vMultB}})
        mr->overrides.Set(name, color);
}

void Block2::UpdateProperties() {
    if (!mr) mr = Get<MeshRenderer>();
    if (!mr) return;
    mr->overrides.Set("_HighlightColor", wallColor);
    mr->overrides.Set("_ShadowColor", groundColor);
}

void ArtScreenMirror::OnFrame() {
    if (!target) return;
    // Scale, sprite and colour are read again each frame, so the mirror follows a target that
    // changes its picture or fades.
    sr->object().SetScale(target->sr->object().Scale());
    for (auto [own, original] : {std::pair(sr.Get(), target->sr.Get()), {transSR.Get(), target->transSR.Get()}}) {
        own->SetSprite(original->GetSprite());
        own->SetColor(original->GetColor());
    }
}

}   // namespace game
