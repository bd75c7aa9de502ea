#include "events/hud/PurchasePointer.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "items/ItemSorting.h"
#include "missions/rules/MissionController.h"
#include "tree/camera/CameraHandler.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/NodeBase.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

constexpr float SIZE = 34;

PurchasePointer& PurchasePointer::AddTo(Hud& hud) {
    SceneObject& layer = AddRect(hud.object(), "purchase pointer").object();
    layer.MoveToBack();
    return layer.Add<PurchasePointer>([&](PurchasePointer& pointer) {
        pointer.hud = hud;
        pointer.arrow = &Look::AddIcon(layer, FindSprite("ui/events/pointer"), SIZE);
        pointer.arrow->rect().PlaceAt(CENTER, {0, 0}, Vector2(SIZE));
        pointer.arrow->takesPointer = true;
        Look::MakePressable(pointer.arrow->object(),
                            [&pointer] { GameController::CenterMapOnItem(pointer.pointTo.Get(), true); })
            .object()
            .name = "next purchase";
        pointer.arrow->object().SetActive(false);
    });
}

Vector2 PurchasePointer::PlaceFor(Vector2 target, const Rect& area, std::span<const Rect> obstacles, float padding) {
    Vector2 middle = area.Center(), way = target - middle;
    Vector2 shares = (area.Size() / 2.f - padding) / glm::max(glm::abs(way), 1e-3f);
    Vector2 place = middle + way * std::min(shares.x, shares.y);
    for (const Rect& obstacle : obstacles) {
        if (!obstacle.Contains(place)) continue;
        Vector2 off = glm::abs(place - obstacle.Center());
        int axis = off.x < off.y ? 0 : 1;
        place[axis] =
            obstacle.Center()[axis] < middle[axis] ? obstacle.max[axis] + padding : obstacle.min[axis] - padding;
    }
    return place;
}

void PurchasePointer::OnStart() {
    auto choose = [this] { pointTo = FindLeastExpensiveNewRelativeNode(); };
    Calculator::OnItemBought.Connect(this, [=](ItemInfo&) { choose(); });   // missions bring items, too
    choose();
}

void PurchasePointer::OnAfterFrame() {
    const MissionController* missions = MissionController::GetMissionController();
    if (missions && missions->allMissionsComplete) SetEnabled(false);
    bool hasRoom = hud->GetState() == HudState::Minimized || hud->GetState() == HudState::Split;
    bool mayShow = IsEnabled() && isWanted && hasRoom && GameController::currentViewID == GameViewID::TREE && pointTo &&
                   pointTo->lifeTile;
    if (!mayShow) return arrow->object().SetActive(false);

    Vector2 target = GameController::camHandler->cam().WorldToScreen(pointTo->lifeTile->object().WorldPosition());
    Rect area = hud->mainContents->AreaOnScreen();
    // In a wide window the tabs take the left edge.
    if (UIManager::Orientation() == GameOrientation::Landscape)
        area.min.x = std::max(area.min.x, hud->tabs->AreaOnScreen().max.x);
    arrow->object().SetActive(!area.Contains(target));
    if (!IsShown()) return;
    Vector2 place = PlaceFor(target, area, hud->CoveredPlaces(), SIZE * 0.7f * ui().Canvas().ScaleFactor());
    Vector2 way = target - place;
    arrow->rect().SetAnchoredPosition(RectOf(object()).ToLocal(place));
    arrow->object().SetRotation(glm::angleAxis(std::atan2(-way.x, way.y), Z_AXIS));
    arrow->SetColor(Calculator::CanPlayerAffordItem(*pointTo) ? Look::AFFORDABLE : Look::NOTE.WithAlpha(0.7f));
}

}   // namespace game
