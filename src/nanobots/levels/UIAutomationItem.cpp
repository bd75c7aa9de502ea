#include "nanobots/levels/UIAutomationItem.h"

#include "core/ConstantColors.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "items/ItemEffectText.h"
#include "nanobots/rules/AutomationManager.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "text/TextDef.h"
#include "tree/nodes/NodeBase.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

SceneObject& UIAutomationItem::Make(SceneObject& parent) {
    SceneObject &row = Look::AddColumn(parent, "row", 6), &top = Look::AddRow(row, "top", 8);
    row.Get<VerticalLayout>()->SetPadding(Margins::All(8));
    ImageStyle glass = Look::RowGlass();
    glass.border = Constants::COLOR_AUTOMATION_2;
    row.Add<Image>().SetStyle(glass);
    row.Add<UIAutomationItem>([&](UIAutomationItem& item) {
        item.icon =
            Look::AddLens(top, "lens", nullptr, Constants::COLOR_AUTOMATION_2, 44).object().Child(0).Get<Image>();
        SceneObject& words = Look::AddColumn(top, "words", 1);
        words.Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
        Look::KeepToOneLine(*(item.textDisplayName = &Look::AddName(words, "")));
        item.textOwned = &Look::AddPlain(words, 12, Constants::COLOR_AUTOMATION_2, true);
        item.textIncomeRate = &Look::AddPlain(words, 12);
        item.btnBuy = BuyButton::Add(top, "automate", [&item] { item.buyItemImpl(); });
        item.btnBuy.button->object().GetOrAdd<LayoutElement>().SetMin({100, 52}).SetPreferred({100, 52});
        item.textDisc = &Look::AddPlain(row, 12, Look::NOTE);
        item.textDisc->SetStyle({.size = 12, .color = Look::NOTE});
    });
    return row;
}

void UIAutomationItem::Init(BaseStore* setStore, ItemInfo& item) {
    UIItem::Init(setStore, item);
    btnBuy.button->object().name = "automate " + item.type;
    UpdateView();
}

void UIAutomationItem::UpdateView() {
    if (!itemInfo) return;
    const ItemInfo& item = *itemInfo;
    shownLevel = item.automationLevel;
    shownIncome = Calculator::IncomeVersion();
    texts.Update();
    icon->SetSprite(item.icon());
    Look::SetTerm(*textDisplayName, item.DisplayName());
    std::string story = item.Description(), effect = GetEffectText(item, false, true);
    textDisc->SetText(story.empty() ? effect : story + "\n" + effect);
    Cry income = item.incomeRate();
    textIncomeRate->SetText(income.IsZero() ? ""
                                            : fmt::format("+{}{}{}", MakeReadableCry(income),
                                                          LocalizedTime::PerSecond(), TextDef::getBoostStatus()));
    int most = item.IsGenerator() ? AutomationManager::maxGeneratorAutomationLevel : 1;
    textOwned->SetText(fmt::format("{}/{}", item.automationLevel, most));
    btnBuy.SetTexts(LocalizedUiText::Get("automation_automate"),
                    AutomationManager::Automation_IsItemHidden(item)
                        ? LocalizedUiText::Get("w_maxed")
                        : MakeReadableCry(AutomationManager::GetCost(item), {.omitsZeros = true}));
    UpdateCanAfford();
    SyncButtonVisualState();
}

void UIAutomationItem::Automation_UpdateCountText() {
    textOwned->SetText(fmt::format("×{}", itemInfo->automationLevel));
}

void UIAutomationItem::UpdateCanAfford() {
    canAfford = itemInfo && !AutomationManager::Automation_IsItemAtMaxAutomationLevel(*itemInfo) &&
                AutomationManager::CanPlayerAffordAutomation(*itemInfo);
}

void UIAutomationItem::SyncButtonVisualState() {
    btnBuy.Show(canAfford, Constants::COLOR_AUTOMATION_1.Times(0.7f).WithAlpha(1));
    btnBuy.button->isDisabled = !canAfford;
}

// The item's tile sells levels, too, and whatever is bought may change the income.
void UIAutomationItem::OnFixedStep() {
    bool isOld = itemInfo && (itemInfo->automationLevel != shownLevel || Calculator::IncomeVersion() != shownIncome);
    if (isOld || texts.PeekHasChanged()) return UpdateView();
    UpdateCanAfford();
    SyncButtonVisualState();
}

bool UIAutomationItem::TryTriggerItem(int verb, bool) { return verb == Trigger::PRIMARY && buyItemImpl(); }

bool UIAutomationItem::buyItemImpl() {
    if (!itemInfo || !AutomationManager::BuyAutomation(*itemInfo)) return false;
    GameController::CenterMapOnItem(itemInfo.Get(), false);
    UpdateView();
    return true;
}

}   // namespace game
