#pragma once

#include "engine/render/Property.h"
#include "engine/scene/Component.h"

namespace engine {
class Material;
class MeshRenderer;
}   // namespace engine

namespace game {

// Shows a scanning beam on some meshes: it tells their second material, the overlay, where the beam begins and ends. A
// mesh that leaves the scan gets the overlay's old values back.
class BodyScanController final : public engine::Component {
public:
    static constexpr size_t OverlaySlot = 1;

    engine::Ref<engine::SceneObject> scanStart, scanEnd;
    std::vector<engine::Ref<engine::MeshRenderer>> targetRenderers;

    void UpdateScan();
    void ReleaseBindings() { bindings.clear(); }

    void OnEnable() override { UpdateScan(); }
    void OnAfterFrame() override { UpdateScan(); }
    void OnDisable() override { ReleaseBindings(); }

private:
    struct OverlayBinding {
        explicit OverlayBinding(engine::MeshRenderer& renderer);
        OverlayBinding(const OverlayBinding&) = delete;
        ~OverlayBinding();
        void Apply(engine::Vector3 origin, engine::Vector3 beam);

        engine::Ref<engine::MeshRenderer> target;
        const engine::Material* material;
        engine::Properties previous;
        std::optional<std::pair<engine::Vector3, engine::Vector3>> applied;
    };

    std::vector<std::unique_ptr<OverlayBinding>> bindings;
};

}   // namespace game
