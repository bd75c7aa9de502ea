#include "tree/gardens/life/Roaming.h"

#include "engine/base/RandomPlaces.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "presentation/effects/FrameTime.h"
#include "tree/gardens/building/Terrain.h"
#include "tree/gardens/life/GardenObject.h"

using namespace engine;

namespace game {

void Stroller::SetPace(float pace) const {
    if (auto* figure = object().GetInChildren<Figure>()) figure->SetPace(pace);
}

void Stroller::Rest() {
    restLeft = float(engine::random().Range(1.0, 6.0));
    goal = home + RandomWithinOne<Vector2>() * reach;
    SetPace(0);
}

void Stroller::OnFrame() {
    float seconds = FrameTime::Scaled();
    if (restLeft > 0) {
        if (GardenObject::selected && &GardenObject::selected->object() == &object()) return;
        restLeft -= seconds;
        if (restLeft <= 0) SetPace(1);
        return;
    }
    Vector2 place(object().Position().x, object().Position().z), way = goal - place;
    if (glm::length(way) <= speed * seconds) return Rest();
    object().SetPosition(terrain->PointAt(place + glm::normalize(way) * speed * seconds));
    object().SetRotation(glm::slerp(object().Rotation(), LookRotation({way.x, 0, way.y}), 1 - std::exp(-5 * seconds)));
}

void Circler::OnFrame() {
    angle = std::fmod(angle + speed / radius * FrameTime::Scaled(), glm::radians(360.f));
    Vector3 out(std::cos(angle), 0, std::sin(angle));
    object().SetPosition(center + out * radius + Y_AXIS * 0.15f * std::sin(angle * 3));
    object().SetRotation(LookRotation({-out.z, 0, out.x}));
}

}   // namespace game
