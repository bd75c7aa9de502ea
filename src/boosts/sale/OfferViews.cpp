/*
 * Builds the views of special offers, in the store and in a panel of their own. Both take their
 * card from MakeButton, which lays out the picture, title, banner and items. The store's card is
 * made anew when the manager reports a change, and counts down a named timer in its own fixed
 * step. The panel's card gets no timer: the panel counts below it with TimeLeftOfSale and closes
 * itself at zero.
 */
#include "boosts/sale/OfferViews.h"

#include "boosts/rules/SpecialOfferManager.h"
#include "engine/canvas/Layout.h"
#include "engine/scene/Template.h"
#include "events/rules/EventSchedule.h"
#include "save/TimerManager.h"
#include "text/CurrencyTexts.h"
#include "text/DurationTexts.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Look.h"
#include "ui/kit/UISpriteResolver.h"

using namespace engine;

namespace game {

namespace {

using Offers = SpecialOfferManager;

TextCache<int> Countdown() {
    return TextCache<int>(
        [](int seconds) { return LocalizedUiText::Format("offer_time_left", Utility::FormatTimeSeconds(seconds)); });
}

// An item that KindOf doesn't know is left out without a message. A box becomes a button to its
// info window, another reward a line of text.
void AddItem(SceneObject& lines, const Offer& offer, const OfferItem& item) {
    std::optional<Reward::Kind> kind = KindOf(item.item);
    if (!kind) return;
    const Reward& reward = Reward::Of(*kind);
    std::string amount = FormatNumber(item.amt, "N0");
    if (reward.IsBox()) {
        std::string words = LocalizedUiText::Format(fmt::format("offer_{}", reward.word), Counted{item.amt, amount});
        // The action keeps a reference to the reward, so the object behind Reward::Of must outlive
        // the button.
        Look::AddPushInButton(lines, words, Look::DISMISS, [&reward] { Offers::OpenInfoWindow(reward.word); })
            .object()
            .name = "offer info";
        return;
    }
    bool isVaradodiz = *kind == Reward::Kind::Varadodiz;
    // With 500 to get and "300" crossed out, both numbers go into "offer_instead_of"; without a
    // crossed-out amount the line keeps its plain 500.
    if (isVaradodiz && !offer.crossedOutCubeAmt.empty())
        amount = LocalizedUiText::Format("offer_instead_of", amount, offer.crossedOutCubeAmt);
    // If the offer has nothing but Varadodiz, its picture shows them already.
    bool isInPicture = isVaradodiz && offer.offerItems.size() == 1;
    Look::AddName(lines, isInPicture ? amount : fmt::format("{} {}", reward.sign, amount));
}

const RegisterTemplate popup("ui/CanvasSpecialOffer", UISpecialOfferPopup::AddTo);

}   // namespace

// The two offers run on different clocks, a timer of TimerManager and the event server's time, so
// the caller must know which one it shows.
Duration TimeLeftOfSale(bool isFlashOffer) {
    if (isFlashOffer) return TimerManager::GetRemainingTime(Offers::CurFlashTimer());
    return Duration::Seconds(LteServer::GetTimeLeftInSeconds());
}

// -- The card

SpecialOfferButton& SpecialOfferButton::MakeButton(SceneObject& parent, const Offer& offer, std::string offerTimer) {
    SceneObject& card = Look::AddRow(parent, "offer", 18);
    card.Add<Image>().SetStyle(Look::RowGlass());
    card.Get<HorizontalLayout>()->SetPadding(Margins::All(14));
    Look::AddIcon(card, UISpriteResolver::Load(offer.offerIMG), 130);
    SceneObject& lines = Look::AddColumn(card, "contents", 6);
    lines.Add<LayoutElement>().SetFlexible({1, LayoutElement::UNSET});
    Look::Align(Look::AddTitle(lines, offer.itemID), TextAlign::Left);
    if (!offer.discountText.empty()) Look::AddName(lines, offer.discountText).SetColor(Look::HIGHLIGHT);
    for (const OfferItem& item : offer.offerItems) AddItem(lines, offer, item);
    return card.Add<SpecialOfferButton>([&](SpecialOfferButton& button) {
        if (!offerTimer.empty()) button.offerTime = Look::AddNote(lines, "");
        button.offerTimer = std::move(offerTimer);
        button.time = Countdown();
    });
}

void SpecialOfferButton::FollowCurrentOffer(SceneObject& page) {
    auto refresh = [&page] {
        // The old card is found by the name that MakeButton gives its row. If the two names
        // differed, each change would add one more card.
        if (SceneObject* old = page.FindChild("offer")) old->Destroy();
        const Offers& offers = Offers::GetInstance();
        if (!offers.offerActive) return;
        SpecialOfferButton& card = MakeButton(page, *offers.currentOffer, Offers::OFFER_TIMER);
        card.object().MoveToBack();
        if (!Offers::newOfferRevealed()) card.PlayRevealAnim();
    };
    Offers::OnCurrentOfferChanged.Connect(&page, refresh);
    // The event tells only of later changes, so an offer that is already on needs this first call.
    refresh();
}

void SpecialOfferButton::PlayRevealAnim() {
    object().SetScale(0.6f);
    ScaleTo(object(), 1, 0.5_s).Ease(OutBack).InRealTime();
    Shine(*Get<Image>(), 1.2_s).InRealTime();
    Offers::CheckNewOffer();
}

void SpecialOfferButton::OnFixedStep() {
    double left = TimerManager::GetRemainingTime(offerTimer).Seconds();
    // The fraction is cut off, so 59.9 seconds count as 59. At zero the last text stays until the
    // offer changes and the card is replaced.
    if (offerTime && left > 0) time.UpdateText(*offerTime, int(left));
}

// -- The panel

SceneObject& UISpecialOfferPopup::AddTo(SceneObject& layer) {
    const Offers& offers = Offers::GetInstance();
    auto& panel = AddPanel<UISpecialOfferPopup>(layer, "Special offer", 480);
    // Settled once, on opening: if both offers are on, the flash offer wins, and the panel keeps
    // to its time.
    panel.flashMode = offers.flashOfferActive;
    SceneObject& body = *panel.panel;
    Look::AddTitle(body, panel.flashMode ? "offer_flash_title" : "offer_event_end_title");
    SpecialOfferButton::MakeButton(body, panel.flashMode ? *offers.curFlashOffer : Offers::endOfEventOffer(), "");
    panel.txtTimer = Look::AddName(body, "");
    Look::Align(*panel.txtTimer, TextAlign::Center);
    panel.time = Countdown();
    Look::AddCloseButton(body, [&panel] { panel.ClosePanel(); });
    // Fills the empty countdown now instead of at the next fixed step.
    panel.OnFixedStep();
    return panel.object();
}

void UISpecialOfferPopup::OnFixedStep() {
    double left = TimeLeftOfSale(flashMode).Seconds();
    if (left > 0) time.UpdateText(*txtTimer, int(left));
    else ClosePanel();
}

}   // namespace game
