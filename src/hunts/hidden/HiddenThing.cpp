#include "hunts/hidden/HiddenThing.h"

#include "core/GameController.h"
#include "engine/base/Random.h"
#include "engine/figures/Figure.h"
#include "engine/physics/Collider.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/camera/FreeSide.h"
#include "tree/gardens/life/BeforeAnimals.h"
#include "tree/photo/PhotoManager.h"

using namespace engine;

namespace game {

void HiddenThing::Init(Hunt& ofHunt, const HidingPlace& where) {
    hunt = &ofHunt;
    place = &where;
    object().Add<SphereCollider>([](SphereCollider& reach) {
        reach.radius = 0.75f;         // larger than the thing, which is small and moves
        reach.takesPointer = false;   // it is only found before the animals
    });
    object().Add<BeforeAnimals>();
    hunt->updateObjects.Connect(this, [this] {
        if (IsActive()) CheckVisibleState();
    });
}

// A thing that comes back is made anew, so that nothing of its last show is left on it.
void HiddenThing::CheckVisibleState() {
    if (isCollecting) return;
    bool isThere = !hunt->IsFound(place->objectID);
    Get<SphereCollider>()->SetEnabled(isThere);
    if (!isThere) {
        moving.Stop();
        if (body) std::exchange(body, nullptr)->Destroy();
        return;
    }
    if (!body) {
        SceneObject& feet = object().FindChild("feet") ? *object().FindChild("feet") : object().AddChild("feet");
        feet.SetPosition({0, -0.5f, 0});
        body = feet.AddChild("body");
        figure = AddFigure(*body, place->figure);
        figure->Get<Figure>()->FitInto(1);
    }
    if (!moving.IsRunning()) moving = StartRoutine(Idle());
}

void HiddenThing::StopMoving() {
    moving.Stop();
    if (!body) return;
    CancelTweens(*body);
    body->SetPosition(Vector3(0));
    body->SetRotation(Quaternion(1, 0, 0, 0));
}

void HiddenThing::OnDisable() {
    StopMoving();
    if (std::exchange(isCollecting, false) && body) std::exchange(body, nullptr)->Destroy();
}

Routine HiddenThing::Idle() {
    co_await Duration::Seconds(engine::random().Range(0.0, 2.0));
    co_await MoveTo(*body, {0, 0.14f, 0}, 1.4_s).Ease(InOutSine).PingPong();
}

void HiddenThing::OnPointerClick(PointerEvent& event) {
    if (!event.IsPrimary() || isCollecting || PhotoManager::IsLoaded()) return;
    isCollecting = true;
    std::optional<Hunt::Find> find = hunt->SetEntryFound(*place);
    isCollecting = find.has_value();
    if (!find) return;
    StopMoving();
    moving = StartRoutine(ShowFind(*find));
}

Routine HiddenThing::ShowFind(Hunt::Find find) {
    Get<SphereCollider>()->SetEnabled(false);
    co_await Collect(find);
    std::exchange(body, nullptr)->Destroy();
    isCollecting = false;
}

void HiddenThing::LookClosely() {
    if (place->view == GameViewID::EARTH || place->view == GameViewID::GARDEN_MARS) return;
    CameraHandlerTarget& target = object().GetOrAdd<CameraHandlerTarget>();
    target.applySettings = CameraHandlerTarget::ApplySettings::ScriptOnly;
    target.showReticule2 = false;
    target.followCamDist4 = place->size * 7;
    target.followHeight3 = place->size * 4;
    target.fov = 40;
    target.followSmoothTime2 = 0.3f;   // the show begins at once
    target.ApplyCamSettings();
    GameController::camHandler->SetRotateY(FreeSideOf(object(), 180));
}

}   // namespace game
