#pragma once

#include "ui/panels/UIDecisionPanelParams.h"

namespace game {

class UIDecisionPanel;

constexpr engine::Color AD_COLOR = engine::Color::Hex(0x3f7f26);

// Something that the player can have as it is, for Varadodiz, or for watching an ad:
//
//     ShowAdOffer({.name = "golden_asteroid",
//                  .panel = {.headerText = "s_golden_asteroid", .bodyText = body},
//                  .collect = {"d_collect", [=] { Pay(prize); }},
//                  .buy = {forOneCube, [=] { Pay(prize * 4); }},
//                  .price = SinglePrice(),
//                  .watch = {forFree, [=] { Pay(prize * 4); }},
//                  .onClosedEarly = [=] { Pay(prize); }});
//
// At most one outcome is paid, and the game is saved with it. An ad's outcome comes when the panel and perhaps the
// caller are gone, so these functions hold values and Refs only.
struct AdOffer {
    struct Choice {
        std::string text{};   // the button's text, as a term or as it stands; without a text there is no button
        std::function<void()> pay{};
    };

    std::string name{};              // the offer's name for telemetry
    UIDecisionPanelParams panel{};   // texts, picture and ways out; the buttons are added
    Choice collect{};
    Choice buy{};
    int price = 0;   // in Varadodiz
    Choice watch{};
    std::function<void()> onClosedEarly{};   // the ad began, and was closed before its end or failed
    bool paysWithoutAd = false;              // a player who can't be shown an ad gets what `onClosedEarly` pays

    std::function<void()> onAdBegun{};   // runs when the ad begins, for what is paid before it
    std::string premiumName{};           // telemetry's name for paying; `name` and "_premium" if empty
    std::string spendAction{};           // telemetry's name for what the Varadodiz went to; `name` if empty
    bool staysOpen = false;              // the offer can be taken again and again, until somebody closes the panel
};

// The texts of the two buttons: the caller's words, and below them the price or "free".
std::string ForVaradodiz(const std::string& words, int price);
std::string ForAnAd(const std::string& words);

// The buttons are named "collect", "buy" and "watch".
UIDecisionPanel* ShowAdOffer(AdOffer offer);

}   // namespace game
