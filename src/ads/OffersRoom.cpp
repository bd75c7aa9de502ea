// Offers that a shop would show for a while. The game has no shop, so none appears.

#include "ads/offers/UIZezAdButton.h"
#include "ads/rules/SpecialOfferManager.h"
#include "ads/sale/SaleButtons.h"
#include "core/Room.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"
#include "ui/panels/UIDecisionPanel.h"

namespace game {

static void JoinButton(UIDecisionPanel& panel, UIButtonBase& button, const UIDecisionPanelButtonParams& request) {
    // Remembers the panel that this button belongs to, so that
    // SpecialOfferManager::TryClosePrevPanel can close it later. A further such button replaces
    // the panel remembered before.
    if (request.overrideButton) SpecialOfferManager::SetPrevPanel(panel);
    if (request.adType != AdType::NONE) button.object().Add<UIZezAdButton>();
}

// Ties the offers to the stages of a run. Step drops the seconds it is given, and JoinButton is
// connected with the screen as its owner, so it hears of buttons on decision panels opened there.
static const RegisterRoom offersRoom(
    "offers", {.start = [](Simulation&) { SpecialOfferManager::GetInstance().SwitchSim(); },
               .step = [](double) { SpecialOfferManager::GetInstance().Step(); },
               .end = SpecialOfferManager::End,
               .addToScreen = [](UIManager& screen) { UIDecisionPanel::OnButtonAdded.Connect(&screen, JoinButton); },
               .addToHud = [](Hud& hud) { SaleButton::AddTo(*hud.left); },
               .addToSettings = PromotionButton::AddTo});

}   // namespace game
