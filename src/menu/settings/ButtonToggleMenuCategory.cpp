#include "menu/settings/ButtonToggleMenuCategory.h"

#include "engine/scene/Template.h"
#include "online/rules/accounts/LinkedRoles.h"
#include "social/rules/CommunityLinks.h"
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
    SceneObject* community = CommunityLink::HasAny("Community") || LinkedRoles::IsSetUp()
                                 ? &tabs.AddPage(Type::Community, "Community", "w_community")
                                 : nullptr;
    SceneObject& help = tabs.AddPage(Type::Help, "Help", "w_help");
    Template::Find("ui/settings/Community").Make(community ? *community : help);
    Template::Find("ui/settings/Help").Make(help);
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
    if (!availableMenus.contains(category)) category = Type::Help;
    // The other pages are as high as the settings, so that the tabs stay under the player's hand.
    if (SceneObject& settings = *availableMenus[Type::Settings]; settings.IsActiveInScene()) {
        for (auto& [type, page] : availableMenus) {
            if (type == Type::Settings) continue;
            SceneObject& list = page->Get<ScrollView>()->Content().object();
            list.GetOrAdd<LayoutElement>().SetMin({LayoutElement::UNSET, RectOf(settings).Height()});
        }
    }
    currentCategory = category;
    for (auto& [type, page] : availableMenus) page->SetActive(type == category);
}

// The light follows the tab wherever the layout puts it.
void ButtonToggleMenuCategory::OnFrame() { strip->ShowPlace(float(PlaceOf(currentCategory))); }

size_t ButtonToggleMenuCategory::PlaceOf(Type category) const {
    auto found = availableMenus.find(category);
    return size_t(std::distance(availableMenus.begin(), found == availableMenus.end() ? --found : found));
}

SimpleTab& ButtonToggleMenuCategory::Tab(Type category) const { return *strip->tabs[PlaceOf(category)]; }

}   // namespace game
