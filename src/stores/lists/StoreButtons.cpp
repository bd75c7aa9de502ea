#include "stores/lists/StoreButtons.h"

#include "core/GameController.h"
#include "core/PlayerPrefsUtil.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "economy/PurchaseOrder.h"
#include "stores/rules/GeneratorList.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

namespace Texts = LocalizedUiText;

// A flat button with a word on it, which its component writes.
static Label& AddWordButton(SceneObject& parent, const char* name, float width) {
    UIToggleButton& button = Look::AddTab(parent, name, nullptr, nullptr);
    constexpr Color FACE = Look::LIFE.WithAlpha(0.15f);
    button.face->SetStyle(
        {.top = FACE, .bottom = FACE, .radius = Look::CHIP_RADIUS, .border = Look::LIFE.WithAlpha(0.35f)});
    button.sign->SetColor(Look::LIFE);
    button.Get<LayoutElement>()->SetMin({width, 32}).SetPreferred({width, 32});
    auto& label = static_cast<Label&>(*button.sign);
    Look::KeepToOneLine(label);
    RectOf(label.object()).Fill({.left = 4, .right = 4});
    return label;
}

// -- How many at once

BtnPurchaseOrder& BtnPurchaseOrder::Add(SceneObject& parent) {
    Label& label = AddWordButton(parent, "purchase order", 66);
    UIButtonBase& button = *label.object().GetInParents<UIButtonBase>(Inactive::Include);
    button.onButtonDown = NextPurchaseOrderAmount;
    AddHoverName(button.object(), [] {
        bool fillsTens = Calculator::purchaseOrder() == PurchaseOrder::Next && !RunningTraits().bars.haveRanks;
        return Texts::Get(fillsTens ? "purchase_quantity_round_hint" : "purchase_quantity_hint");
    });
    return button.object().Add<BtnPurchaseOrder>([&](BtnPurchaseOrder& made) { made.txt = label; });
}

void BtnPurchaseOrder::NextPurchaseOrderAmount() {
    ChooseNextPurchaseOrder();
    GameController::OnItemBought.Raise();
}

void BtnPurchaseOrder::OnCreate() {
    Calculator::OnUpdate.Connect(this, [this] { UpdateText(); });
    localization().OnLanguageChanged.Connect(this, [this] { UpdateText(); });
    UpdateText();
}

void BtnPurchaseOrder::UpdateText() {
    PurchaseOrder order = Calculator::purchaseOrder();
    const char* round = RunningTraits().bars.haveRanks ? "purchase_quantity_rank" : "purchase_quantity_round";
    Look::SetTerm(*txt, order == PurchaseOrder::Most   ? "purchase_quantity_max"
                        : order == PurchaseOrder::Next ? round
                                                       : Texts::Format("purchase_quantity_count", int(order)));
}

// -- The order of generators

BtnSortGenerators& BtnSortGenerators::Add(SceneObject& parent) {
    UIToggleButton& button = Look::AddTab(parent, "sort generators", FindSprite("sprites/ui/two-coins_1"), nullptr);
    button.Get<LayoutElement>()->SetMin({36, 32}).SetPreferred({36, 32});
    AddHoverName(button.object(), "w_valuesort");
    auto& made = button.object().Add<BtnSortGenerators>();
    button.onButtonDown = [&made] { made.NextSortType(); };
    ShowWhile(button.object(), GeneratorList::IsValueSortUnlocked);
    return made;
}

void BtnSortGenerators::UpdateText() {
    Get<UIToggleButton>()->SetActiveMenuItem(GeneratorList::Life().SortType() == GenSortType::Value);
}

void BtnSortGenerators::NextSortType() {
    GeneratorList::NextSortType();
    UpdateText();
    if (PlayerPrefsUtil::GetInt("ValueTut") > 0) return;
    PlayerPrefsUtil::SetInt("ValueTut", 1);
    ui().ShowDecisionPanel(
        {.headerText = "w_valuesort",
         .bodyText = "w_valuesort_desc",
         .spriteURL = "sprites/ui/two-coins_1",
         .spriteHeight = 125,
         .buttonParams = {{.color = Look::DISMISS, .text = "w_close", .height = 50, .pushInButton = true}},
         .pause = false});
}

// -- The order of cards

BtnSortCards& BtnSortCards::Add(SceneObject& parent, CardSortType first, std::function<void(CardSortType)> sort) {
    Label& label = AddWordButton(parent, "sort cards", 92);
    UIButtonBase& button = *label.object().GetInParents<UIButtonBase>(Inactive::Include);
    return button.object().Add<BtnSortCards>([&](BtnSortCards& made) {
        made.type = first;
        made.sort = std::move(sort);
        made.txt = label;
        button.onButtonDown = [&made] { made.NextSortType(); };
    });
}

void BtnSortCards::OnCreate() {
    localization().OnLanguageChanged.Connect(this, [this] { UpdateText(); });
    UpdateText();
}

void BtnSortCards::NextSortType() {
    type = NextCardSortType(type);
    sort(type);
    UpdateText();
}

void BtnSortCards::UpdateText() {
    if (type == CardSortType::Rarity) Look::SetTerm(*txt, Texts::Get("w_type") + " <sprite=26>");
    if (type == CardSortType::RarityDescending) Look::SetTerm(*txt, Texts::Get("w_type") + " <sprite=27>");
    if (type == CardSortType::RankUp) Look::SetTerm(*txt, "d_rankUp");
}

}   // namespace game
