#include "tree/views/GameViewTechTree.h"

#include "core/GameController.h"
#include "engine/render/Camera.h"
#include "presentation/CameraHandler.h"
#include "tree/nodes/ItemTree.h"
#include "ui/UIManager.h"
#include "ui/hud/Hud.h"

using namespace engine;

namespace game {

void GameViewTechTree::SetCurrentInfo(ItemInfo* info) {
    currentInfo = info;
    OnInfoChanged.Raise(info);
}

void GameViewTechTree::OnCreate() {
    TreeView::OnCreate();
    OnInfoChanged.Connect(this, [this](ItemInfo* info) { ShowSelected(info); });
}

// Cards come from the right, so there is a little more room there.
Vector3 GameViewTechTree::FirstPlace() const {
    Vector2 seen = SeenSize(), aside(0.04f * seen.x, 0);
    std::vector<Rect> covered;
    if (auto* hud = dynamic_cast<Hud*>(ui().hud.Get())) covered = hud->CoveredPlaces();
    Rect picture{{0, 0}, GameController::camHandler->cam().PictureSize()};
    for (Rect& place : covered) {
        auto inTree = [&](Vector2 pixel) { return (pixel - picture.Center()) / picture.Size() * seen + aside; };
        place = {inTree(place.min), inTree(place.max)};
    }
    return {Tree()->BestPicture(seen, covered) + aside, 0};
}

}   // namespace game
