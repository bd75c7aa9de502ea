/*
 * Puts a button on a canvas of its own and, behind it, a window with tabs and pages. Everything is
 * built late and once: the canvas when the menu is allowed, the window at its first opening, each
 * page when it is first shown. From then on opening, closing and changing pages only switch
 * objects on and off. While the menu is open, each frame renews the answer line and the size.
 */
#include "debug/menu/DebugMenu.h"

#include "core/Constants.h"
#include "core/DebugAnswer.h"
#include "debug/menu/DebugGates.h"
#include "debug/menu/DebugWidgets.h"
#include "debug/rules/DebugController.h"
#include "ui/kit/WindowCanvas.h"

using namespace engine;

namespace game {

namespace {

constexpr float WIDEST = 900, MARGIN = 8, BUTTON_ROOM = 42;

SceneObject& BuildPage(SceneObject& list, DebugPage page) {
    BuildScope building;
    SceneObject& column = Look::AddColumn(list, fmt::format("page {}", NameOf(page)), 5);
    for (const DebugGroup* group : DebugGroup::On(page)) {
        DebugGroup::Rows rows = group->PresentRows();
        // A group without present rows leaves no heading behind.
        if (rows.empty()) continue;
        DebugLook::AddLine(column, Look::HIGHLIGHT).SetText(group->heading);
        for (const DebugRow& row : rows) DebugLook::AddRow(column, row);
    }
    return column;
}

bool HasRows(DebugPage page) {
    // The same test as in BuildPage, so a page that gets a tab had something to show when the tabs
    // were made.
    return std::ranges::any_of(DebugGroup::On(page), [](auto* group) { return !group->PresentRows().empty(); });
}

}   // namespace

void DebugMenu::OnStart() {
    if (DebugController::CheckDebugMode()) AddButton();
}

// The override may come with a login, long after the scene began.
void DebugMenu::OnFixedStep() {
    // Once the screen exists this costs one comparison, and no second button appears.
    if (!screen && Constants::ZUR_DEBUG_OVERRIDE) AddButton();
}

void DebugMenu::OnFrame() {
    if (!IsOpen()) return;
    ShowAnswer();
    FitView();
}

void DebugMenu::AddButton() {
    if (screen) return;
    LogInfo("Debug Menu is Allowed.");
    BuildScope building;
    screen = AddWindowCanvas(scene().Add("debug menu"), CANVAS_ORDER).object();
    SceneObject& button = DebugLook::AddButton(*screen, "debug", [this] { ShowHideView(); }).object();
    RectOf(button).PlaceAt(TOP, {0, -6}, {66, 30});
}

void DebugMenu::ShowHideView() {
    // Closing comes before the check of the mode, so an open menu can be closed even if the
    // permission has gone.
    if (IsOpen()) return Close();
    if (!DebugController::CheckDebugMode()) return;
    AddButton();
    if (!view) AddView();
    view->SetActive(true);
    // The last page may have no tab here, and then the first tab is taken. Without any tabs
    // begin() must not be read, so the last page stays.
    ShowPage(tabs.contains(lastPage) || tabs.empty() ? *lastPage : tabs.begin()->first);
}

void DebugMenu::Close() {
    if (instance && instance->view) instance->view->SetActive(false);
}

void DebugMenu::SetVisible(bool visible) {
    // The view is a child of the screen, so this hides the button and an open menu together, and
    // the view keeps its own state.
    if (instance && instance->screen) instance->screen->SetActive(visible);
}

void DebugMenu::AddView() {
    BuildScope building;
    view = Look::AddColumn(*screen, "debug view", 8);
    RectOf(*view).PlaceAt(TOP, {0, -BUTTON_ROOM}, {WIDEST, 0});
    view->Add<Image>().SetStyle({.top = Look::GLASS, .bottom = Look::NIGHT, .radius = Look::BUTTON_RADIUS});
    view->Get<VerticalLayout>()->SetPadding({.left = 14, .right = 14, .top = 10, .bottom = 10});
    view->Add<SizeFitter>().SetFits(false, true);
    // This gate is asked on enabling, so it checks the permission again at each opening.
    PutBehind(DebugGates::DebugPanelHelper, *view);

    SceneObject& strip = DebugLook::AddFlow(*view, "tabs");
    for (int i = 0; i < int(DebugPage::COUNT); ++i) {
        auto page = DebugPage(i);
        if (!HasRows(page)) continue;
        tabs[page] = Look::AddTab(strip, NameOf(page), nullptr, [this, page] { ShowPage(page); });
        tabs[page]->object().name = fmt::format("debug {}", NameOf(page));   // the HUD has a "Shop", too
        tabs[page]->object().GetOrAdd<LayoutElement>().SetPreferred({80, 32});
    }
    list = Look::AddList(*view, "pages");
    // FitView sets the height of this element, so it must exist before the first page is shown.
    list->Parent()->Add<LayoutElement>();
    answer = DebugLook::AddVerbatimLine(*view);
}

void DebugMenu::ShowAnswer() {
    auto& [level, text] = *DebugAnswer::last;
    size_t lineEnd = text.find('\n');
    // "a\nb" is shown as "a see the log".
    answer->SetText(lineEnd == text.npos ? text : text.substr(0, lineEnd) + " see the log");
    answer->SetColor(level == LogLevel::Info ? Look::AFFORDABLE : Look::ENTROPY);
}

// Makes the menu as high as its page, as far as the window has room.
void DebugMenu::FitView() {
    if (!view->IsActiveInScene()) return;
    // A screen of 1000 by 700 leaves 984 by 650, so the view is 900 wide.
    Vector2 room = RectOf(*screen).Size() - Vector2(2 * MARGIN, BUTTON_ROOM + MARGIN);
    RectOf(*view).SetWidth(std::min(WIDEST, room.x));
    SceneObject& window = *list->Parent();
    // What the tabs, the padding and the answer take up. With 100 of it and 650 of room, a list
    // 800 high gets a window of 550.
    float aroundWindow = RectOf(*view).Height() - RectOf(window).Height();
    window.Get<LayoutElement>()->SetPreferredHeight(std::min(RectOf(*list).Height(), room.y - aroundWindow));
}

void DebugMenu::ShowPage(DebugPage page) {
    lastPage = page;
    // The lookup adds an empty entry for a new page, which is filled at once; the loop below
    // relies on that.
    if (!pages[page]) pages[page] = BuildPage(*list, page);
    for (auto& [which, column] : pages) column->SetActive(which == page);
    for (auto& [which, tab] : tabs) tab->SetActiveMenuItem(which == page);
    // Fits the new page now instead of at the next frame.
    FitView();
}

}   // namespace game
