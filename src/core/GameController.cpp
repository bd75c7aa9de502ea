#include "core/GameController.h"

#include "items/ItemLiterals.h"

namespace game {

GameView* GameController::GetView(GameViewID id) { return views ? views->GetView(id) : nullptr; }

void GameController::LoadView(GameViewID id, ItemInfo* info) {
    if (views) views->LoadView(id, info);
}

void GameController::CancelPendingViewLoad() {
    if (views) views->CancelPendingViewLoad();
}

void GameController::CenterMapOnItem(ItemInfo* item, bool setAsCurrentInfo) {
    if (views && item) views->CenterOn(*item, setAsCurrentInfo);
}

void GameController::SetAutoBuySpeed() {
    const ItemInfo* upgrade = "a_buy_speed"_item.OrNull();
    if (upgrade) autoBuyRate = upgrade->OwnsAnyAmountOf() ? 0.018f : 0.1f;
}

}   // namespace game
