/*
 * Builds rows of tabs and the panels of sections that they lead to. In a long scroll, tab i
 * belongs to section i: a press starts a glide, and each frame makes room below the last section,
 * finds the section at the top unless a tween is running, and lights the strip from the shared
 * value `light`. With a pager, moves between sections are handed to it, and the frame work here is
 * skipped.
 */
#include "ui/kit/TabStrip.h"

#include "core/SoundId.h"
#include "ui/kit/Look.h"
#include "ui/kit/ScrollViews.h"

using namespace engine;

namespace game {

// -- Tabs

void SimpleTab::SetCount(int count) {
    indicator->object().SetActive(count > 0);
    if (count > 0) indicator->SetText(fmt::to_string(count));
}

TabStrip& AddTabStrip(SceneObject& parent) {
    SceneObject& row = Look::AddRow(parent, "tab strip", 10);
    RectOf(row).SetAnchors(TOP_LEFT, TOP_RIGHT).SetPivot(TOP).SetSizeDelta({0, TabStrip::HEIGHT});
    row.Get<HorizontalLayout>()->SetSizes(StackLayout::Sizes::Preferred, StackLayout::Sizes::Stretched);
    Image& bar = AddRect(row, "active bar").SetAnchors(BOTTOM).SetSizeDelta({0, 3}).object().Add<Image>();
    bar.SetStyle({.top = Look::LIFE, .bottom = Look::LIFE, .radius = 2});
    bar.takesPointer = false;
    // The bar is a child of the same row as the tabs. Ignored by the layout, it takes no room
    // among them, and ShowPlace can position it.
    bar.object().Add<LayoutElement>().SetIgnored(true);
    return row.Add<TabStrip>([&](TabStrip& strip) { strip.activeBar = bar.rect(); });
}

SimpleTab& TabStrip::AddTab(const std::string& tabID, const std::string& term, const Sprite* icon,
                            std::function<void()> onPress) {
    SceneObject& row = Look::AddRow(object(), "tab " + tabID, 4);
    row.Get<HorizontalLayout>()->SetAlignment(CENTER);
    row.Add<LayoutElement>().SetFlexible({1, -1});
    Look::MakePressable(row, std::move(onPress), "selectHUD"_sound);

    SimpleTab& tab = row.Add<SimpleTab>();
    tab.tabID = tabID;
    tab.bg = row.Add<Image>();
    tab.bg->SetStyle({.radius = Look::CHIP_RADIUS});
    tab.bg->SetColor(CLEAR);
    if (icon) tab.icon = Look::AddIcon(row, icon, 18);
    tab.text = Look::AddName(row, term);
    tab.indicator = Look::AddNote(row, "");
    for (Label* label : {tab.text.Get(), tab.indicator.Get()}) {
        TextStyle style = label->Style();
        style.wraps = false;
        style.bold = true;
        label->SetStyle(style);
    }
    // Long names shrink a little, and the tabs stay apart.
    Look::KeepToOneLine(*tab.text);
    tab.text->object().Add<LayoutElement>().SetMin({0, LayoutElement::UNSET});
    tab.indicator->SetColor(Look::AFFORDABLE);
    Look::RunAsRead(row);
    // The number stays hidden until a count above 0 is set.
    tab.SetCount(0);
    tabs.push_back(tab);
    return tab;
}

int TabStrip::IndexOf(std::string_view tabID) const {
    auto found = std::ranges::find_if(tabs, [&](auto& tab) { return tab->tabID == tabID; });
    return found == tabs.end() ? -1 : int(found - tabs.begin());
}

void TabStrip::ShowPlace(float place) {
    // The size becomes a float before 1 is taken off, so an empty strip gives -1, which is lifted
    // to 0 and leaves clamp a valid range.
    place = std::clamp(place, 0.0f, std::max(float(tabs.size()) - 1, 0.0f));
    Vector2 bar(0);   // the place of the bar's middle, and its width
    float shares = 0;
    for (size_t i = 0; i < tabs.size(); ++i) {
        SimpleTab& tab = *tabs[i];
        // At place 1.25, tab 1 is lit by 0.75 and tab 2 by 0.25, and the others get 0.
        float lit = std::max(1 - std::abs(place - float(i)), 0.0f);
        Color color = Mix(Look::NOTE, Look::LIFE, lit);
        tab.text->SetColor(color);
        if (tab.icon) tab.icon->SetColor(color);
        tab.bg->SetColor(basicTabs ? Look::LIFE.WithAlpha(0.03f + 0.12f * lit) : CLEAR);
        if (lit == 0 || !tab.object().IsActive()) continue;
        float width = std::min(RectOf(tab.object()).PreferredWidth(), RectOf(tab.object()).Width()) + 4;
        bar += lit * Vector2(RectOf(tab.object()).Area().Center().x + tab.object().Position().x, width);
        shares += lit;
    }
    activeBar->object().SetActive(!basicTabs && shares > 0);
    // Dividing by the shares makes up for hidden tabs. If tab 2 is hidden at place 1.25, both the
    // sum and the shares hold only the 0.75 of tab 1, so the bar stays under tab 1 at its full
    // width. Without shares there is nothing to divide by, and the bar is off.
    if (shares > 0) activeBar->SetAnchoredPosition({bar.x / shares, 0}).SetSizeDelta({bar.y / shares, 3});
}

// -- Sections

SectionTabs& AddSectionTabs(SceneObject& parent, bool megaScroll) {
    BuildScope building;
    SceneObject& object = AddRect(parent, "sections").object();
    return object.Add<SectionTabs>([&](SectionTabs& sections) {
        if (megaScroll) {
            sections.strip = AddTabStrip(object);
            SceneObject& view = *Look::AddList(object, "scroll", 18).Parent();
            RectOf(view).Fill({.top = TabStrip::ROOM});
            sections.dashboard = view.Get<ScrollRectDashboard>();
        } else {
            sections.hScrollRect = AddPager(object, "pager");
            sections.strip = sections.hScrollRect->strip;
        }
    });
}

SceneObject& SectionTabs::AddSection(const std::string& id, const std::string& term, const Sprite* icon) {
    if (hScrollRect) return *sections.emplace_back(hScrollRect->AddPage(id, term, icon));
    // The size is taken before the section is added, so it is the index of this very section.
    strip->AddTab(id, term, icon, [this, section = int(sections.size())] { ScrollToSection(section); });
    return *sections.emplace_back(Look::AddColumn(dashboard->Content().object(), id + " section"));
}

int SectionTabs::Current() const { return hScrollRect ? hScrollRect->CurrentPage() : current; }

void SectionTabs::SetShown(int section, bool shown) {
    if (hScrollRect || Tab(section).object().IsActive() == shown) return;
    Tab(section).object().SetActive(shown);
    // If the section that stands apart were hidden while showsApart is set, no section would be
    // left on view, so the others come back.
    if (section == apart) showsApart = false;
    ShowSections();
}

void SectionTabs::KeepApart(int section) {
    apart = section;
    ShowSections();
}

void SectionTabs::ShowSections() {
    // With apart at 2 and showsApart false, sections 0 and 1 are shown and 2 is not. With apart at
    // -1, the tabs alone decide.
    for (int i = 0; i < std::ssize(sections); ++i)
        sections[size_t(i)]->SetActive(Tab(i).object().IsActive() && (i == apart) == showsApart);
}

// Shows the sections that stand in one column with this one. False if they were there already.
bool SectionTabs::ShowCompanyOf(int section) {
    // The exchange stores the new side and returns the old one; if they are equal, the same column
    // stays.
    if (std::exchange(showsApart, section == apart) == (section == apart)) return false;
    ShowSections();
    return true;
}

void SectionTabs::ScrollToSection(int section) {
    if (hScrollRect) return hScrollRect->SnapToIdx(section);
    // After a change of column the old offset belongs to other sections, so there is no way to
    // glide along, and the view jumps.
    if (ShowCompanyOf(section)) return SnapToSection(section);
    float target = dashboard->OffsetOf(RectOf(*sections[size_t(section)]));
    // While this runs, UpdateTab does nothing, so the sections passed on the way don't become
    // current.
    jumping = DriveValue(*this, dashboard->Offset(), target, tabTweenDuration,
                         [this](float now) { dashboard->SetOffset(now); });
    jumping.Ease(OutQuad).InRealTime();
    ScrollToTab(section);
}

void SectionTabs::SnapToSection(int section) {
    if (hScrollRect) return hScrollRect->SetIdxImmediate(section);
    ShowCompanyOf(section);
    // Must follow the choice of column, because it looks for the last active section, and come
    // before the new offset, which may need the added room.
    MakeRoomBelow();
    // A glide still under way would go on to overwrite the offset set below.
    jumping.Cancel();
    dashboard->SetOffset(dashboard->OffsetOf(RectOf(*sections[size_t(section)])));
    ScrollToTab(section);
    // Brings the light to the tab at once, where ScrollToSection lets it travel.
    switching.Finish();
}

void SectionTabs::SnapToSectionWith(const SceneObject& part) {
    auto found = std::ranges::find_if(sections, [&](const auto& section) { return part.IsChildOf(*section); });
    // A part that lies in none of the sections leaves the view as it is.
    if (found != sections.end()) SnapToSection(int(found - sections.begin()));
}

void SectionTabs::BringIntoView(const CanvasRect& part) { dashboard->Show(part); }

void SectionTabs::ScrollToTab(int section) {
    // UpdateTab calls this again and again, and the tween must start only when the section is a
    // different one.
    if (std::exchange(current, section) == section) return;
    // Starts from where the light is now, so a new goal halfway causes no jump.
    switching = DriveValue(*this, light, float(section), tabTweenDuration, [this](float now) { light = now; });
    switching.InRealTime();
}

// The last section whose top the view has reached, or else the first that is shown. Rows that come or go above the view
// also bring another section to its top.
void SectionTabs::UpdateTab() {
    if (jumping.IsRunning() || switching.IsRunning()) return;
    std::optional<int> reached;
    for (size_t i = 0; i < sections.size(); ++i) {
        if (!sections[i]->IsActive()) continue;
        // With offset at -20, a section that starts at 300 becomes current once the scroll stands
        // at 280. Later sections overwrite earlier ones, and the first active one counts even if
        // it isn't reached.
        if (!reached || dashboard->Offset() >= dashboard->OffsetOf(RectOf(*sections[i])) + offset) reached = int(i);
    }
    if (reached) ScrollToTab(*reached);
}

// Adds room below the last section, so that it can come to the top, however short it is.
void SectionTabs::MakeRoomBelow() {
    const SceneObject *first = nullptr, *last = nullptr;
    for (const Ref<SceneObject>& section : sections) {
        if (!section->IsActive()) continue;
        if (!first) first = section.Get();
        last = section.Get();
    }
    for (const Ref<SceneObject>& section : sections) {
        // A lone section is both first and last, and gets no extra room. The others are set back
        // to UNSET, which clears the height from a time when they were last.
        bool isShort = section.Get() == last && last != first;
        float height = isShort ? RectOf(dashboard->object()).Height() : LayoutElement::UNSET;
        section->GetOrAdd<LayoutElement>().SetMin({LayoutElement::UNSET, height});
    }
}

void SectionTabs::OnFrame() {
    if (!dashboard) return;
    MakeRoomBelow();
    UpdateTab();
    strip->ShowPlace(light);
}

}   // namespace game
