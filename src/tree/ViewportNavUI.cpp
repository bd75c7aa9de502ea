#include "tree/ViewportNavUI.h"

#include "economy/Calculator.h"
#include "economy/PurchaseAdvice.h"
#include "game/GameController.h"
#include "ui/Look.h"

using namespace engine;

namespace game {

void ViewportNavUI::OnCreate() {
    struct Button {
        GameViewID view;
        const char *name, *icon;
    };
    for (const Button& button : {Button{GameViewID::EARTH, "Earth", "ui/icons/earth"}, {GameViewID::TREE, "Tree", "ui/icons/tree"}}) {
        GameViewID view = button.view;
        places.push_back({view, Look::AddIconButton(object(), button.name, engine::FindSprite(button.icon), [this, view] { GoTo(view); })});
    }
    GameController::OnViewChange.Connect(this, [this](GameViewID view) { OnViewChange(view); });
    Calculator::OnPurchase.Connect(this, [this](const Purchase& purchase) { lastPurchase = purchase.item; });
    OnViewChange(GameController::currentViewID);
}

void ViewportNavUI::GoTo(GameViewID view) {
    GameController& controller = *GameController::instance();
    controller.CancelPendingViewLoad();
    if (GameController::currentViewID != view) return controller.LoadView(view);
    if (view != GameViewID::TREE) return;
    lastPurchase = GetSuggestedPurchase(lastPurchase.Get());
    GameController::CenterMapOnItem(lastPurchase.Get(), true);
}

void ViewportNavUI::OnViewChange(GameViewID view) {
    for (Place& place : places) {
        if (place.button) place.button->SetTint(place.view == view ? WHITE : Color::Hex(0x8fa0ac));
    }
}

}   // namespace game
