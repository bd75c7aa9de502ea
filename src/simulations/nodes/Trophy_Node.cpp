/*
 * Shows an item that is bought once and handles its purchase. SideNode's refresh asks
 * StateOfItem() whether and how the trophy appears, then Show() turns that state into the content
 * of the face. A tap on a locked trophy can lead to the store item it needs; on others the first
 * tap selects and a later one buys.
 */
#include "simulations/nodes/Trophy_Node.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/scene/Template.h"
#include "items/ItemLiterals.h"
#include "items/ItemSearches.h"
#include "simulations/nodes/BarActions.h"
#include "stores/artifacts/ArtifactConfirmation.h"
#include "stores/rules/Artifacts.h"
#include "tree/nodes/TileFace.h"
#include "tree/nodes/TileFigure.h"
#include "tree/nodes/TrophyMarble.h"
#include "tree/views/TreeSky.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

static SceneObject& MakeTrophy(SceneObject& tree) { return tree.AddChild("trophy").Add<Trophy_Node>().object(); }
// Both names lead to the same maker; Build() tells events apart by the scene.
static const RegisterTemplate TROPHY_TEMPLATES[] = {{"nodes/TrophyNode", MakeTrophy},
                                                    {"nodes/LteTrophyNode", MakeTrophy}};

void Trophy_Node::Build() {
    face = &body->Add<TileFace>([](TileFace& added) { added.order = 2; });
    face->TakeTapsOnWords(true);
    figure = TileFigure::AddTo(*body, *itemInfo);
    // Only a trophy without a figure of its own gets a pollen or a marble.
    if (figure) return;
    if (GameScene::IsEventScene()) body->Add<Trophy_Node_Pollen>();
    else body->Add<TrophyMarble>();
}

Trophy_Node::NodeState Trophy_Node::nodeState() const {
    if (itemInfo->locked()) return NodeState::GLITCHED;
    return itemInfo->OwnsAnyAmountOf() ? NodeState::UNLOCKED : NodeState::UNLOCKABLE;
}

// A player who hasn't met the store of logits doesn't see the trophies of the dinosaurs and the Beyond.
TileState Trophy_Node::StateOfItem() const {
    const ItemInfo& item = *itemInfo;
    if (GameScene::IsEventScene()) return SideNode::StateOfItem();
    // With 4 dinosaur ranks in total the volcano is still hidden, with 5 it may appear.
    bool isTooEarly = item.type == "d_volcano"_id && ItemInfo::GetTotalDinoRanks() < ExtinctionArtifactPreviewRank;
    if (!Artifacts::AreLogitsUnlocked() || isTooEarly) return TileState::Hidden;
    // A locked trophy that waits for something from a store is shown even where the base class
    // would hide it, so that a tap can lead there.
    return item.locked() && !GetStoreReqs(item).empty() ? TileState::ToCome : SideNode::StateOfItem();
}

void Trophy_Node::Show() {
    const ItemInfo& item = *itemInfo;
    // `state` is fresh here, since Refresh() sets it just before it calls Show().
    bool isForSale = nodeState() == NodeState::UNLOCKABLE, canPay = state == TileState::CanBeBought;
    TileFace::Content content{.state = state,
                              .isSelected = IsCurrentInfo(),
                              .canPay = canPay,
                              .detail = detail,
                              .radius = radius,
                              .nameRoom = nameRoom,
                              .icon = figure ? nullptr : item.icon(),
                              .showsFigure = figure != nullptr,
                              .glass = GlassAt(item.position)};
    if (HasWords()) content.name = item.DisplayName();
    if (HasWords() && isForSale)
        content.price = price.GetReadable({Calculator::PriceOf(item, 1), {.omitsZeros = true}});
    face->SetContent(std::move(content));
    ShowButtons(isForSale, canPay, false);
}

bool Trophy_Node::TileClick(bool, bool bSound) {
    ItemInfo& item = *itemInfo;
    if (nodeState() == NodeState::GLITCHED) {
        std::vector<ItemInfo*> sold = GetStoreReqs(item);
        // Of several missing store items the last one is offered. Without any, the tap does
        // nothing, and in neither case is the node selected.
        if (Artifacts::AreLogitsUnlocked() && !sold.empty()) ShowConfirmationMenu(*sold.back());
        return false;
    }
    // What the player can't pay yet stays silent.
    bool hasBought = IsCurrentInfo() && Calculator::CanPlayerAffordItem(item) && BarActions::BuyTrophy(item, bSound);
    SetAsActiveNode();
    Refresh();
    return hasBought;
}

void Trophy_Node::OnBuySuccess() {
    Refresh();
    // An inactive node still takes on its new state, but sends no light and no burst.
    if (!IsActive()) return;
    SendLight();
    BurstAt(object(), Look::HIGHLIGHT, 36, radius);
}

}   // namespace game
