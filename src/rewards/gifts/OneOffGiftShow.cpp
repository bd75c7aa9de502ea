/*
 * Shows the player what a one-off gift brought, without crediting it. ShowOneOffGift first drops
 * what the present view can't show, then either opens a panel or picks a starting point and lets
 * icons fly. Gifts for a bank go through CryExplosion, the others through LetFly.
 */
#include "rewards/gifts/OneOffGiftShow.h"
#include "core/GameController.h"
#include "engine/canvas/Pointers.h"
#include "engine/render/Screen.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "rewards/gifts/RewardFlight.h"
#include "rewards/rules/OneOffGifts.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

namespace {

void ExplainKnowledge() {
    ui().ShowDecisionPanel({.headerText = "idea_compiler_unlock",
                            .bodyText = LocalizedUiText::Format("idea_compiler_unlock_body", ideaBitText),
                            .sprite = FindInlineSprite(85),
                            .spriteHeight = 110,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true,
                            .enableButtonDelay = UIBasePanel::UNASKED_DELAY});
}

}   // namespace

void ShowOneOffGift(const ItemInfo& item, const OneOffGift& gift) {
    // Modules come from the shop, which opens in every view. Robots buy upgrades while the player is elsewhere.
    bool isModule = item.GetId().starts_with("store_");
    // This comes before the test for the compiler, so its panel too stays away outside the
    // ascension view.
    if (!isModule && GameController::currentViewID != GameViewID::ASCENSION) return;
    if (item.type == "a_ideabit_compiler"_id) return ExplainKnowledge();
    // It comes from the finger that pays, or else from the mouse.
    const PointerEvent *finger = pointers().Last(0), *mouse = pointers().Last(LEFT_BUTTON);
    // A finger counts only while it is pressed. The mouse counts even when released, and without
    // either the gift starts at the center.
    const PointerEvent* payer = finger && finger->pressed ? finger : mouse;
    Vector2 start = isModule || !payer ? screen().Center() : payer->position;
    const Reward& reward = Reward::Of(gift.kind);
    if (reward.GoesIntoBank()) {
        Cry amount;
        amount.SetField(reward.slot, gift.amount);
        // The icons number 120 whatever the amount is, whereas LetFly below gets one for each
        // whole unit.
        return ui().Popups->CryExplosion(amount, start, 120, false, {.arcStrength = 200});
    }
    LetFly(gift.kind, int(gift.amount), start, {.arcDuration = 0.8_s, .arcStrength = 150, .randomRadius = 20});
}

}   // namespace game
