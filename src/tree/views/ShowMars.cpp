#include "tree/views/ShowMars.h"

#include "core/GameController.h"
#include "core/NewLife.h"
#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "presentation/PlanetMap.h"
#include "presentation/effects/motion/Rotators.h"
#include "social/cosmetics/Cosmetics.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

void ShowMars::OnCreate() {
    SceneObject& mars = object().AddChild("Mars");
    mars.SetActive(false);
    ball = mars.Add<MeshRenderer>([](MeshRenderer& planet) { planet.mesh = MakeSphere(1, 32); });
    mars.Add<SimpleRotator>();
    mars.Add<SphereCollider>().radius = 1;
    CameraHandlerTarget& target = mars.Add<CameraHandlerTarget>();
    target.followHeight3 = 0;
    target.fov = 40;
    target.overlayRadiusScalar = 1.3f;
    whole->overrideTarget = object().AddChild("middle");
    nearestDistance = whole->followCamDist4;
}

ShowMars::Layout ShowMars::Wanted() const {
    bool isReached = "achievement_hello_mars_2"_item->OwnsAnyAmountOf(),
         isGreen = "gs_ter_comp"_item->OwnsAnyAmountOf();
    const auto& managers = whole->Get<GameView>()->spawnerList;
    return {.isShown = isReached || isGreen || "k_skyhook"_item->OwnsAnyAmountOf(),
            .isNear = isReached && !CosmeticEarth::WearsAnySkin(),
            .isGreen = isGreen,
            .hasNeighbours = std::ranges::any_of(managers, [](const auto& manager) { return manager->IsUnlocked(0); }),
            .isTall = UIManager::Orientation() == GameOrientation::Portrait};
}

void ShowMars::OnFixedStep() {
    constexpr int STEPS_BETWEEN_LOOKS = 25;
    if (--stepsUntilLook > 0) return;
    stepsUntilLook = STEPS_BETWEEN_LOOKS;
    Refresh();
}

void ShowMars::Refresh() {
    Layout wanted = Wanted();
    if (shown == wanted) return;
    bool isFirst = !std::exchange(shown, wanted);
    SetPlanetPositions(wanted);
    auto material = Material::Find(wanted.isGreen ? "mars terraformed" : "mars")->Copy();
    material->properties.Set("_MainTex", MoonMap());
    ball->Get<MeshRenderer>()->materials = {material};
    ball->object().SetActive(wanted.isShown);

    const CameraHandler* camera = GameController::camHandler.Get();
    bool showsWhole = camera && (!camera->focusCHT || camera->focusCHT == whole) && !newLifeInProgress;
    bool hasChanged = !isFirst || wanted.isShown || wanted.hasNeighbours;
    if (showsWhole && hasChanged && GameController::currentViewID == GameViewID::EARTH)
        whole->ApplyCamSettings(-1, false);
}

void ShowMars::SetPlanetPositions(const Layout& layout) {
    // Tall windows have room for Mars below the Earth: above, the HUD would cover it.
    auto place = [&](Vector3 wide) { return layout.isTall ? Vector3(wide.y * 0.5f, wide.x * -0.9f, wide.z) : wide; };
    SceneObject& mars = ball->object();
    float radius = layout.isNear ? 6 : 3.2f;
    mars.SetPosition(place(layout.isNear ? Vector3(27, -2, 0) : Vector3(32, 14, 22)));
    mars.SetScale(radius);
    mars.Get<CameraHandlerTarget>()->followCamDist4 = radius * 4.5f;
    whole->overrideTarget->SetPosition(place({layout.isNear ? 4 : 0, 0, 0}));
    whole->followCamDist4 = nearestDistance * (layout.isShown || layout.hasNeighbours ? 1.8f : 1);
}

}   // namespace game
