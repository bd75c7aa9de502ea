/*
 * Puts a small lens with a round tap area on a node and, on a primary click, raises an event that
 * carries the item of the lens. Refresh has to supply that item first, since a click without one
 * does nothing.
 */
#include "tree/nodes/NodeZoomButton.h"

#include "core/GameScene.h"
#include "engine/physics/Collider.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Renderer.h"
#include "items/ItemLiterals.h"
#include "tree/cards/UIToolTip.h"
#include "tree/nodes/NodeBase.h"
#include "tree/photo/PhotoManager.h"

using namespace engine;

namespace game {

void NodeZoomButton::OnCreate() {
    constexpr float RADIUS = 0.42f;
    constexpr int ABOVE_TILES = 6;   // so the lens is drawn later than the faces of nodes, their rings and their words
    object().Add<CircleCollider>([](CircleCollider& collider) { collider.radius = RADIUS; });
    object().Add<SpriteRenderer>([](SpriteRenderer& lens) {
        lens.order = ABOVE_TILES;
        lens.SetSprite(FindSprite("ui/icons/search"));
        lens.SetSize(Vector2(RADIUS * 1.4f));
    });
}

// The item is kept even if the lens stays hidden. Without a node the last test fails and the
// object is switched off, so callers that pass none must call Show after this.
void NodeZoomButton::Refresh(ItemInfo& newInfo, const NodeBase* node) {
    info = newInfo;
    bool isOpen = GameScene::IsMainSim() && "a_ascension"_item->OwnsAnyAmountOf() && newInfo.IsGenerator();
    object().SetActive(isOpen && newInfo.OwnsAnyAmountOf() && node && node->IsCurrentInfo());
}

void NodeZoomButton::OnPointerClick(PointerEvent& event) {
    // While the photo mode is loaded, clicks on the lens are ignored.
    if (event.IsPrimary() && info && !PhotoManager::IsLoaded()) UIToolTip::OnShowMoreDetails.Raise(*info);
}

}   // namespace game
