#include "support/looks/InTheWay.h"

#include <gtest/gtest.h>

#include "core/GameController.h"
#include "support/looks/WellDrawn.h"
#include "support/looks/WithoutMarkup.h"
#include "tree/gardens/reveal/UINewLifeController.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

// No panel opens by itself over what is still being told.
static void ExpectToBeRead(const UIBasePanel& unasked) {
    for (const UIPopup* popup : ui().object().GetAllInChildren<UIPopup>()) {
        std::string words = WithoutMarkup(popup->text->Text());
        // These begin with the icon of their currency. "2X!" stands beside the sum of a lucky tap, also of a nanobot's.
        bool isSum = words.empty() || words[0] == '<' || words == "2X!";
        EXPECT_TRUE(isSum || AlphaOf(popup->object()) < 0.5f)
            << unasked.object().name << " opens by itself over \"" << words << "\"";
    }
}

static bool IsHudSeen() {
    return ui().hud && ui().hudCanvasGroup && ui().hud->GetState() != HudState::Unloaded &&
           AlphaOf(ui().hudCanvasGroup->object()) > 0.5f;
}

void ExpectNothingInTheWay() {
    if (!GameController::UI || testing::Test::HasFailure()) return;   // one message is enough
    const UINewLifeController* card = UINewLifeController::newLifeInstance.Get();
    bool isLifeSeen = card && !card->isComplete && !card->hasOwnBackdrop;
    EXPECT_FALSE(isLifeSeen && IsHudSeen()) << "the HUD stands over new life";
    static engine::Lasting<engine::Ref<const UIBasePanel>> unasked;
    const UIBasePanel* panel = UIBasePanel::ActivePanel();
    if (BeginsByItself()) *unasked = panel;
    if (panel && panel == *unasked) ExpectToBeRead(*panel);
}

}   // namespace game
