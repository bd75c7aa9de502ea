#include "tree/views/ShowMoon.h"

#include "engine/base/Clocks.h"
#include "engine/physics/Collider.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "presentation/PlanetMap.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/views/ActiveInHierarchyManager.h"
#include "tree/views/EarthController.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

void ShowMoon::OnCreate() {
    SceneObject& moon = object().AddChild("moon");
    moon.Add<MeshRenderer>([](MeshRenderer& ball) {
        ball.mesh = MakeSphere(1.6f, 32);
        auto material = Material::Find("moon")->Copy();
        material->properties.Set("_MainTex", MoonMap());
        ball.materials = {material};
    });
    // The collider is larger than the moon, which would be hard to tap.
    moon.Add<SphereCollider>([](SphereCollider& ball) { ball.radius = 2.2f; });
    moon.Add<CameraHandlerTarget>([](CameraHandlerTarget& target) {
        target.followHeight3 = 0;
        target.followCamDist4 = 9;
        target.fov = 40;
    });
    auto& shown = object().Add<ActiveInHierarchyManager>([&](ActiveInHierarchyManager& manager) {
        manager.instructions = {{.gameObject = moon, .required = {{"achievement_moon"_id, 1}}}};
    });
    // The achievement is earned a moment after the purchase.
    Achievement::OnEarned.Connect(this, [&shown](Achievement&) { shown.UpdateUnlockedItems(); });
}

// The moon keeps beside the planet, where nobody taps it by accident, and is first seen where no bank hides it.
void ShowMoon::OnFrame() {
    constexpr float WIDTH = 17, HEIGHT = 12.3f;
    float turn = 3.05f - float(std::fmod(clocks().Time() * EarthController::TURNS_A_SECOND, 1)) * 6.2831853f;
    Vector3 place(WIDTH * std::cos(turn), HEIGHT * std::sin(turn), -3 * std::cos(turn));
    // Tall windows have room for the moon above and below the planet.
    if (UIManager::Orientation() == GameOrientation::Portrait) place = {place.y, -0.85f * place.x, place.z};
    SceneObject& moon = object().Child(0);
    moon.SetPosition(place);
    moon.SetRotation(glm::angleAxis(turn, Vector3(0, 1, 0)));
}

}   // namespace game
