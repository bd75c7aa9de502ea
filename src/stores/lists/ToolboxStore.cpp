#include "stores/lists/ToolboxStore.h"

#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

std::map<std::pair<int, std::string>, Tool>& Tools() {
    static std::map<std::pair<int, std::string>, Tool> tools;
    return tools;
}

UIToolboxItem& AddTool(SceneObject& list, const Tool& tool) {
    SceneObject& button = Look::AddRowButton(list, tool.name, tool.open).object();
    SceneObject& row = button.Child(0);
    row.Get<Image>()->SetStyle(Look::RowGlass());
    row.Get<HorizontalLayout>()->SetPadding(Margins::All(12));
    Look::AddIcon(row, FindSprite(tool.icon), 36, Look::LIFE);
    SceneObject& words = Look::AddColumn(row, "words", 2);
    words.Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    Look::AddName(words, tool.name).object().name = "name";
    Look::AddNote(words, tool.note);
    if (tool.decorate) tool.decorate(row);
    return button.Add<UIToolboxItem>([&](UIToolboxItem& item) { item.tool = &tool; });
}

const RegisterTemplate toolbox("ui/dashboard/Toolbox", [](SceneObject& parent) -> SceneObject& {
    SceneObject& panel = AddRect(parent, "toolbox").object();
    panel.Add<ToolboxStore>([&](ToolboxStore& store) {
        store.upgradeContainer = Look::AddList(panel, "tools", 6);
        for (const auto& [place, tool] : Tools()) store.allItems.push_back(AddTool(*store.upgradeContainer, tool));
    });
    return panel;
});

}   // namespace

RegisterTool::RegisterTool(Tool tool) { Tools().emplace(std::pair(tool.order, tool.name), tool); }

void UIToolboxItem::UpdateView() { object().SetActive(!tool->isShown || tool->isShown()); }

bool UIToolboxItem::TryTriggerItem(int verb, bool) {
    if (verb != Trigger::PRIMARY) return false;
    if (tool->open) tool->open();
    return true;
}

bool ToolboxStore::IsTabShown() const {
    return std::ranges::any_of(Tools(), [](const auto& entry) {
        const Tool& tool = entry.second;
        return !tool.hasButton && (!tool.isShown || tool.isShown());
    });
}

// Tools cost nothing, but their gates open by themselves.
void ToolboxStore::UpdateCanAfford() {
    int before = GetActiveItems();
    UpdateCanAffordUI();
    if (GetActiveItems() != before) RaiseDataDesyncFlag();
}

}   // namespace game
