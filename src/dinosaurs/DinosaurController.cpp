#include "dinosaurs/DinosaurController.h"

#include "core/PlayerPrefsUtil.h"
#include "dinosaurs/RankStories.h"
#include "dinosaurs/rules/Dinosaurs.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "online/rules/telemetry/Analytics.h"
#include "presentation/audio/AudioController.h"
#include "rewards/boxes/LootBoxController.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanelParams.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

namespace {

Lasting<bool> hasPrestiged = false;   // makes the next start show the card for a prestige

void ShowIntroPanel(const char* text, const char* picture, std::function<void()> then) {
    ui().ShowDecisionPanel({.bodyText = text,
                            .spriteURL = picture,
                            .spriteHeight = 160,
                            .buttonParams = {{.color = Look::DISMISS,
                                              .text = "w_ok",
                                              .onButtonDown = std::move(then),
                                              .closePanelOnButtonDown = true}},
                            .pause = false});
}

// A player who leaves before the second panel, which tells how to begin, gets both the next time.
void GreetOnce() {
    constexpr const char* TOPIC = "greeting of the dinosaurs";
    if (PlayerPrefsUtil::GetInt("DinoRun") != 0) return;
    UnaskedPanels::TakeBack(TOPIC);
    auto greet = [] {
        ShowIntroPanel("d_enter_1", "sprites/ach/dino/skull_dotted", [] {
            ShowIntroPanel("d_enter_2", "sprites/ach/dino/ach_newbranch_square", {});
            Analytics::LogNewDinoGame();
            PlayerPrefsUtil::SetInt("DinoRun", 1);
        });
    };
    UnaskedPanels::Open(greet, TOPIC);
}

// The tree opens at its roots: nothing is left where the player was.
void EnterAnew() {
    UIManager::EnterLteScene();
    GameControllerBase::ForgetTreeCameras(SimulationOrigin::Dinosaurs);
}

}   // namespace

void LteController::OnCreate() {
    Dinosaurs::bIsLounge = bIsLounge;
    SideController::OnCreate();
}

void LteController::OnDestroy() {
    if (GameController::instance() == this) Dinosaurs::bIsLounge = false;
    SideController::OnDestroy();
}

void LteController::ShowStartView() {
    if (bIsLounge) {
        LoadView(GameViewID::GARDEN_DINOS);
        AudioController::getSingleton().PlayBgm("bgmLounge"_sound);
        return ComeOutOfTheDark();
    }
    Achievement::Mark("achievement_dinosaur");
    GreetOnce();
    StartRoutine(TellRestOfExtinction());
    SideController::ShowStartView();
    if (std::exchange(*hasPrestiged, false)) LootBoxController::GivePrestigeCard("d_mesozoic"_item->OwnedInt());
}

void LteController::ResetProgressDinoPrestage() {
    Dinosaurs::ResetProgressDinoPrestage();
    hasPrestiged = true;
    EnterAnew();
}

void LteController::ResetProgress() {
    Dinosaurs::ResetProgress();
    EnterAnew();
}

}   // namespace game
