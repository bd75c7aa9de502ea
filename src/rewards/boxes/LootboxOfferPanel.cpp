// The panel in which the player claims, buys or watches an ad for a box.

#include "boosts/rules/ADController.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/AdPrices.h"
#include "online/rules/telemetry/Analytics.h"
#include "presentation/audio/AudioController.h"
#include "rewards/boxes/LootBoxController.h"
#include "rewards/boxes/LootboxDetailUI.h"
#include "rewards/rules/LootboxInfo.h"
#include "rewards/rules/LootboxOffers.h"
#include "rewards/rules/Lootboxes.h"
#include "stores/cards/CardWidgets.h"
#include "text/CurrencyTexts.h"
#include "text/DurationTexts.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using Way = LootboxOffers::Way;
using Turn = LootboxOffers::Turn;
using Refusal = LootboxOffers::Refusal;

namespace {

bool IsAccepted(Refusal refusal) {
    if (refusal == Refusal::Busy) LogInfo("already in lootbox cutscene!");
    if (refusal == Refusal::Taken) AudioController::getSingleton().PlaySfx("locked"_sound);
    if (refusal == Refusal::TooDear) ui().ShowNotEnoughVaradodizPopup();
    return refusal == Refusal::None;
}

void Take(const LootboxInfo& box, Way way) {
    if (IsAccepted(LootboxOffers::Take(box, way)) && way.payment == Way::Varadodiz && box.IsFree())
        AudioController::getSingleton().PlaySfx("cubePassInfinitySpend"_sound);
}

// Whoever leaves the ad early gets the box all the same. If the period has ended meanwhile, the box counts as the first
// of the next period.
void WatchAdFor(const LootboxInfo& box) {
    if (!IsAccepted(LootboxOffers::Check(box, {Way::Ad, LootboxOffers::NextFreeBox()}))) return;
    auto take = [&box] { LootboxOffers::Take(box, {Way::Ad, LootboxOffers::NextFreeBox()}); };
    if (WatchAd(take, take)) Analytics::LogADShow(Analytics::OFFER_FREE_LOOTBOX);
}

// Whether the next reset may take from the player what they buy in the Beyond.
bool IsBeyondBeta() {
    APPLICATION_MODE mode = Constants::mode();
    return GameScene::IsBeyond() && (mode == APPLICATION_MODE::BETA || mode == APPLICATION_MODE::DEBUG);
}

void ShowBeyondBetaConfirmation(const LootboxInfo& box) {
    ui().ShowDecisionPanel(
        {.headerText = "lootbox_beta_header",
         .bodyText = "lootbox_beta_body",
         .sprite = FindSprite("sprites/ui/warning"),
         .spriteColor = Look::HIGHLIGHT,
         .buttonParams = {DismissButton("w_cancel"), AnswerButton(Look::PREMIUM, "lootbox_beta_continue",
                                                                  [&box] { Take(box, {Way::Varadodiz}); })}});
}

OfferButton ClaimButton(const LootboxInfo& box, Way way) {
    OfferButton button = OfferButton::Priced("claim", "d_claim", Look::MAIN, [&box, way] { Take(box, way); });
    button.params.height = 60;
    return button;
}

OfferButton BuyButton(const LootboxInfo& box) {
    std::string text = fmt::format("{}\n{} ×{}", CapitalizedTerm("w_open"), riduviText, box.purchaseCost);
    return OfferButton::Priced("buy", text, Look::PREMIUM, [&box] {
        if (IsBeyondBeta()) ShowBeyondBetaConfirmation(box);
        else Take(box, {Way::Varadodiz});
    });
}

// The period may end while the panel is open. So the panel has the buttons of all turns, and shows those that apply.
void OfferFreeBox(const LootboxInfo& box, UIDecisionPanelParams params) {
    params.footerText = "";
    UIDecisionPanel& panel = ShowOfferPanel(
        params, {ClaimButton(box, {Way::Nothing, Turn::First}),
                 OfferButton::ForVaradodiz("w_open", DoublePrice(),
                                           [&box] { Take(box, {Way::Varadodiz, LootboxOffers::NextFreeBox()}); }),
                 OfferButton::ForAd("w_open", [&box] { WatchAdFor(box); })});
    if (!LootboxOffers::IsNextAGift()) Analytics::LogOfferPanel(Analytics::OFFER_FREE_LOOTBOX);
    panel.footerText->object().MoveToFront();
    RefreshEvery(panel.object(), 0.1_s, [&panel] {
        if (panel.IsClosing()) return;
        bool isOver = LootboxOffers::NextFreeBox() == Turn::None;
        for (size_t i = 0; i < panel.buttons.size(); ++i)
            panel.buttons[i]->object().SetActive(!isOver && (i == 0) == LootboxOffers::IsNextAGift());
        panel.footerText->object().SetActive(isOver);
        if (isOver)
            panel.footerText->SetText(
                LocalizedUiText::Format("d_unlocks", Utility::FormatTimeSpan(LootboxOffers::TimeLeft())));
    });
}

}   // namespace

void LootBoxController::OfferLootbox(std::string_view id) {
    const LootboxInfo* box = Lootboxes::GetInfo(id);
    if (!box) return;
    auto details = [box](SceneObject& parent) -> SceneObject& { return LootboxDetailUI::Add(parent, *box); };
    UIDecisionPanelParams params{.headerText = LocalizedUiText::Format("lootbox_create_title", box->GetDisplayName()),
                                 .objParams = {Contents(details)}};
    if (LootboxOffers::GetLeaderboardPrizeCount(*box) > 0) {
        ShowOfferPanel(params, {ClaimButton(*box, {Way::Prize})});
    } else if (box->IsFree()) {
        params.OKOptionIndex = LootboxOffers::IsNextAGift() ? 0 : -1;
        OfferFreeBox(*box, params);
    } else {
        ShowOfferPanel(params, {BuyButton(*box)});
    }
}

}   // namespace game
