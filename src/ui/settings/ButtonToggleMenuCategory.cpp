#include "ui/settings/ButtonToggleMenuCategory.h"

#include "engine/scene/Template.h"
#include "ui/kit/Look.h"
#include "ui/kit/TabStrip.h"

using namespace engine;

namespace game {

SceneObject& ButtonToggleMenuCategory::AddTo(SceneObject& panel) {
    auto& tabs = panel.Add<ButtonToggleMenuCategory>();
    SceneObject& holder = AddRect(panel, "categories").object();
    holder.Add<LayoutElement>().SetPreferredHeight(TabStrip::HEIGHT);
    tabs.strip = AddTabStrip(holder);
    SceneObject& settings = tabs.AddPage(Type::Settings, "Settings", "w_settings");
    Template::Find("ui/settings/Community").Make(tabs.AddPage(Type::Community, "Community", "w_community"));
    Template::Find("ui/settings/Help").Make(tabs.AddPage(Type::Help, "Help", "w_help"));
    tabs.ButtonPress(Type::Settings);
    return settings;
}

SceneObject& ButtonToggleMenuCategory::AddPage(Type category, const char* name, const char* term) {
    strip->AddTab(name, term, nullptr, [this, category] { ButtonPress(category); });
    SceneObject& list = Look::AddPanelList(object(), name, 12);
    availableMenus[category] = list.GetInParents<ScrollView>(Inactive::Include)->object();
    return list;
}

void ButtonToggleMenuCategory::ButtonPress(Type category) {
    // The other pages are as high as the settings, so that the tabs stay under the player's hand.
    if (SceneObject& settings = *availableMenus[Type::Settings]; settings.IsActiveInScene()) {
        for (Type other : {Type::Community, Type::Help}) {
            SceneObject& list = availableMenus[other]->Get<ScrollView>()->Content().object();
            list.GetOrAdd<LayoutElement>().SetMin({LayoutElement::UNSET, RectOf(settings).Height()});
        }
    }
    currentCategory = category;
    for (auto& [type, page] : availableMenus) page->SetActive(type == category);
}

// The light follows the tab wherever the layout puts it.
void ButtonToggleMenuCategory::OnFrame() { strip->ShowPlace(float(currentCategory)); }

SimpleTab& ButtonToggleMenuCategory::Tab(Type category) const { return *strip->tabs[size_t(category)]; }

}   // namespace game
