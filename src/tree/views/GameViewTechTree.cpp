#include "tree/views/GameViewTechTree.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "nanobots/rules/AutomationManager.h"
#include "tree/camera/CameraHandler.h"
#include "tree/nodes/ItemTree.h"
#include "tree/nodes/NodeBase.h"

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

void GameViewTechTree::SetStartPosition(ItemInfo* info) {
    if (!info && AutomationManager::isAutomationBuyModeOn)
        info = &AutomationManager::GetHighestAutomatedGameObjectOnTree();
    TreeView::SetStartPosition(info);
}

void GameViewTechTree::SetPositionOnObject(SceneObject* shown) {
    if (!HaveAlreadyInit() || !GameScene::IsMainSim()) return;
    if (shown) GameController::camHandler->PlaceAt(shown->WorldPosition());
    else TreeView::SetStartPosition(nullptr);
}

bool GameViewTechTree::IsAmongIdeas(Vector2 screenPoint) const {
    if (!Tree() || !Calculator::HasPrestigedMainSim()) return false;
    const CameraHandler& camera = *GameController::camHandler;
    const NodeBase* tile = Tree()->NearestOpenTile(camera.cam().ScreenToWorld({screenPoint, camera.CamDistance()}));
    return tile && tile->itemInfo->baseCost.b > 0;
}

Vector3 GameViewTechTree::FirstPlace() const {
    if (const NodeBase* next = Tree()->GetNextTile()) return next->itemInfo->position;
    const ItemInfo* item = ItemInfo::FindItemOrNull(RunningTraits().startNode);
    return item && item->lifeTile ? item->position : Vector3(0);
}

}   // namespace game
