#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace engine {
class BoxCollider;
class DataNode;
class TextRenderer;
}   // namespace engine

// What the machines of the money room are made of. In a machine's own space the player stands at -z.
namespace game {

// A rounded patch of light on a machine's front: a window, or a bar that fills from the left.
class MachineLight final : public engine::Component {
public:
    static MachineLight& Add(engine::SceneObject& parent, std::string name, const engine::Vector3& place,
                             engine::Vector2 size, const engine::Color& restColor);

    engine::Color restColor;

    float Fill() const { return fill; }
    void SetFill(float part);   // kept between 0 and 1
    void SetColor(const engine::Color& newColor);
    void ResetColor() { SetColor(restColor); }
    void Flash(const engine::Color& from, engine::Duration duration);   // from this colour back to the one at rest

private:
    void Repaint() const;

    engine::Vector2 size{0};
    engine::Color color;
    float fill = 1;
    engine::Tween fading;
};

// Adds a text of one or a few lines, which shrink to fit their room.
engine::TextRenderer& AddMachineText(engine::SceneObject& parent, std::string name, const engine::Vector3& place,
                                     engine::Vector2 room, float height);

// Adds the figure, turned to the player.
engine::SceneObject& AddMachineFigure(engine::SceneObject& parent, std::string_view path);
// A wall that holds coins back, and lets taps through.
engine::BoxCollider& AddWall(engine::SceneObject& parent, const engine::Vector3& center, const engine::Vector3& size);
// Adds a child at this distance from the middle of the room, in the direction in which a camera with this heading
// looks.
engine::SceneObject& AddStand(engine::SceneObject& parent, std::string name, float heading, float distance);

// Closes a photo that waits to be shared, because it would hide the show.
void PutPhotoAway();

}   // namespace game
