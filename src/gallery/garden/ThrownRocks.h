#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"
#include "engine/scene/Component.h"
#include "engine/scene/Template.h"

namespace engine {
class Mesh;
struct Contact;
}   // namespace engine

// A planet at which the player throws rocks.
namespace game {

struct PaintBrush {
    engine::Color color = engine::Color::Hex(0x2a1810);
    float radius = 0.2f;   // in the space of the painted object
};

// Lets splats land on the mesh beside it.
class PaintTarget final : public engine::Component {
public:
    void Splat(const engine::Vector3& point, const PaintBrush& brush);

private:
    std::shared_ptr<engine::Mesh> own;
};

// A rock that falls towards a planet, and leaves a flash and a splat on whatever it hits.
class KillerRock final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> planet;
    float gravityFactor = 1;
    PaintBrush paint;

    void OnCreate() override;
    void OnFixedStep() override;

private:
    void Hit(const engine::Contact& contact);
};

// Each tap lets a rock fall from under the pointer, and plants something where the pointer meets the planet.
class ExtinctionController final : public engine::Component {
public:
    engine::Template RockObject, TreeObject;   // `RockObject` has a KillerRock
    PaintBrush paint;
    engine::Ref<engine::SceneObject> planet;

    void OnFrame() override;

private:
    void DropRock(engine::Vector2 pointer) const;
    void Plant(engine::Vector2 pointer) const;

    std::optional<engine::Vector2> pressedAt;
};

}   // namespace game
