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

// At the next goal, with more of the way that led there than of the dark beyond.
Vector3 GameViewTechTree::FirstPlace() const {
    constexpr Vector3 BACK(-2.5f, 0, 0);
    const ItemInfo* goal = GetSuggestedPurchase(nullptr);
    const NodeBase* node = goal && goal->lifeTile ? goal->lifeTile.Get() : Tree()->GetNextTile();
    return node ? node->object().WorldPosition() + BACK : Vector3(0);
}

}   // namespace game
