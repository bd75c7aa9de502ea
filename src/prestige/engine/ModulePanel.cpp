/*
 * Shows engine modules in two places: as cards in the store and as a strip for the current module.
 * Both draw from EngineModules anew on each refresh and keep no progress of their own, and both
 * send button presses through the same Advance. Objective rows are built once, as many as a module
 * can have, and are then filled or hidden. A refresh therefore changes existing objects and
 * creates none.
 */
#include "prestige/engine/ModulePanel.h"

#include "core/ConstantColors.h"
#include "engine/scene/Template.h"
#include "items/ItemInfo.h"
#include "items/ItemSearches.h"
#include "presentation/audio/AudioController.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/rules/EngineModules.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "ui/hud/HudMeter.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using enum EngineModules::State;
using LocalizedUiText::Format;

namespace {

const RegisterTemplate card(TerminusNodePanel::TEMPLATE, TerminusNodePanel::Build);

// Replaces the term with which the button was made. Otherwise the old term would come back.
void Retitle(UIButtonBase& button, const std::string& text) {
    // The label is looked up among inactive children too, so that a button can be retitled while
    // it is hidden.
    Look::SetTerm(*button.object().GetInChildren<Label>(Inactive::Include), text);
}

SceneObject& AddObjectives(SceneObject& parent) {
    SceneObject& column = Look::AddColumn(parent, "objectives", 4);
    // ShowObjectives reaches the rows by their index among the children, so nothing else may be
    // put into this column before them.
    for (size_t i = 0; i < EngineModules::MOST_OBJECTIVES; ++i) TerminusObjectiveUI::AddTo(column);
    return column;
}

void ShowObjectives(const SceneObject& column, const ItemInfo& node) {
    std::vector<ItemInfo*> objectives = EngineModules::Objectives(node);
    // Pads the list with nulls, for which Refresh hides the row. With 2 objectives, the third row
    // and those after it disappear. A list longer than MOST_OBJECTIVES would be cut.
    objectives.resize(EngineModules::MOST_OBJECTIVES);
    for (size_t i = 0; i < objectives.size(); ++i) column.Child(i).Get<TerminusObjectiveUI>()->Refresh(objectives[i]);
}

void Advance(ItemInfo* node) {
    // The sound plays only if the module really advanced, so a press that changes nothing stays
    // silent.
    if (node && EngineModules::Advance(*node)) AudioController::getSingleton().PlaySfx("unlockRealityEngine"_sound);
}

}   // namespace

// -- An objective

TerminusObjectiveUI& TerminusObjectiveUI::AddTo(SceneObject& parent) {
    SceneObject& row = Look::AddRow(parent, "objective", 6);
    row.Get<HorizontalLayout>()->SetPadding(Margins::All(6));
    row.Add<Image>().SetStyle({.radius = Look::CHIP_RADIUS});
    return row.Add<TerminusObjectiveUI>([&](TerminusObjectiveUI& objective) {
        objective.icon = Look::AddIcon(row, nullptr, 22);
        objective.title = Look::AddPlain(row);
        objective.title->object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
        objective.checkbox = Look::AddIcon(row, FindSprite("ui/icons/check"), 14);
    });
}

void TerminusObjectiveUI::Refresh(const ItemInfo* info) {
    constexpr Color COMPLETE = Color::Hex(0x6aa165, 0.6f), OPEN = Color::Hex(0xffffff, 0.07f);
    // Comes before the check for null, so that an unused row is hidden and a reused one is shown
    // again.
    object().SetActive(info);
    if (!info) return;
    // Some achievements have a word of their own for this list: their names would give their jokes away.
    const std::string* word = localization().Find("terminus_objective_" + info->type);
    title->SetText(word ? *word : info->DisplayName());
    bool isComplete = EngineModules::IsComplete(*info);
    icon->SetSprite(info->icon());
    icon->SetColor(isComplete ? WHITE : Look::NOTE);
    checkbox->object().SetActive(isComplete);
    Get<Image>()->SetColor(isComplete ? COMPLETE : OPEN);
}

// -- The card of a node

SceneObject& TerminusNodePanel::Build(SceneObject& parent) {
    SceneObject& object = EngineLook::AddCard(parent, "terminus node");
    object.Add<CanvasGroup>();
    object.Add<TerminusNodePanel>([&](TerminusNodePanel& panel) {
        panel.title = Look::AddName(object, "");
        panel.description = Look::AddText(object, "");
        panel.objectiveContainer = AddObjectives(object);
        // An empty element that takes the spare height, which keeps the button at the bottom of
        // the card however short the text above is.
        AddRect(object, "gap").object().Add<LayoutElement>().SetFlexible({-1, 1});
        // The item is read at the press, since Build runs before Init has given the panel one. The
        // refresh afterwards shows the new state at once.
        panel.button = Look::AddButton(object, "terminus_node_ready", Look::MAIN, [&panel] {
            Advance(panel.itemInfo.Get());
            panel.Refresh();
        });
    });
    return object;
}

void TerminusNodePanel::Init(BaseStore* setStore, ItemInfo& setItemInfo) {
    UIItem::Init(setStore, setItemInfo);
    button->object().name = "advance " + setItemInfo.type;
    Refresh();
}

bool TerminusNodePanel::TryTriggerItem(int verb, bool) {
    // Relies on isDisabled as the last Refresh left it. The button's own action is run, so a
    // trigger does just what a press does.
    if (verb != Trigger::PRIMARY || button->isDisabled) return false;
    button->onButtonDown();
    return true;
}

bool TerminusNodePanel::IsActivated() const { return itemInfo && EngineModules::StateOf(*itemInfo) == Activated; }

void TerminusNodePanel::Refresh() {
    if (!itemInfo) return;
    const ItemInfo& node = *itemInfo;
    EngineModules::State state = EngineModules::StateOf(node);
    // An activated module's card is hidden but must still be refreshed, because only this line can
    // bring it back when the state changes.
    object().SetActive(state != Activated);
    // Compares by the order of the enum: Researching and the states after it count as unlocked. A
    // new state must be put on the right side of it.
    bool isUnlocked = state >= Researching;
    Get<CanvasGroup>()->SetAlpha(state == NeedsLevel ? 0.5f : 1);
    // The name stays hidden until the module is unlocked or its visible requirements are met.
    Look::SetTerm(*title, isUnlocked || HasAllVisibleReqs(node) ? node.DisplayName() : "?????");
    Look::SetTerm(*description, state == NeedsLevel ? Format("terminus_node_level", node.GetRequiredSimScore())
                                                    : LocalizedUiText::Get(node.type + "_effect"));
    description->object().SetActive(!isUnlocked);
    objectiveContainer->SetActive(isUnlocked);
    if (isUnlocked) ShowObjectives(*objectiveContainer, node);

    // These are the two states in which a press does something: one unlocks the module, the other
    // activates it. In the others the button is dimmed and disabled.
    canAfford = state == CanBeUnlocked || state == Ready;
    button->isDisabled = !canAfford;
    button->SetTint(canAfford ? Look::MAIN : Look::DISMISS);
    if (state == Researching) {
        // Tells progress in place of a price, for instance 2 of 3 objectives.
        Retitle(*button, Format("terminus_node_progress", EngineModules::CompletedObjectives(node),
                                EngineModules::Objectives(node).size()));
    } else {
        // The order of the tests matters: canAfford is true for a Ready module too, so isUnlocked
        // has to be asked first. Otherwise a Ready module would be offered for unlocking.
        Retitle(*button, Format(isUnlocked  ? "terminus_node_ready"
                                : canAfford ? "terminus_node_unlock"
                                            : "terminus_node_locked",
                                MakeReadableCry(node.cost(), {.omitsZeros = true})));
    }
}

// -- The strip below the banks

TerminusMissionHud& TerminusMissionHud::AddTo(SceneObject& column) {
    return column.Add<TerminusMissionHud>([&](TerminusMissionHud& hud) {
        hud.strip = EngineLook::AddCard(column, "terminus objectives");
        FitBelowBanks(*hud.strip);
        hud.objectiveContainer = AddObjectives(*hud.strip);
        // Asks for the current module at the press. The strip outlives any one module, so a module
        // captured here would become outdated.
        hud.button = Look::AddButton(*hud.strip, "terminus_node_activate", Look::MAIN,
                                     [] { Advance(EngineModules::Current()); });
    });
}

void TerminusMissionHud::Refresh() {
    const ItemInfo* curNode = EngineModules::Current();
    // Hides the strip and not the component's own object, which is the whole column. The component
    // thus keeps getting its fixed steps and can show the strip again.
    strip->SetActive(curNode);
    if (!curNode) return;
    ShowObjectives(*objectiveContainer, *curNode);
    button->object().SetActive(EngineModules::StateOf(*curNode) == Ready);
    Retitle(*button, Format("terminus_node_activate", curNode->DisplayName()));
}

}   // namespace game
