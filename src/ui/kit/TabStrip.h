#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace game {

class ParentHScrollRect;
class ScrollRectDashboard;

// One tab of a strip: a sign, a name, and how many things wait behind it.
class SimpleTab final : public engine::Component {
public:
    std::string tabID;
    engine::Ref<engine::Label> text, indicator;
    engine::Ref<engine::Image> icon, bg;   // the icon may be missing

    void SetCount(int count);   // below 1, no number is shown
};

// The tabs above pages or sections. The current one is lit, and either underlined or boxed.
class TabStrip final : public engine::Component {
public:
    static constexpr float HEIGHT = 36, ROOM = HEIGHT + 8;

    bool basicTabs = false;   // the current tab is boxed, not underlined
    std::vector<engine::Ref<SimpleTab>> tabs;
    engine::Ref<engine::CanvasRect> activeBar;

    // Adds a tab, which is pressed by the name "tab " and its id.
    SimpleTab& AddTab(const std::string& tabID, const std::string& term, const engine::Sprite* icon,
                      std::function<void()> onPress);
    int IndexOf(std::string_view tabID) const;   // -1 for an id that no tab has

    // Lights the tab at this place in the row; between two whole numbers, the light is on its way.
    void ShowPlace(float place);
};

// Adds a strip along the top of its parent.
TabStrip& AddTabStrip(engine::SceneObject& parent);

// A panel with sections and a tab for each. The sections are parts of one long scroll, where the tabs jump to them and
// follow the player, or pages of a pager:
//
//     SectionTabs& sections = AddSectionTabs(panel);
//     SceneObject& rows = sections.AddSection("life", "w_life", icon);
class SectionTabs final : public engine::Component {
public:
    engine::Duration tabTweenDuration = engine::Duration::Seconds(0.25);
    float offset = -20;   // how far below the view's top a section becomes the current one

    // Adds a section, and returns the column for its rows.
    engine::SceneObject& AddSection(const std::string& id, const std::string& term, const engine::Sprite* icon = {});
    TabStrip& Strip() const { return *strip; }
    SimpleTab& Tab(int section) const { return *strip->tabs[size_t(section)]; }
    int Current() const;

    // Hides a section of a long scroll with its tab, or shows both. Pages of a pager can't be hidden.
    void SetShown(int section, bool shown);
    // Keeps this section of a long scroll apart: it is shown alone, and the others without it.
    void KeepApart(int section);

    // Lights the section's tab, and lets the view glide to the section or be there at once.
    void ScrollToSection(int section);
    void SnapToSection(int section);
    void SnapToSectionWith(const engine::SceneObject& part);
    void BringIntoView(const engine::CanvasRect& part);   // in a long scroll

    void OnFrame() override;

private:
    friend SectionTabs& AddSectionTabs(engine::SceneObject&, bool);

    bool ShowCompanyOf(int section);
    void ShowSections();
    void ScrollToTab(int section);
    void UpdateTab();
    void MakeRoomBelow();

    engine::Ref<TabStrip> strip;
    engine::Ref<ScrollRectDashboard> dashboard;   // the one long scroll; null with a pager
    engine::Ref<ParentHScrollRect> hScrollRect;   // the pager; null with a scroll
    std::vector<engine::Ref<engine::SceneObject>> sections;
    int current = 0, apart = -1;
    bool showsApart = false;
    float light = 0;   // see TabStrip::ShowPlace
    engine::Tween jumping, switching;
};

// Adds sections that fill their parent.
SectionTabs& AddSectionTabs(engine::SceneObject& parent, bool megaScroll = true);

}   // namespace game
