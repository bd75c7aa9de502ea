#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class Material;
class ParticleSystem;
}   // namespace engine

namespace game {

// The night behind the tree: warm seas, forests, the light of fires, deep space. The sky changes as the player moves
// through the ages, and small things drift in it.
class TreeSky final : public engine::Component {
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    std::shared_ptr<engine::Material> sky;
    engine::ParticleSystem* dust = nullptr;
    engine::Vector2 shownFor{std::numeric_limits<float>::max()};
};

// The tint of glass at a place of the tree.
engine::Color GlassAt(engine::Vector2 place);
// The light of owned items at a place of the tree.
engine::Color LightAt(engine::Vector2 place);

}   // namespace game
