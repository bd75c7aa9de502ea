/*
 * Builds and drives the store row for one trophy. The registered template calls Build to create
 * the parts, and Init later ties them to an item, so the handlers and refreshes do nothing while
 * itemInfo is null. Calculator updates refresh the row's visibility, price and button, while a
 * change of language rewrites only the label. A purchase ends in UpdateView, which hides the row
 * once the trophy is owned.
 */
#include "simulations/rows/UITrophyItem.h"

#include "economy/Calculator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Layout.h"
#include "engine/scene/Template.h"
#include "items/ItemInfo.h"
#include "items/TrophyTexts.h"
#include "simulations/nodes/BarActions.h"
#include "text/CurrencyTexts.h"
#include "text/Localization.h"
#include "text/LocalizedUiText.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/kit/HoldToBuy.h"
#include "ui/kit/Look.h"
#include "ui/kit/UIButtonBase.h"

using namespace engine;

namespace game {

static const RegisterTemplate row("ui/UIStoreTrophyItem", [](SceneObject& parent) -> SceneObject& {
    return AddRect(parent, "row").object().Add<UITrophyItem>([](UITrophyItem& made) { made.Build(); }).object();
});

void UITrophyItem::Build() {
    constexpr float LENS = 48, BUTTON = 96, GAP = 8;
    object().Add<Image>().SetStyle(Look::RowGlass());
    object().Add<LayoutElement>().SetPreferredHeight(HEIGHT);

    lens = &Look::AddLens(object(), "map", nullptr, Look::HIGHLIGHT, LENS);
    lens->rect().PlaceAt(LEFT, {GAP, 0}, Vector2(LENS));
    Look::MakePressable(lens->object(), [this] { CenterOnTrophy(); });

    trophyName = &AddRect(object(), "name").object().Add<Label>();
    trophyName->SetStyle({.size = 12, .color = Look::TEXT, .anchor = TextAnchor::Middle});
    // Leaves 64 on the left (the lens of 48 and two gaps of 8) and 112 on the right (the button of
    // 96 and two gaps), so the label's box lies clear of both.
    trophyName->rect().Fill({.left = LENS + 2 * GAP, .right = BUTTON + 2 * GAP});

    btnBuy = BuyButton::Add(object(), "buy", [this] { buyItem(true); });
    RectOf(btnBuy.button->object()).PlaceAt(RIGHT, {-GAP, 0}, {BUTTON, 52});
}

void UITrophyItem::OnCreate() {
    Calculator::OnUpdate.Connect(this, [this] { UpdateView(); });
    localization().OnLanguageChanged.Connect(this, [this] { UpdateName(); });
}

void UITrophyItem::Init(BaseStore* setStore, ItemInfo& item) {
    UIItem::Init(setStore, item);
    object().name = "row " + item.type;
    btnBuy.button->object().name = "buy " + item.type;
    lens->object().name = "map " + item.type;
    // The icon has to stay the lens's first child, or the sprite would go to another object.
    lens->object().Child(0).Get<Image>()->SetSprite(item.icon());
    UpdateName();
    UpdateView();
}

void UITrophyItem::UpdateName() {
    if (!itemInfo) return;
    std::vector<std::string> lines;
    for (const Effect& effect : itemInfo->effects) lines.push_back(GetBeyondTrophyTooltip(effect));
    trophyName->SetText(fmt::format("<size=16>{}</size>\n{}", itemInfo->DisplayName(), fmt::join(lines, "\n")));
}

void UITrophyItem::UpdateView() {
    if (!itemInfo) return;
    object().SetActive(!itemInfo->locked() && !itemInfo->OwnsAnyAmountOf());
    UpdateCanAfford();
}

void UITrophyItem::UpdateCanAfford() {
    if (!itemInfo) return;
    canAfford = Calculator::CanPlayerAffordItem(*itemInfo);
    Cry price = Calculator::PriceOf(*itemInfo, 1);
    // A price of zero shows the word for unlocking instead of an amount.
    btnBuy.SetTexts("",
                    price.IsZero() ? LocalizedUiText::Get("w_unlock") : MakeReadableCry(price, {.omitsZeros = true}));
    btnBuy.Show(canAfford, Look::MAIN);
    btnBuy.button->Button()->SetInteractable(canAfford);
}

void UITrophyItem::buyItem(bool bPlaySound) {
    if (!itemInfo) return;
    ItemInfo& item = *itemInfo;
    // Reached only after a successful purchase with bPlaySound false; the row's own button passes
    // true.
    if (BarActions::BuyTrophy(item, bPlaySound) && !bPlaySound) HoldToBuy::PlaySound(false);
    // Selects the trophy even if the purchase failed.
    GameViewTechTree::SetCurrentInfo(&item);
    UpdateView();
}

void UITrophyItem::CenterOnTrophy() {
    if (itemInfo) BarActions::Focus(*itemInfo);
}

}   // namespace game
