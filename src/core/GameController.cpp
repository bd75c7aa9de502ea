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

// The other simulations don't have the upgrade, and keep the speed that the main one has set. Until it has, they are
// fast.
void GameController::SetAutoBuySpeed() {
    constexpr float USUAL = 0.1f, FAST = 0.018f;
    static engine::Lasting<bool> isSetByMain = false;
    if (const ItemInfo* upgrade = "a_buy_speed"_item.OrNull()) {
        autoBuyRate = upgrade->OwnsAnyAmountOf() ? FAST : USUAL;
        isSetByMain = true;
    } else if (!isSetByMain) {
        autoBuyRate = FAST;
    }
}

}   // namespace game
