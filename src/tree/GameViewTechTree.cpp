#include "tree/GameViewTechTree.h"

#include "economy/PurchaseAdvice.h"
#include "game/GameController.h"
#include "presentation/CameraHandler.h"
#include "tree/ItemTree.h"
#include "tree/NodeBase.h"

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

// Amid what can be had now, with the next goal well in sight, and more of the way that led there than of the dark beyond.
Vector3 GameViewTechTree::FirstPlace() const {
    constexpr Vector2 BACK(-2.5f, 0);
    const ItemInfo* goal = GetSuggestedPurchase(nullptr);
    const NodeBase* node = goal && goal->lifeTile ? goal->lifeTile.Get() : Tree()->GetNextTile();
    if (!node) return Vector3(0);
    Vector2 picture = GameController::camHandler->cam().PictureSize();
    float height = 2 * camDistance * std::tan(glm::radians(fov) / 2);
    Vector2 reach = Vector2(height * picture.x / picture.y, height) * 0.28f, place(node->object().WorldPosition());
    return {glm::clamp(Tree()->MiddleOfOffers(), place - reach, place + reach) + BACK, 0};
}

}   // namespace game
