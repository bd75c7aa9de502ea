#include "core/GameController.h"
#include "engine/render/Camera.h"
#include "hunts/hidden/HiddenThing.h"
#include "rewards/gifts/RewardFlight.h"
#include "stores/rules/Artifacts.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CameraHandler.h"
#include "tree/hud/BankGroupUI.h"
#include "ui/UIManager.h"
#include "ui/hud/HudShade.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

using enum HidingPlace::PrizeType;

// A keepsake brings its own name and picture.
HidingPlace::Prize Named(HidingPlace::Prize prize) {
    if (prize.prizeType == Riduvi) prize.currencyName = "w_reward_cube", prize.spriteUrl = "sprites/ui/cube";
    if (prize.prizeType == Logit) prize.currencyName = "w_reward_doobers", prize.spriteUrl = "sprites/ui/Logit";
    return prize;
}

// The icons fly from where the gift lay.
void CreateCryExplosion(const HidingPlace::Prize& prize, const Vector3& spot) {
    std::optional<Reward::Kind> kind = KindOf(prize.prizeType);
    if (!kind) return;
    Vector2 from(GameController::camHandler->cam().WorldToScreen(spot));
    CallLater(*ui().Popups, 0.3_s, [kind = *kind, amount = prize.prizeAmt, from] {
        LetFly(kind, amount, from, {.spawnDuration = 0.2_s, .arcStrength = 200});
    });
}

}   // namespace

Routine Christmas_Object_Controller::Collect(Hunt::Find) {
    HidingPlace::Prize prize = Named(place->prize.value_or(HidingPlace::Prize()));
    std::string text =
        LocalizedUiText::Format("item_holiday_prize", prize.prizeAmt, LocalizedUiText::Get(prize.currencyName));
    std::string use = prize.prizeType == Logit ? Artifacts::WhatLogitsAreFor() : "";
    if (!use.empty()) text += "\n\n" + use;
    bool isCubes = prize.prizeType == Riduvi;
    auto showInBank = BankGroupUI::Withhold(CurrencyType::PREMIUM, isCubes ? prize.prizeAmt : 0);
    ui().ShowDecisionPanel({.headerText = "item_holiday",
                            .bodyText = text,
                            .spriteURL = prize.spriteUrl,
                            .spriteHeight = 200,
                            .buttonParams = {{.color = Look::MAIN, .text = "d_collect", .placeInRow = true}},
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true,
                            .onDismiss = [=, spot = object().WorldPosition()] {
                                showInBank();
                                CreateCryExplosion(prize, spot);
                            }});
    co_return;
}

void Christmas_Event_Info::OnPointerClick(PointerEvent& event) {
    if (!event.IsPrimary() || HudShade::Covers(event.position)) return;
    ui().ShowDecisionPanel({.headerText = "item_holiday",
                            .bodyText = "item_holiday_desc",
                            .spriteURL = "sprites/altsheet/cube_gift_box_glow",
                            .spriteHeight = 70,
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

}   // namespace game
