#include "tree/hud/Hud.h"

#include "core/GameController.h"
#include "engine/canvas/FlowLayout.h"
#include "engine/scene/Scene.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/hud/BankGroupUI.h"
#include "tree/hud/HudStage.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBar.h"
#include "ui/hud/HudDragHandles.h"
#include "ui/hud/HudShade.h"
#include "ui/hud/PopNote.h"
#include "ui/hud/StillUnderMouse.h"
#include "ui/hud/UITopGradHide.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr float MARGIN = 16, LINE_OF_VIEWS = 50, BETWEEN_VIEWS = 10;
// How far the panel goes on beyond the screen's edge, since its slide swings a little too far.
constexpr float BEHIND = 60;

// The parts that the two layouts have in common, and where the layouts differ.
struct Frame {
    HudLayout& layout;
    SceneObject &viewport, &slide;
};

template <class Layout>
Frame AddLayout(SceneObject& hud, std::string name, Vector2 viewportPivot) {
    SceneObject& object = AddRect(hud, std::move(name)).object();
    SceneObject& viewport = AddRect(object, "viewport").SetPivot(viewportPivot).object();
    SceneObject& slide = AddRect(object, "slide panel").object();
    Layout& layout = object.Add<Layout>([&](Layout& created) {
        created.viewportPanel = RectOf(viewport);
        created.slidePanel = RectOf(slide);
    });
    return {layout, viewport, slide};
}

template <class Handle>
Handle& AddHandle(const Frame& frame, SceneObject& object) {
    return object.Add<Handle>([&](Handle& handle) {
        handle.slideRect = RectOf(frame.slide);
        handle.viewportRect = RectOf(frame.viewport);
    });
}

// Adds a panel that comes from the left. Its tabs stand on a strip of their own beside the panel, where the player can
// press them also while the panel is away.
LandscapeLayout& AddLandscape(SceneObject& hud) {
    Frame frame = AddLayout<LandscapeLayout>(hud, "landscape", RIGHT);
    constexpr float WIDTH = LandscapeSlidePanel::maxX + BEHIND, STRIP = LandscapeLayout::tabsDepth;
    RectOf(frame.slide).SetAnchors(BOTTOM_LEFT, TOP_LEFT).SetPivot(RIGHT).SetSizeDelta({WIDTH, -2 * MARGIN});
    AddHandle<LandscapeSlidePanel>(frame, frame.slide);
    Look::AddGlass(frame.slide, "glass").rect().Fill({.right = STRIP});
    frame.layout.dashboardContainer = &AddRect(frame.slide, "dashboard place")
                                           .Fill({.left = BEHIND + 38, .right = STRIP + 14, .top = 16, .bottom = 16});

    Image& strip = Look::AddGlass(frame.slide, "tab strip", Look::BUTTON_RADIUS);
    strip.rect().SetAnchors(RIGHT).SetPivot(LEFT).SetAnchoredPosition({MARGIN + 2 - STRIP, 0}).SetSizeDelta({61, 0});
    VerticalLayout& layout = strip.object().Add<VerticalLayout>();
    layout.SetPadding(Margins::All(4));
    layout.SetSizes(StackLayout::Sizes::Stretched, StackLayout::Sizes::Preferred);
    strip.object().Add<SizeFitter>().SetFits(false, true);
    SceneObject& place = AddRect(strip, "tabs place").object();
    place.Add<PileLayout>();
    frame.layout.tabContainer = RectOf(place);

    SceneObject& handle = AddRect(strip, "panel handle").object();
    handle.Add<TouchArea>();
    handle.Add<LayoutElement>().SetPreferred({0, 34});
    Image& arrow = Look::AddIcon(handle, FindSprite("ui/icons/down"), 16, Look::LIFE);
    AddHandle<SlideDragHandleLandscape>(frame, handle).handle = arrow;
    return static_cast<LandscapeLayout&>(frame.layout);
}

// The glass behind the tabs. While the panel is away, the glass is no wider than the tabs.
class GlassOfTabs final : public Component {
public:
    void OnFixedStep() override {
        // The glass widens while the panel rises from the height LOW to HIGH.
        constexpr float BESIDE_TABS = 14, LOW = 80, HIGH = 200;
        if (!hud) hud = object().GetInParents<HudBase>(Inactive::Include);
        const CanvasRect& panel = *RectOf(object()).Parent();
        float free = panel.Width() / 2 - hud->tabs->PreferredWidth() / 2 - BESIDE_TABS;
        float side = std::max(free, 0.0f) * std::clamp((HIGH - panel.Height()) / (HIGH - LOW), 0.0f, 1.0f);
        RectOf(object()).Fill({.left = side, .right = side, .bottom = -BEHIND});
    }

private:
    Ref<HudBase> hud;
};

// Adds a panel that comes from the bottom, with its tabs along the top.
PortraitLayout& AddPortrait(SceneObject& hud) {
    Frame frame = AddLayout<PortraitLayout>(hud, "portrait", TOP);
    RectOf(frame.slide).SetAnchors(BOTTOM_LEFT, BOTTOM_RIGHT).SetPivot(BOTTOM).SetSizeDelta({0, 0});
    AddHandle<SlideDragHandle>(frame, frame.slide);
    Look::AddGlass(frame.slide, "glass").object().Add<GlassOfTabs>();
    Image& grip = AddRect(frame.slide, "grip").PlaceAt(TOP, {0, -2}, {44, 4}).object().Add<Image>();
    grip.SetStyle({.top = Look::NOTE, .bottom = Look::NOTE, .radius = 2});
    SceneObject& top = AddRect(frame.slide, "top").Fill({.top = 8}).object();
    frame.layout.tabContainer =
        &AddRect(top, "tabs place").SetAnchors(TOP_LEFT, TOP_RIGHT).SetPivot(TOP).SetSizeDelta({-2 * MARGIN, 60});
    SceneObject& window = AddRect(frame.slide, "dashboard window").Fill({.left = 16, .right = 16, .top = 76}).object();
    window.Add<Clip>();
    frame.layout.dashboardContainer = &AddRect(window, "dashboard place").Fill({.bottom = 12});
    return static_cast<PortraitLayout&>(frame.layout);
}

// The column below the banks. In a wide window the column keeps clear of the tabs at the left edge; in a tall window
// there is room for two parts side by side, and the world is further down.
class BelowBanks final : public Component {
public:
    static constexpr float WIDTH = 290, HEIGHT = 260;

    void OnEnable() override { OnFixedStep(); }
    void OnFixedStep() override {
        constexpr float STRIP = 70;
        if (Get<StillUnderMouse>()->HoldsStill()) return;
        if (!hud) hud = object().GetInParents<HudBase>(Inactive::Include);
        bool hasStrip = hud && hud->landscape && hud->landscape->slidePanel->object().IsActiveInScene();
        RectOf(object()).SetAnchoredPosition({hasStrip ? STRIP : 0, 0});
        CanvasRect& place = *RectOf(object()).Parent();
        bool isTall = UIManager::Orientation() == GameOrientation::Portrait;
        place.SetSizeDelta({isTall ? place.Parent()->Width() - 2 * MARGIN - 4 : WIDTH, HEIGHT});
        place.Get<HudBar>()->away.x = -2 * place.Width();   // some rows are wider than the column
    }

private:
    Ref<HudBase> hud;
};

// The row of buttons along the lower edge. Where the buttons are many or don't fit the width, they get smaller; then
// they take two lines of about the same length, and grow upwards.
class RowOfViews final : public Component {
public:
    void OnFixedStep() override {
        // LONGEST is the width that the row has beside the open dashboard.
        constexpr float SMALLEST = 0.78f, LARGEST_OF_TWO = 0.9f, LONGEST = 890;
        CanvasRect& own = RectOf(object());
        float room = own.Parent()->Width() - 2 * MARGIN - 4, wanted = std::max(own.PreferredWidth(), 1.0f);
        float scale = std::clamp(std::min(room, LONGEST) / wanted, SMALLEST, 1.0f), width = room / scale;
        if (width < wanted) {
            float half = WidthOfTwoLines(own, wanted);
            scale = std::clamp(room / half, SMALLEST, LARGEST_OF_TWO);
            width = std::min(room / scale, half);
        }
        object().SetScale(scale);
        own.SetSizeDelta({width - own.Parent()->Width(), own.SizeDelta().y});
    }

private:
    // The least width at which the buttons fit into two lines; `whole` is that of one line.
    static float WidthOfTwoLines(const CanvasRect& row, float whole) {
        float least = whole, first = 0;
        for (const CanvasRect* button : row.Children()) {
            if (button->PreferredWidth() <= 0) continue;
            first += button->PreferredWidth();
            least = std::min(least, std::max(first, whole - first - BETWEEN_VIEWS));
            first += BETWEEN_VIEWS;
        }
        return least;
    }
};

SceneObject& AddViews(SceneObject& contents) {
    CanvasRect& views = AddRect(contents, "views")
                            .PlaceAt(BOTTOM_LEFT, {MARGIN + 2, MARGIN + 2}, {-2 * MARGIN - 4, LINE_OF_VIEWS})
                            .SetAnchors(BOTTOM_LEFT, BOTTOM_RIGHT);
    views.object().Add<FlowLayout>().SetSpacing(BETWEEN_VIEWS);
    views.object().Add<SizeFitter>().SetFits(false, true);
    views.object().Add<RowOfViews>();
    return views.object();
}

// Tools have two places. The left place takes room only once the player has met a tool that stands there.
class PlacesOfTools final : public Component {
public:
    void OnFixedStep() override {
        for (const auto& tool : object().Children()) {
            if (!tool->IsActive() || RectOf(*tool).AnchorMin() != LEFT) continue;
            Get<LayoutElement>()->SetPreferredWidth(2 * LINE_OF_VIEWS + BETWEEN_VIEWS);
            return SetEnabled(false);
        }
    }
};

SceneObject& AddTools(SceneObject& views) {
    SceneObject& tools = AddRect(views, "tools").object();
    tools.Add<LayoutElement>().SetPreferred(Vector2(LINE_OF_VIEWS));
    tools.Add<PlacesOfTools>();
    return tools;
}

// Cards leave room for one line of the views' buttons by themselves. This component lifts cards above any further
// lines, and in a tall window above a hint that points at something there.
class AboveViews final : public Component {
public:
    Ref<SceneObject> views;

    void OnCreate() override { RectOf(object()).SetPivot(TOP); }
    void OnFixedStep() override {
        constexpr float HASTE = 0.25f;
        if (!hud) hud = object().GetInParents<Hud>(Inactive::Include);
        Rect buttons = RectOf(*views).AreaOnCanvas();
        float wanted = buttons.Height() - LINE_OF_VIEWS;
        if (hud && hud->hint && hud->hint->object().IsActiveInScene() &&
            UIManager::Orientation() == GameOrientation::Portrait) {
            Rect hint = hud->hint->AreaOnCanvas();
            if (hint.min.y < buttons.max.y) wanted = std::max(wanted, hint.max.y - buttons.min.y - LINE_OF_VIEWS);
        }
        wanted = std::max(wanted, 0.f);
        lift = std::abs(lift - wanted) < 1 ? wanted : std::lerp(lift, wanted, HASTE);
        RectOf(object()).SetSizeDelta({0, -lift});
    }

private:
    Ref<Hud> hud;
    float lift = 0;
};

// Above the open panel of a tall window, a second line of buttons would run into the column below the banks.
bool AreViewsInTheWay(SceneObject& views) {
    if (UIManager::Orientation() != GameOrientation::Portrait) return false;
    const HudBase* hud = views.GetInParents<HudBase>(Inactive::Include);
    return hud && hud->GetState() == HudState::Split && RectOf(views).AreaOnCanvas().Height() > 2 * LINE_OF_VIEWS;
}

bool HasRoom(HudState state) { return state == HudState::Minimized || state == HudState::Split; }

}   // namespace

SceneObject& AddColumnBelowBanks(SceneObject& contents, std::string name) {
    CanvasRect& place = AddRect(contents, name + " place")
                            .PlaceAt(TOP_LEFT, {MARGIN + 2, -MARGIN - 70}, {BelowBanks::WIDTH, BelowBanks::HEIGHT});
    MakeHudBar(place, {0, 0}, HasRoom);
    // The column grows downwards with what the rooms put into it, and squeezes none of that.
    CanvasRect& column = AddRect(place, std::move(name)).SetAnchors(TOP_LEFT, TOP_RIGHT).SetPivot(TOP);
    FlowLayout& flow = column.object().Add<FlowLayout>();
    flow.SetSpacing(8);
    flow.heightInLine = 0;
    column.object().Add<SizeFitter>().SetFits(false, true);
    column.object().Add<StillUnderMouse>();
    column.object().Add<BelowBanks>();
    return column.object();
}

CanvasRect& AddTabRow(SceneObject& hud, std::string name) {
    CanvasRect& tabRow = AddRect(hud, std::move(name));
    GridLayout& grid = tabRow.object().Add<GridLayout>();
    grid.SetAlignment(CENTER);
    grid.SetSpacing(6);
    return tabRow;
}

void SetUpDashboard(DashboardUI& dashboard, std::span<const DashboardUI::Tab> tabs, CanvasRect& tabRow) {
    dashboard.tabs.assign(tabs.begin(), tabs.end());
    dashboard.tabRow = tabRow.object();
    dashboard.contents = dashboard.object();
    dashboard.gridLayoutGroup = tabRow.object().Get<GridLayout>();
}

Hud& BuildHud(SceneObject& layer, std::span<const DashboardUI::Tab> tabs) {
    BuildScope building;
    SceneObject& object = AddRect(layer, "Hud").object();
    SceneObject& contents = AddRect(object, "contents").object();
    UITopGradHide::Build(contents);
    AddRect(contents, "shade").object().Add<HudShade>().places = [&object] {
        return object.Get<Hud>()->CoveredPlaces();
    };
    SceneObject& banks = Look::AddRow(contents, "banks", 12);
    RectOf(banks).SetAnchors(TOP_LEFT, TOP_RIGHT).SetPivot(TOP);
    RectOf(banks).SetAnchoredPosition({0, -MARGIN}).SetSizeDelta({-2 * MARGIN - 4, 58});
    banks.Get<HorizontalLayout>()->SetAlignment(TOP_LEFT);
    SceneObject& views = AddViews(contents);
    SceneObject& left = AddColumnBelowBanks(contents, "left");
    SceneObject& notes = Look::AddRow(left, "notes", 8);
    SceneObject &side = AddRect(contents, "side").object(), &engineSide = AddRect(contents, "engine side").object();
    for (SceneObject* cards : {&side, &engineSide}) cards->Add<AboveViews>([&](auto& added) { added.views = views; });

    auto isThere = [](HudState state) { return state != HudState::Unloaded; };
    // The banks are hidden in the chamber, where there is nothing to pay for.
    MakeHudBar(RectOf(banks), {0, 160}, isThere,
               [] { return GameController::currentViewID != GameViewID::GARDEN_SIMULACRUM; });
    MakeHudBar(RectOf(views), {0, -220}, HasRoom, [&views] { return !AreViewsInTheWay(views); });
    MakeHudBar(RectOf(side), {600, 0}, isThere);
    MakeHudBar(RectOf(engineSide), {600, 0}, isThere);

    CanvasRect& tabRow = AddTabRow(object, "tabs");
    object.Add<HudStage>();
    return object.Add<Hud>([&](Hud& hud) {
        hud.mainContents = RectOf(contents);
        hud.tabs = tabRow;
        hud.landscape = AddLandscape(object);
        hud.portrait = AddPortrait(object);
        hud.Dashboard = AddRect(object, "dashboard").object().Add<DashboardUI>([&](DashboardUI& dashboard) {
            SetUpDashboard(dashboard, tabs, tabRow);
        });
        hud.Banks = banks.Add<BankGroupUI>();
        hud.views = views;
        hud.tools = AddTools(views);
        hud.left = left;
        hud.Notifications = notes.Add<PopNotes>();
        hud.side = side;
        hud.Tooltips = side.Add<UITooltipToggle>();
        hud.engineTooltips =
            engineSide.Add<UITooltipToggle>([](UITooltipToggle& toggle) { toggle.ascensionTooltip = true; });
    });
}

void Hud::PlaceTool(SceneObject& button, Vector2 side) { RectOf(button).PlaceAt(side, {0, 0}, Vector2(LINE_OF_VIEWS)); }

void Hud::AddTab(const DashboardUI::Tab& tab) { static_cast<DashboardUI&>(*Dashboard).tabs.push_back(tab); }

void Hud::Init() {
    HudBase::Init();
    // By now the rooms have added their parts, but for a hunt, which may begin later. Notes come and go below all of
    // them, so that nothing moves under the mouse.
    tools->MoveToFront();
    Notifications->object().MoveToFront();
    initTracker.InitObject(Banks.Get());
    initTracker.InitObject(Tooltips.Get());
    initTracker.InitObject(engineTooltips.Get());
    ShowPanel(HasPanel() && panelGate());
}

// Without a tab there is nothing to pull out.
bool Hud::HasPanel() const { return static_cast<DashboardUI&>(*Dashboard).HasTabs(); }

void Hud::ShowPanel(bool isThere) {
    for (HudLayout* layout : {static_cast<HudLayout*>(landscape.Get()), static_cast<HudLayout*>(portrait.Get())}) {
        layout->slidePanel->object().SetActive(isThere);
    }
}

void Hud::OnFixedStep() {
    if (landscape->slidePanel->object().IsActive() || !HasPanel() || !panelGate()) return;
    ShowPanel(true);
    if (GetState() != HudState::Unloaded) SetState(HudState::Minimized);
}

Rect Hud::WorldArea() const {
    Rect area = HudBase::WorldArea();
    if (area.IsEmpty()) return area;
    Vector2 card = Tooltips->Room() * mainContents->canvas()->ScaleFactor();
    return {area.min + Vector2(0, card.y), area.max - Vector2(card.x, 0)};
}

std::vector<Rect> Hud::ReadOutPlaces() const {
    std::vector<Rect> places;
    if (readOut && readOut->IsActiveInScene())
        for (const Graphic* part : readOut->GetAllInChildren<Graphic>()) places.push_back(part->rect().AreaOnScreen());
    return places;
}

std::vector<Rect> Hud::CoveredPlaces() const {
    std::vector<Rect> places = ReadOutPlaces();
    for (SceneObject* part : {&Banks->Holder(), left.Get(), views.Get(), tools.Get()}) {
        for (const CanvasRect* child : RectOf(*part).Children()) {
            if (tools == &child->object()) continue;
            if (Rect place = child->AreaOnScreen(); !place.IsEmpty()) places.push_back(place);
        }
    }
    for (const Ref<CanvasRect>& lane : portrait->lanes) {
        if (!lane || !lane->object().IsActiveInScene()) continue;
        const auto* group = lane->object().Parent()->Get<CanvasGroup>();   // a tutorial may have faded the lane
        if (!group || group->Alpha() > 0) places.push_back(lane->AreaOnScreen());
    }
    return places;
}

}   // namespace game
