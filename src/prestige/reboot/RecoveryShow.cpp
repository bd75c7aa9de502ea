#include "prestige/reboot/RecoveryShow.h"
#include "economy/Calculator.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "game/Preloader.h"
#include "game/TransitionUI.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "save/SaveSystem.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

// On the first visit the player is told what this place is for.
static void Introduce() {
    ItemInfo& seen = *"re_first_reboot_started"_item;
    if (seen.OwnsAnyAmountOf()) return;
    seen.SetOwned(1);
    SaveSystem::QueueSave();
    Cry inBank;
    inBank.d = Calculator::bank().d;
    ui().ShowDecisionPanel({.headerText = "engine_welcome",
                            .bodyText = LocalizedUiText::Format("engine_welcome_body", MakeReadableCry(inBank)),
                            .sprite = FindSprite("ui/icons/engine"),
                            .spriteHeight = 90,
                            .buttonParams = {{.color = Look::MAIN, .text = "w_letsgo"}},
                            .pause = false});
}

Routine StartRecoveryCR(Cry pay) {
    co_await Until{[] { return Preloader::bLoadComplete && !TransitionUI::IsUnderWay(); }};
    for (CurrencyType type : {CurrencyType::ENTROPYBIT, CurrencyType::IDEABIT}) {
        constexpr double MOST = 50;
        int icons = int(std::min(pay.GetField(SlotOf(type)).ToDouble(), MOST));
        if (icons == 0) continue;
        AudioController::getSingleton().PlaySfx("moneyTransfer", 0.8f);
        ui().Popups->CurrencyExplosion(type, icons, screen().Center(), {.arcStrength = 200, .randomRadius = 60});
    }
    co_await 1.8_s;
    Introduce();
}

}   // namespace game
