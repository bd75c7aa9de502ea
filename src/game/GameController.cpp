/*
 * Passes calls on to the running controller through live; while there is none they do nothing, or
 * return a null view, so callers needn't ask first. Beside that it builds the panel that asks
 * about leaving, and sets the pace at which a held tile buys.
 */
#include "core/GameController.h"

#include "engine/system/Application.h"
#include "game/GameControllerBase.h"
#include "items/ItemLiterals.h"
#include "tree/nodes/LifeTile.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

GameView* GameController::GetView(GameViewID id) { return live ? live->GetView(id) : nullptr; }

void GameController::LoadView(GameViewID id, ItemInfo* info) {
    if (live) live->LoadView(id, info);
}

void GameController::CancelPendingViewLoad() {
    if (live) live->CancelPendingViewLoad();
}

void GameController::CenterMapOnItem(ItemInfo* item, bool setAsCurrentInfo) {
    if (!live || !item || !item->lifeTile) return;
    LoadView(item->category == CategoryType::ASCENSION ? GameViewID::ASCENSION : GameViewID::TREE, item);
    if (setAsCurrentInfo) SelectItem(*item);
}

void GameController::ShowExitGame() {
    // Static, so it outlives the call: as long as it finds a panel, asking again adds no second
    // one.
    static Ref<UIDecisionPanel> open;
    if (open) return;
    open = ui().ShowDecisionPanel(
        {.headerText = "w_exit_game",
         .bodyText = "w_exit_msg",
         .spriteURL = "sprites/altsheet/goodbye",
         .buttonParams =
             {{.color = Look::BAD, .text = "w_exit", .onButtonDown = [] { application().Leave(); }, .placeInRow = true},
              DismissButton()},
         .showCloseButton = true,
         .dismissOnBackgroundTouch = true});
}

void GameController::SetAutoBuySpeed() {
    const ItemInfo* upgrade = "a_buy_speed"_item.OrNull();
    // Owned gives 0.018 and not owned 0.1, a wait more than five times as long. If there is no
    // such item, the rate stays as it was.
    if (upgrade) LifeTile::autoBuyRate = upgrade->OwnsAnyAmountOf() ? 0.018f : 0.1f;
}

}   // namespace game
