/*
 * Hangs a lens into a tree and ties its visibility to the player's rank or prestige. Once created,
 * the lens takes on a made-up item to have something to show, and a tap on the selected lens
 * changes the scene.
 */
#include "dinosaurs/LoungeDoor.h"

#include "dinosaurs/rules/Dinosaurs.h"
#include "game/TransitionUI.h"
#include "items/ItemInfo.h"
#include "ui/UIManager.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

namespace {

constexpr Vector3 PLACE(-4.4f, 4, 0);   // above the rank's medal

// A prestige sets the rank back to 1, so a prestige above 0 counts as well as rank 5.
bool KnowsTheValley() {
    constexpr int FROM_RANK = 5;
    return ItemInfo::GetCurrentRank() >= FROM_RANK || ItemInfo::GetPrestigeRank() > 0;
}

}   // namespace

void GotoLoungeSceneBtn::AddTo(SceneObject& tree) {
    SceneObject& door = tree.AddChild("Lounge");
    door.SetActive(false);
    door.SetPosition(PLACE);
    door.Add<GotoLoungeSceneBtn>();
    ShowWhile(door, KnowsTheValley);
}

// The lounge is no item, so the tree selects one that stands for it.
void GotoLoungeSceneBtn::OnCreate() {
    ItemInfo& standIn = ItemInfo::MakeSynthetic("w_architects_lounge");
    standIn.category = CategoryType::GAME_STATE;
    standIn.SetOwned(1);
    standIn.spriteReference = ItemSpriteReference::ZizuvidiVuvure("architects_lounge");
    Show(standIn, 0.85f, Color::Hex(0x4a3218), {0.08f, 12});
}

void GotoLoungeSceneBtn::OnTap(bool wasSelected) {
    // A tap during a transition is dropped, so that no second change of scene starts on top of the
    // first.
    if (!wasSelected || TransitionUI::IsUnderWay()) return;
    Dinosaurs::bIsLounge ? UIManager::EnterLteScene() : UIManager::EnterLoungeScene();
}

}   // namespace game
