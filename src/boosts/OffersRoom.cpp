// Offers for money that a shop would show for a while. The game sells nothing for money, so none appears.

#include "boosts/offers/AdButton.h"
#include "boosts/offers/AdOffer.h"
#include "boosts/rules/SpecialOfferManager.h"
#include "boosts/sale/SaleButtons.h"
#include "core/Room.h"
#include "events/rules/EventRun.h"
#include "rewards/boxes/LootboxDetailUI.h"
#include "rewards/rules/LootboxInfo.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

static void ShowBox(const LootboxInfo& box, const std::string& titleTerm) {
    // The lambda keeps a reference to the box, not a copy, so the box must still exist when the
    // panel builds its contents.
    Template contents("box", [&box](SceneObject& panel) -> SceneObject& { return LootboxDetailUI::Add(panel, box); });
    ui().ShowDecisionPanel({.headerText = titleTerm,
                            .objParams = {{.made = contents}},
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

static void JoinButton(UIDecisionPanel& panel, UIButtonBase& button, const UIDecisionPanelButtonParams& request) {
    // Such a button leads on to something else, so the manager is given a way to close this panel
    // later. The panel may be gone by then, hence the checked reference.
    if (request.overrideButton) {
        SpecialOfferManager::SetPrevPanel([panel = Ref(panel)] {
            if (panel) panel->ClosePanel();
        });
    }
    if (request.adType != AdType::NONE) button.object().Add<UIZezAdButton>();
    // The colour decides, not the ad type: buttons in the premium or ad colour ignore stray
    // clicks, whatever they do.
    button.Button()->ignoresStrayClicks = request.color == Look::PREMIUM || request.color == AD_COLOR;
}

static void StartOffers(Simulation&) {
    // For a fresh event, the flash timer is reset before the manager switches to the simulation.
    if (EventRun::IsFresh()) SpecialOfferManager::ResetEventFlashTimer();
    SpecialOfferManager::GetInstance().SwitchSim();
}

static void AddToScreen(UIManager& screen) {
    UIDecisionPanel::OnButtonAdded.Connect(&screen, JoinButton);
    SpecialOfferManager::OnInfoWanted.Connect(&screen, ShowBox);
}

// The manager's step takes no time, so the seconds that the room receives are dropped.
static const RegisterRoom offersRoom("offers", {.start = StartOffers,
                                                .step = [](double) { SpecialOfferManager::GetInstance().Step(); },
                                                .end = SpecialOfferManager::End,
                                                .addToScreen = AddToScreen,
                                                .addToHud = [](Hud& hud) { SaleButton::AddTo(*hud.left); },
                                                .addToSettings = PromotionButton::AddTo});

}   // namespace game
