#include "core/GameController.h"

#include "items/ItemLiterals.h"

namespace game {

GameView* GameController::GetView(GameViewID id) { return live ? live->GetView(id) : nullptr; }

void GameController::LoadView(GameViewID id, ItemInfo* info) {
    if (live) live->LoadView(id, info);
}

void GameController::CancelPendingViewLoad() {
    if (live) live->CancelPendingViewLoad();
}

void GameController::CenterMapOnItem(ItemInfo* item, bool setAsCurrentInfo) {
    if (live && item) live->CenterOn(*item, setAsCurrentInfo);
}

// The other simulations don't have the upgrade, and keep the speed that the main one has set.
void GameController::SetAutoBuySpeed() {
    if (const ItemInfo* upgrade = "a_buy_speed"_item.OrNull())
        autoBuyRate = upgrade->OwnsAnyAmountOf() ? FAST_AUTO_BUY : 0.1f;
}

}   // namespace game
