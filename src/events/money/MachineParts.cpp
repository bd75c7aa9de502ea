#include "events/money/MachineParts.h"

#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/text/TextRenderer.h"
#include "tree/photo/PhotoManager.h"

using namespace engine;

namespace game {

MachineLight& MachineLight::Add(SceneObject& parent, std::string name, const Vector3& place, Vector2 size,
                                const Color& restColor) {
    SceneObject& object = parent.AddChild(std::move(name));
    object.SetPosition(place);
    // A light on another light is drawn after it.
    const MachineLight* below = parent.Get<MachineLight>();
    object.Add<ShapeRenderer>().order = below ? below->Get<ShapeRenderer>()->order + 1 : -3;
    MachineLight& light = object.Add<MachineLight>();
    light.size = size;
    light.restColor = restColor;
    light.ResetColor();
    return light;
}

void MachineLight::SetFill(float part) {
    part = std::clamp(part, 0.f, 1.f);
    if (std::exchange(fill, part) != part) Repaint();
}

void MachineLight::SetColor(const Color& newColor) {
    fading.Cancel();
    color = newColor;
    Repaint();
}

void MachineLight::Flash(const Color& from, Duration duration) {
    SetColor(from);
    fading = Drive(*this, duration, [=, this](float way) {
        color = Mix(from, restColor, way);
        Repaint();
    });
}

void MachineLight::Repaint() const {
    constexpr float ROUNDING = 0.1f;
    std::vector<Shape> shapes;
    Rect filled{-size / 2.f, {size.x * (fill - 0.5f), size.y / 2}};
    if (fill > 0) shapes.push_back({.rect = filled, .color = color, .bottom = color.Times(0.8f), .radius = ROUNDING});
    Get<ShapeRenderer>()->SetShapes(std::move(shapes));
}

TextRenderer& AddMachineText(SceneObject& parent, std::string name, const Vector3& place, Vector2 room, float height) {
    constexpr float POINTS = 60;
    SceneObject& holder = parent.AddChild(std::move(name));
    holder.SetPosition(place);
    SceneObject& words = holder.AddChild("words");
    words.SetScale(height / POINTS);
    TextRenderer& text = words.Add<TextRenderer>();
    text.SetStyle({.size = POINTS,
                   .outline = Color::Hex(0x0a1420),
                   .outlineWidth = POINTS * 0.06f,
                   .bold = true,
                   .align = TextAlign::Center,
                   .anchor = TextAnchor::Middle,
                   .smallestSize = POINTS / 2,
                   .largestSize = POINTS});
    text.SetBox({-room * POINTS / height / 2.f, room * POINTS / height / 2.f});
    return text;
}

SceneObject& AddMachineFigure(SceneObject& parent, std::string_view path) {
    SceneObject& figure = AddFigure(parent, path);
    figure.SetRotation(Euler({0, 180, 0}));
    return figure;
}

BoxCollider& AddWall(SceneObject& parent, const Vector3& center, const Vector3& size) {
    return parent.AddChild("wall").Add<BoxCollider>([&](BoxCollider& wall) {
        wall.center = center, wall.size = size;
        wall.takesPointer = false;
    });
}

SceneObject& AddStand(SceneObject& parent, std::string name, float heading, float distance) {
    SceneObject& stand = parent.AddChild(std::move(name));
    stand.SetRotation(Euler({0, heading, 0}));
    stand.SetPosition(stand.Rotation() * Z_AXIS * distance);
    return stand;
}

void PutPhotoAway() {
    if (PhotoManager::IsLoaded() && PhotoManager::ShowsPhoto()) PhotoManager::instance->OnRetakePressed();
}

}   // namespace game
