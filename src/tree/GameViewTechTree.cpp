#include "tree/GameViewTechTree.h"

#include "economy/PurchaseAdvice.h"
#include "game/GameController.h"
#include "items/ItemLiterals.h"
#include "presentation/CameraHandler.h"
#include "tree/ItemTree.h"
#include "tree/NodeBase.h"

using namespace engine;

namespace game {

GameViewTechTree::GameViewTechTree() {
    viewID = GameViewID::TREE;
    camMovement = CamMovement::XYPan;
    camDistance = 100;
    fov = 11.5f;
    SetFovLimits(6, 30);
    slowdownSpeed = 4;
    bloomStrength = 0.5f;
}

void GameViewTechTree::SetCurrentInfo(ItemInfo* info) {
    currentInfo = info;
    OnInfoChanged.Raise(info);
}

void GameViewTechTree::Init() {
    if (HaveAlreadyInit()) return;
    tree = &object().Add<ItemTree>();
    GameView::Init();
}

void GameViewTechTree::PrepareForActivation() { tree->HideTilesNotInView(); }

void GameViewTechTree::SetStartPosition(ItemInfo* info) {
    CameraHandler& camera = *GameController::camHandler;
    if (info) {
        if (info->lifeTile) camera.PlaceAt(info->lifeTile->object().WorldPosition());
    } else if (lastCamPos) {
        camera.PlaceAt(*lastCamPos);
    } else {
        // At the next goal, with more of the way that led there than of the dark beyond.
        constexpr Vector3 BACK(-2.5f, 0, 0);
        const ItemInfo* goal = GetSuggestedPurchase(nullptr);
        const NodeBase* node = goal && goal->lifeTile ? goal->lifeTile.Get() : tree->GetNextTile();
        if (node) camera.PlaceAt(node->object().WorldPosition() + BACK);
    }
}

void GameViewTechTree::ModifyViewPosition(Vector2 delta) { GameController::camHandler->PanBy({delta, 0}); }

// The tree is seen from straight in front, whoever turned the camera.
void GameViewTechTree::OnFrame() {
    GameView::OnFrame();
    camMovement = CamMovement::XYPan;
    CameraHandler& camera = *GameController::camHandler;
    if (camera.GetRotation() != Vector3(0)) camera.SetRotation(Vector3(0));
}

}   // namespace game
