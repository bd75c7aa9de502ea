/*
 * Makes one button for each destination and keeps them in step with the present view, with what is
 * open and with what can be bought. Buttons and DESTINATIONS share their index, which Invite and
 * Refresh rely on. Twice a second the suggested purchase is checked, and the tree's button
 * breathes if it can be paid while another view is shown. Pressing a button loads its view, or
 * acts within the view if it is already there.
 */
#include "tree/ViewportNavUI.h"

#include "automation/AutomationManager.h"
#include "economy/Calculator.h"
#include "economy/PurchaseAdvice.h"
#include "engine/base/Clocks.h"
#include "game/GameController.h"
#include "items/ItemLiterals.h"
#include "presentation/CameraHandlerTarget.h"
#include "presentation/CameraReticule.h"
#include "ui/BankGroupUI.h"
#include "ui/Look.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

bool IsThereAWorld() { return !Calculator::isAscending; }

struct Destination {
    GameViewID view;
    const char *name, *icon;
    bool (*isOpen)();
};
constexpr Destination DESTINATIONS[] = {
    {GameViewID::EARTH, "Earth", "ui/icons/earth", IsThereAWorld},
    {GameViewID::TREE, "Tree", "ui/icons/tree", IsThereAWorld},
    {GameViewID::ASCENSION, "Engine", "ui/icons/engine", [] { return "a_ascension"_item->OwnsAnyAmountOf(); }},
};

}   // namespace

void ViewportNavUI::OnCreate() {
    for (const Destination& place : DESTINATIONS) {
        buttons.push_back(Look::AddPlaceButton(object(), place.name, engine::FindSprite(place.icon),
                                               [this, view = place.view] { GoTo(view); }));
    }
    GameController::OnViewChange.Connect(this, [this](GameViewID) { Refresh(); });
    BankGroupUI::OnRealityEngineWanted.Connect(this, [this] { GoTo(GameViewID::ASCENSION); });
    Calculator::OnPurchase.Connect(this, [this](const Purchase& purchase) {
        lastPurchase = purchase.item;
        // Only the first one of an item can open a place, such as the engine, so later purchases
        // need no refresh.
        if (purchase.ownedBefore == 0) Refresh();
    });
    Refresh();
}

// Whoever looks elsewhere is told, quietly, that the tree has something for them.
void ViewportNavUI::OnFixedStep() {
    constexpr double LOOK_EVERY = 0.5;
    untilLook -= Clocks::FIXED_STEP;
    if (untilLook > 0) return;
    untilLook = LOOK_EVERY;
    // On the tree itself there is no goal, which also ends an invitation that was running.
    const ItemInfo* goal = GameController::currentViewID == GameViewID::TREE ? nullptr : GetSuggestedPurchase(nullptr);
    Invite(goal && Calculator::CanPlayerAffordItem(*goal));
}

void ViewportNavUI::Invite(bool nowInviting) {
    // Without this, the breathing would start over at each check, every half second.
    if (std::exchange(isInviting, nowInviting) == nowInviting) return;
    auto tree = std::ranges::find(DESTINATIONS, GameViewID::TREE, &Destination::view);
    SceneObject& button = buttons[size_t(tree - DESTINATIONS)]->object();
    breathing = isInviting ? ScaleTo(button, 1.12f, 1_s).Ease(InOutSine).PingPong() : ScaleTo(button, 1, 0.3_s);
    Refresh();
}

void ViewportNavUI::GoTo(GameViewID view) {
    GameController& controller = *GameController::instance();
    // A load that still waits is dropped even if the wanted view is the present one, so the last
    // press wins.
    controller.CancelPendingViewLoad();
    if (GameController::currentViewID != view) return controller.LoadView(view);
    // In the automation buy mode, the first press on the tree's button just ends that mode and
    // leaves the camera alone.
    if (view == GameViewID::TREE && std::exchange(AutomationManager::isAutomationBuyModeOn, false)) return;
    // Who looks at a part of it sees the whole again.
    if (ui().reticule->Target()) DoCancelSelectionHelper();
    if (view != GameViewID::TREE) return;
    // The last purchase is where the search for a suggestion starts. The answer takes its place,
    // so the next press starts from there.
    lastPurchase = GetSuggestedPurchase(lastPurchase.Get());
    GameController::CenterMapOnItem(lastPurchase.Get(), true);
}

void ViewportNavUI::Refresh() {
    for (size_t i = 0; i < buttons.size(); ++i) {
        if (!buttons[i]) continue;
        const Destination& place = DESTINATIONS[i];
        buttons[i]->object().SetActive(place.isOpen());
        bool isHere = place.view == GameController::currentViewID;
        buttons[i]->SetActiveMenuItem(isHere);
        if (isInviting && !isHere && place.view == GameViewID::TREE) buttons[i]->sign->SetColor(Look::AFFORDABLE);
    }
}

}   // namespace game
