#pragma once

#include "core/SimulationOrigin.h"
#include "engine/base/Color.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Component.h"
#include "tree/gardens/pieces/ArtScreens.h"

namespace engine {
class Graphic;
}

// Components that change, once, how an object is drawn.
namespace game {

// Forces the order in which some things are drawn, in the simulations that need it.
class QuantumSortOrderHack final : public engine::Component {
public:
    std::vector<engine::Ref<engine::Renderer>> renderers;   // meshes, sprites and texts of the world
    std::vector<engine::Ref<engine::Graphic>> textUIs;      // the canvases of these graphics get the order
    std::vector<SimulationOrigin> applyToSims;
    bool legacy_ApplyToMainSim = true;
    bool applySortOrder = true;
    int forceSortOrder = 6;   // -1 forces no order
    bool applyRenderQueue = false;
    int setRenderQueue = engine::Material::TRANSPARENT;

    void TryInit();
    bool CheckValidSim() const;
    void Apply();
    // Replaces each material by a copy in the wanted queue. A scene shares one copy of a material for each queue.
    void FixMaterialRenderQueue(std::span<std::shared_ptr<engine::Material>> mats) const;

    void OnStart() override { TryInit(); }

private:
    bool initOnce = true;
};

// Colours for one renderer of the material "two tones". Each tone has three colours: its own, one that is added towards
// the side, and one that is added upwards.
class Block final : public engine::Component {
public:
    engine::Ref<engine::MeshRenderer> mr;   // the renderer beside this component, unless another is given
    engine::Color tint;
    engine::Color baseColorA{0, 1, 0, 1}, hMultA{0, 0, 1, 1}, vMultA = engine::BLACK;
    engine::Color baseColorB = engine::Color::Hex(0xffeb04), hMultB{0, 0, 1, 1}, vMultB = engine::BLACK;

    void UpdateProperties();

    void OnStart() override { UpdateProperties(); }
};

// Colours for one renderer of the material "wall and ground".
class Block2 final : public engine::Component {
public:
    engine::Ref<engine::MeshRenderer> mr;
    engine::Color wallColor = engine::WHITE, groundColor = engine::BLACK;

    void UpdateProperties();

    void OnStart() override { UpdateProperties(); }
};

// These two classes only mark an object, for others to find.
class ArtifactUI final : public engine::Component {};
class SunGrowAndKill final : public engine::Component {};

// Shows the picture of another screen, as its reflection.
class ArtScreenMirror final : public engine::Component {
public:
    engine::Ref<engine::SpriteRenderer> sr, transSR;
    engine::Ref<ArtScreen> target;

    void OnFrame() override;
};

}   // namespace game
