#include "tree/GameViewTechTree.h"

#include "economy/PurchaseAdvice.h"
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

// The next goal in the best picture around it; where there is none, the end of what has grown. Cards come from the
// right, so there is a little more room there.
Vector3 GameViewTechTree::FirstPlace() const {
    const ItemInfo* goal = GetSuggestedPurchase(nullptr);
    const NodeBase* node = goal && goal->lifeTile ? goal->lifeTile.Get() : Tree()->Furthest();
    if (!node) return Vector3(0);
    Vector2 seen = SeenSize(), middle = Tree()->BestPicture(Vector2(node->itemInfo->position), seen * 0.8f);
    return {middle + Vector2(0.04f * seen.x, 0), 0};
}

}   // namespace game
