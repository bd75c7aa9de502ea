/*
 * Provides the parts that card and box screens have in common: a rarity plate, a bar of copies,
 * centred texts and rows, and panels with offers. A widget is built once by its Add function and
 * then filled by Refresh or Show. For an offer, callers make OfferButton values and hand them to
 * ShowOfferPanel with the panel's parameters, where Contents wraps the function that builds the
 * body. The color of a button also carries meaning there, since it tells which one spends
 * Varadodiz.
 */
#include "stores/cards/CardWidgets.h"

#include "boosts/offers/AdOffer.h"
#include "core/ConstantColors.h"
#include "items/ItemCards.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using namespace Constants;

CardRarityUI& CardRarityUI::Add(SceneObject& parent) {
    SceneObject& plate = AddRect(parent, "rarity").object();
    plate.Add<PileLayout>().SetPadding({.left = 6, .right = 6, .top = 2, .bottom = 2});
    return plate.Add<CardRarityUI>([&](CardRarityUI& rarity) {
        rarity.bg = &plate.Add<Image>();
        rarity.bg->SetStyle({.radius = Look::CHIP_RADIUS});
        rarity.label = &Look::AddPlain(plate, 12, WHITE, true);
        Look::KeepToOneLine(*rarity.label, Look::SMALLEST_SIZE);
    });
}

void CardRarityUI::Refresh(const ItemInfo& card) {
    auto show = [this](const Color& ground, const Color& ink, const char* term) {
        bg->SetColor(ground);
        label->SetColor(ink);
        label->SetText(CapitalizedTerm(term));
    };
    // The first match wins, so a historic card that is also rare reads "d_rare". Other historic
    // cards borrow the rare colors but keep a word of their own.
    if (IsEpic(card)) show(COLOR_EPIC, COLOR_EPIC_TEXT, "d_epic");
    else if (IsRare(card)) show(COLOR_RARE, COLOR_RARE_TEXT, "d_rare");
    else if (card.ContainsMetaTag(MetaTag::BEYOND_HISTORIC)) show(COLOR_RARE, COLOR_RARE_TEXT, "w_research");
    else show(COLOR_COMMON, COLOR_COMMON_TEXT, "d_common");
}

CopiesBar CopiesBar::Add(SceneObject& parent, float height) {
    Image& track = AddRect(parent, "copies").object().Add<Image>();
    track.SetStyle({.top = Look::NIGHT, .bottom = Look::NIGHT, .radius = height, .border = Look::NOTE.WithAlpha(0.3f)});
    track.object().Add<LayoutElement>().SetPreferredHeight(height).SetFlexible({1, 0});
    // The struct holds just two pointers. A copy of it drives the same widgets, and is of no use
    // once they are gone.
    CopiesBar bar;
    bar.fill = &AddRect(track, "fill").Fill(Margins::All(1)).object().Add<Image>();
    // The bar stays dark enough for the words on it.
    bar.fill->SetStyle({.top = WHITE.Times(0.62f), .bottom = WHITE.Times(0.45f), .radius = height});
    // The text takes a little over half of the height, but is never smaller than 12: a bar of 26
    // gets 26 × 0.54 = 14.04, while one of 18 would get 9.72 and so gets 12.
    bar.label = &Look::AddPlain(track.object(), std::max(12.f, height * 0.54f), WHITE, true);
    Look::Align(*bar.label, TextAlign::Center);
    return bar;
}

// The part runs from 0 for an empty bar to 1 for a full one.
void CopiesBar::Show(float part, const Color& color, const std::string& text, const Color& textColor) const {
    fill->SetFillAmount(part);
    fill->SetColor(color);
    label->SetText(text);
    label->SetColor(textColor);
}

Label& AddCenteredText(SceneObject& parent, const std::string& text, float size, const Color& color) {
    Label& label = size >= Look::TITLE_SIZE ? Look::AddTitle(parent, text) : Look::AddText(parent, text);
    // Starts from the label's own style, so that whatever isn't set here stays as the title or
    // text had it.
    TextStyle style = label.Style();
    style.align = TextAlign::Center;
    style.size = size;
    style.color = color;
    label.SetStyle(style);
    label.takesPointer = false;
    return label;
}

SceneObject& AddCenteredRow(SceneObject& parent, std::string name, float spacing) {
    SceneObject& row = Look::AddRow(parent, std::move(name), spacing);
    row.Get<HorizontalLayout>()->SetAlignment(CENTER);
    return row;
}

std::string CapitalizedTerm(std::string_view term) {
    return LocalizedCase::CapitalizeFirstLocalized(LocalizedUiText::Get(term));
}

OfferButton OfferButton::Priced(std::string name, const std::string& text, const Color& color,
                                std::function<void()> action) {
    return {std::move(name),
            {.color = color,
             .text = text,
             .onButtonDown = std::move(action),
             .closePanelOnButtonDown = true,
             .placeInRow = true,
             .height = 80,
             .timeBetweenClicks = -1}};
}

OfferButton OfferButton::ForVaradodiz(std::string_view term, int price, std::function<void()> action) {
    // Without "game::" the name would find this static member instead of the free function that
    // adds the price. The PREMIUM color is also the mark by which ShowOfferPanel knows the button.
    return Priced("buy", game::ForVaradodiz(CapitalizedTerm(term), price), Look::PREMIUM, std::move(action));
}

OfferButton OfferButton::ForAd(std::string_view term, std::function<void()> action) {
    OfferButton button = Priced("watch", ForAnAd(CapitalizedTerm(term)), AD_COLOR, std::move(action));
    button.params.adType = AdType::REWARD;
    return button;
}

UIDecisionPanel& ShowOfferPanel(UIDecisionPanelParams params, const std::vector<OfferButton>& buttons) {
    params.pause = false;
    params.showCloseButton = params.dismissOnBackgroundTouch = true;
    // The buttons are added behind any that params already holds. The indices used below match
    // only if the caller left buttonParams empty.
    for (const OfferButton& button : buttons) params.buttonParams.push_back(button.params);
    // Enter and a controller's confirm spend no Varadodiz unasked.
    auto first = size_t(params.OKOptionIndex);
    if (first < buttons.size() && buttons[first].params.color == Look::PREMIUM) params.OKOptionIndex = -1;
    UIDecisionPanel& panel = *ui().ShowDecisionPanel(params);
    // The names can be given only now, because the button objects don't exist before the panel
    // does.
    for (size_t i = 0; i < buttons.size(); ++i) panel.buttons[i]->object().name = buttons[i].name;
    return panel;
}

UIDecisionPanelObjectParams Contents(std::function<SceneObject&(SceneObject&)> build) {
    return {.made = Template("contents", std::move(build))};
}

}   // namespace game
