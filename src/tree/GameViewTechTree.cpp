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

// Amid what can be had now, with the next goal well in sight, and more of the way that led there than of the dark
// beyond. Where nothing new can be had, at the end of what has grown.
Vector3 GameViewTechTree::FirstPlace() const {
    const ItemInfo* goal = GetSuggestedPurchase(nullptr);
    const NodeBase* node = goal && goal->lifeTile ? goal->lifeTile.Get() : Tree()->Furthest();
    if (!node) return Vector3(0);
    Vector2 place(node->object().WorldPosition()), seen = SeenSize();
    return {Tree()->MiddleOfOffers(place, seen * 0.8f) - Vector2(0.07f * seen.x, 0), 0};
}

}   // namespace game
