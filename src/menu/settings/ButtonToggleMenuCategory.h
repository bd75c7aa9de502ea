#pragma once

#include "engine/scene/Component.h"

namespace game {

class SimpleTab;
class TabStrip;

enum class ButtonToggleMenuCategoryType { Settings, Community, Help };

// The tabs of the settings, and the page of the current one. The templates "ui/settings/Community" and
// "ui/settings/Help" fill the other two tabs. Without any address of the community, Help shows both.
class ButtonToggleMenuCategory final : public engine::Component {
public:
    using Type = ButtonToggleMenuCategoryType;

    // Answers the list of the tab Settings.
    static engine::SceneObject& AddTo(engine::SceneObject& panel);

    void ButtonPress(Type category);
    SimpleTab& Tab(Type category) const;

    void OnFrame() override;

    // --- For tests and tools

    Type CurrentCategory() const { return currentCategory; }

private:
    size_t PlaceOf(Type category) const;   // the category's place among the tabs
    engine::SceneObject& AddPage(Type category, const char* name, const char* term);

    engine::Ref<TabStrip> strip;
    std::map<Type, engine::Ref<engine::SceneObject>> availableMenus;
    Type currentCategory = Type::Settings;
};

}   // namespace game
