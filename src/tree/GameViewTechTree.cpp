#include "tree/GameViewTechTree.h"

#include "tree/ItemTree.h"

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
    Vector2 seen = SeenSize();
    return {Tree()->BestPicture(seen) + Vector2(0.04f * seen.x, 0), 0};
}

}   // namespace game
