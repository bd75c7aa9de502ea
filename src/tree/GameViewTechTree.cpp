#include "tree/GameViewTechTree.h"

#include "economy/Calculator.h"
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
    SetFovLimits(6, 45);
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

void GameViewTechTree::OnCreate() {
    Calculator::OnPurchase.Connect(this, [this](const Purchase& purchase) {
        if (IsActive() && purchase.ownedBefore == 0 && !purchase.inBackground) ShowWhatGrewFrom(*purchase.item);
    });
}

// What has become open by a purchase shall be seen: the view goes after it, as far as it must.
void GameViewTechTree::ShowWhatGrewFrom(const ItemInfo& item) {
    if (disableCamMovement) return;
    CameraHandler& camera = *GameController::camHandler;
    const Camera& eye = camera.cam();
    Rect seen{eye.ScreenToWorld({eye.PictureSize() * Vector2(0.12f, 0.16f), camera.CamDistance()}),
              eye.ScreenToWorld({eye.PictureSize() * Vector2(0.88f, 0.86f), camera.CamDistance()})};
    Vector2 way(0);
    for (const NodeBase* node : tree->WhatNeeds(item)) {
        if (node->itemInfo->locked() || node->itemInfo->OwnsAnyAmountOf()) continue;
        Vector2 place(node->itemInfo->position);
        Vector2 missing = place - glm::clamp(place, seen.min, seen.max);
        if (glm::length(missing) > glm::length(way)) way = missing;
    }
    if (way != Vector2(0) && glm::length(way) < seen.Width()) camera.PanTo(camera.GetRootPosition() + Vector3(way, 0), 0.5f);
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
    // Beyond what is known there is only night to get lost in.
    constexpr float MARGIN = 10;
    const Rect& known = tree->KnownArea();
    BoundsX = {known.min.x - MARGIN, known.max.x + MARGIN};
    BoundsZ = {known.min.y - MARGIN, known.max.y + MARGIN};
    CameraHandler& camera = *GameController::camHandler;
    if (camera.GetRotation() != Vector3(0)) camera.SetRotation(Vector3(0));
}

}   // namespace game
