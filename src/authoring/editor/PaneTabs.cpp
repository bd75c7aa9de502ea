/*
 * Runs the two side panes, in which a row of tabs decides which panel is visible. The shared base
 * builds the frame and pairs tabs with panels by index; the derived classes fill in their panels
 * and translate their Tab values into that index. A press on a tab runs its action, which ends in
 * ShowPanel. The left pane can also fold: its tab row then moves to the top bar, and returns when
 * a tab is chosen again.
 */
#include "authoring/editor/PaneTabs.h"

#include "authoring/editor/GeneratePanel.h"
#include "authoring/editor/MainPanels.h"
#include "authoring/editor/NodePanel.h"
#include "authoring/editor/ProjectSettingsPanel.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/canvas/SplitView.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game::AITreeGen {

namespace {

constexpr float TABS_HEIGHT = 38, MARGIN = 8;

void PlaceOnPane(SceneObject& tabRow) {
    RectOf(tabRow).SetAnchors(TOP_LEFT, TOP_RIGHT).SetPivot(TOP);
    // The anchors stretch the row across the pane, so the negative width is what is left free: 8
    // on either side. In a pane 400 wide the row is 384.
    RectOf(tabRow).SetSizeDelta({-2 * MARGIN, TABS_HEIGHT}).SetAnchoredPosition({0, -MARGIN});
}

}   // namespace

void PaneTabs::BuildFrame() {
    // The panels start 54 below the top: the margin, the row's 38, and the margin again.
    panels = &AddRect(object(), "panels").Fill({.top = TABS_HEIGHT + 2 * MARGIN}).object();
    tabRow = &Look::AddRow(object(), "tabs", 6);
    PlaceOnPane(*tabRow);
}

// The tab and its panel are added together, so that both have the same index. ShowPanel relies on
// this, and nothing else may be put among the panels.
SceneObject& PaneTabs::AddPanel(const std::string& name, std::string hint, Kit::Action select) {
    tabs.push_back(&Kit::AddTab(*tabRow, "tab-" + name, std::move(hint), std::move(select)));
    return AddRect(*panels, name + " panel").object();
}

void PaneTabs::ShowPanel(std::optional<size_t> index) {
    for (size_t i = 0; i < tabs.size(); ++i) {
        // An empty index equals no number, so it switches off all tabs and hides all panels.
        tabs[i]->SetActiveMenuItem(index == i);
        panels->Child(i).SetActive(index == i);
    }
}

// -- The left pane

void MainPaneTabs::Build(SplitView& split, SceneObject& bar) {
    mainSplitView = &split;
    topBar = &bar;
    BuildFrame();
    auto add = [this](const char* name, const char* hint, Tab tab) -> SceneObject& {
        return AddPanel(name, hint, [this, tab] {
            if (tab == Tab::Projects) bench().projects.RefreshProjectsList();
            SelectPanelTab(tab);
        });
    };
    // These calls must follow the order of the Tab enum. None comes first there and has no panel,
    // so Settings, with the value 1, is panel 0.
    AddTo<SettingsPanel>(add("settings", "Settings", Tab::Settings), core());
    AddTo<ProjectsPanel>(add("projects", "Projects", Tab::Projects), core());
    AddTo<Logger>(add("logs", "Log", Tab::Logs), core());

    // The counter sits on the tab that was added last, so this has to follow the Log tab directly.
    logsCount = &Look::AddPlain(tabs.back()->object(), 12, Look::HIGHLIGHT, true);
    logsCount->object().name = "logs-count";
    logsCount->rect().PlaceAt(TOP_RIGHT, {-2, 0}, {40, 16});
    Look::Align(*logsCount, TextAlign::Right);
    bench().journal.OnLine.Connect(this, [this](const std::string&) {
        // Lines are counted only while the log is out of view, which includes the time when the
        // pane is folded.
        if (currentTab != Tab::Logs) SetLogsTabCount(newLogsCounter + 1);
    });
    AddPlayButtons();
    // Opens the panel because currentTab is still None. A second call with the same tab would fold
    // the pane.
    SelectPanelTab(Tab::Projects);
}

void MainPaneTabs::AddPlayButtons() {
    SceneObject& end = Look::AddRow(*tabRow, "play");
    // Takes the width that the tabs leave over, so the play buttons stand at the far right.
    end.Add<LayoutElement>().SetFlexible({1, -1});
    end.Get<HorizontalLayout>()->SetAlignment(RIGHT);
    auto add = [&](const char* name, const char* hint, Kit::Action action) {
        UIToggleButton& button = Kit::AddTab(end, name, hint, std::move(action));
        button.face->SetStyle({.top = Look::MAIN, .bottom = Look::MAIN.Times(0.74f), .radius = Look::CHIP_RADIUS});
        button.sign->SetColor(Look::TEXT);
        return &button;
    };
    playButton = add("tab-play", "Play this tree as an event", [this] { core().Play(); });
    playSyncButton =
        add("tab-play-sync", TuningSheetService::IsSetUp() ? "Call the sheet, then play" : "No sheet service is set up",
            [this] { core().PlayAfterSync(); });
    // The preference and the state of the start are polled, so a change to either shows within
    // about a tenth of a second.
    RefreshEvery(end, 0.1_s, [this] { RefreshPlayButtons(); });
}

void MainPaneTabs::RefreshPlayButtons() {
    bool syncs = PlayerPrefsUtil::GetInt(Preference::AUTO_SYNC_ON_PLAY);
    playButton->object().SetActive(!syncs);
    playSyncButton->object().SetActive(syncs);
    Kit::Enable(*playButton, !core().IsStartingPlay());
    Kit::Enable(*playSyncButton, TuningSheetService::IsSetUp());
}

void MainPaneTabs::SelectPanelTab(Tab tab) {
    // Choosing the tab that is already shown turns it into None, which folds the pane. Any other
    // tab opens the pane or just changes the panel.
    currentTab = tab == currentTab ? Tab::None : tab;
    bool isFolded = currentTab == Tab::None;
    // The row moves only when the fold really changes; a switch between tabs of an open pane skips
    // this. Back in the pane the row needs its anchors and offsets set again, as it was laid out
    // by the bar meanwhile.
    if (isFolded != mainSplitView->IsCollapsed()) {
        tabRow->SetParent(isFolded ? topBar : &object(), Place::Drop);
        tabRow->GetOrAdd<LayoutElement>().SetFlexible({0, -1});
        isFolded ? tabRow->MoveToBack() : PlaceOnPane(*tabRow);
        mainSplitView->SetCollapsed(isFolded);
    }
    // Projects has the value 2 and so shows panel 1. None must not get this far, as subtracting
    // from 0 would wrap around.
    ShowPanel(isFolded ? std::nullopt : std::optional(size_t(currentTab) - 1));
    if (currentTab == Tab::Logs) SetLogsTabCount(0);
}

void MainPaneTabs::SetLogsTabCount(int count) {
    newLogsCounter = count;
    logsCount->SetText(count > 0 ? std::to_string(count) : "");
}

// -- The right pane

void ProjectPaneTabs::Build() {
    BuildFrame();
    auto add = [this](const char* name, const char* hint, Tab tab) -> SceneObject& {
        return AddPanel(name, hint, [this, tab] { SelectTab(tab); });
    };
    AddTo<GeneratePanel>(add("generate", "Generate", Tab::Generate), core());
    AddTo<NodePanel>(add("node", "The selected node", Tab::Node), core());
    AddTo<AssetsPanel>(add("assets", "Assets", Tab::Assets), core());
    // This panel holds just a note, but it must keep its place: without it the project settings
    // would no longer be panel 4, as their Tab value says.
    Kit::AddWords(Kit::AddPage(add("missions", "Missions", Tab::Missions), "Missions"), "note",
                  "A project has no missions of its own. Those that it is played with are in content/events/import.");
    AddTo<ProjectSettingsPanel>(add("project-settings", "The project, and all its nodes", Tab::ProjectSettings),
                                core());
    SelectTab(Tab::Generate);
}

void ProjectPaneTabs::SelectTab(Tab tab) {
    // This enum has no None, so the value is the index itself, and choosing the same tab twice
    // doesn't fold anything.
    ShowPanel(size_t(tab));
    if (tab == Tab::Node) editor().ShowInNodePanelAgain();
}

}   // namespace game::AITreeGen
