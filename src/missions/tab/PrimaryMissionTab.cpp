/*
 * Shows one section per track and, when no track has a chapter to show, one of two messages
 * instead. Build creates everything once; after that, events only raise flags, and OnFrame redraws
 * when isStale is set. The counts have their own flag, isCountStale, so that GetCount can answer
 * without a redraw. Redraw brings the counts up to date itself, then passes each shown chapter to
 * its ChapterSection.
 */
#include "missions/tab/PrimaryMissionTab.h"

#include "chamber/rules/ChamberGlitches.h"
#include "chamber/rules/FutureBreach.h"
#include "economy/Calculator.h"
#include "engine/scene/Template.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/tab/ChapterSection.h"
#include "prestige/reboot/PrestigeManager.h"
#include "prestige/rules/FirstRebootGate.h"
#include "text/Localization.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/TabStrip.h"
#include "ui/kit/UIButtonBase.h"

namespace game {

using namespace engine;
using MissionsV2::TRACKS;
using MissionsV2::TreeType;

namespace {

// Indexed by IndexOf, so the order must be that of TRACKS: FUTURE has the value 3, hence index 2
// and "track_future".
constexpr const char* TRACK_TERMS[] = {"w_life", "w_civ", "track_future"};
constexpr float BUTTON_HEIGHT = 48;

SceneObject& AddMessage(SceneObject& page, const char* title) {
    SceneObject& message = Look::AddColumn(page, title, 12);
    RectOf(message).Fill({.left = 16, .right = 16, .top = 48});
    Look::AddIcon(message, FindSprite("ui/icons/trophy"), 56, Look::HIGHLIGHT);
    Look::AddTitle(message, title);
    return message;
}

SceneObject& AddWords(SceneObject& message, const char* text) {
    Label& words = Look::AddNote(message, text);
    Look::Align(words, TextAlign::Center);
    return words.object();
}

bool IsFirstRebootOpen() { return FirstRebootGate::CurrentState() == FirstRebootGate::State::Open; }

const RegisterTemplate page("ui/dashboard/Missions", [](SceneObject& parent) -> SceneObject& {
    SceneObject& object = AddRect(parent, "missions page").object();
    object.Add<PrimaryMissionTab>().Build();
    return object;
});

}   // namespace

void PrimaryMissionTab::Build() {
    tabs = AddSectionTabs(object());
    for (TreeType track : TRACKS) {
        SceneObject& column = tabs->AddSection(fmt::format("{} missions", NameOf(track)), TRACK_TERMS[IndexOf(track)]);
        sections[IndexOf(track)] = ChapterSection::AddTo(column, track);
    }
    claimAllButton = Look::AddButton(object(), "claim_all", Look::MAIN, [] {
                         // The controller is checked at the press, since it may be absent by then.
                         if (primaryMissions()) primaryMissions()->ClaimAll();
                     }).object();
    RectOf(*claimAllButton).SetAnchors(BOTTOM_LEFT, BOTTOM_RIGHT).SetPivot(BOTTOM).SetSizeDelta({0, BUTTON_HEIGHT});

    allMissionsComplete = AddMessage(object(), "missions_all_done");
    // These words and the button below have opposite conditions, so one gives way to the other
    // when the first reboot opens.
    ShowWhile(AddWords(*allMissionsComplete, "missions_all_done_text"), [] { return !IsFirstRebootOpen(); });
    auto& ocean =
        Look::AddButton(*allMissionsComplete, "first_reboot_open", Look::REBOOT, PrestigeManager::TriggerFirstPrestige);
    ShowWhile(ocean.object(), IsFirstRebootOpen);

    allPreBreachMissionsComplete = AddMessage(object(), "missions_at_breach");
    AddWords(*allPreBreachMissionsComplete, "missions_at_breach_text");
    auto& chamber = Look::AddButton(*allPreBreachMissionsComplete, "terminus_visit", Look::LEVEL,
                                    [] { ChamberGlitches::OnChamberWanted.Raise(); });
    ShowWhile(chamber.object(), ChamberGlitches::IsChamberOpen);

    // The badge is asked for also while the page is hidden.
    PrimaryMissionController::OnChanged.Connect(this, [this] { isStale = isCountStale = true; });
    // Another language changes the texts but not the numbers, so the count stays valid.
    localization().OnLanguageChanged.Connect(this, [this] { isStale = true; });
}

void PrimaryMissionTab::OpenAt(TreeType track) {
    if (!ui().hud) return;
    ui().hud->Dashboard->SetPanelState(AbstractDashboard::PanelState::Objectives);
    // The page is looked up after the panel state is set, and a missing page is tolerated.
    if (auto* tab = ui().Find<PrimaryMissionTab>()) tab->ScrollToTrack(track);
}

void PrimaryMissionTab::ScrollToTrack(TreeType track) {
    if (track == TreeType::NONE || !primaryMissions()) return;
    // OnEnable may just have started the routine that scrolls to the first claim. Left running, it
    // would move the view away from the requested track in the next frame.
    opening.Stop();
    // Redrawn at once rather than in the next OnFrame, so that the check below sees whether the
    // track has a section now.
    Redraw();
    if (sections[IndexOf(track)]->object().IsActive()) tabs->ScrollToSection(int(IndexOf(track)));
}

int PrimaryMissionTab::GetCount() {
    // The flag is cleared only if there is a controller. Without one, the last counts are returned
    // and the recount stays due.
    if (primaryMissions() && std::exchange(isCountStale, false)) CountAnew();
    return counts[0] + counts[1] + counts[2];
}

// A track's count adds its claimable missions, its repairable glitches and one for a pending
// chapter: 2 missions, 1 glitch and a pending chapter make 4. The member claimable holds missions
// alone, over all tracks, because it governs the button that claims them.
void PrimaryMissionTab::CountAnew() {
    const PrimaryMissionController& missions = *primaryMissions();
    std::vector<MissionsV2::Mission*> due = missions.ClaimableMissions();
    claimable = int(due.size());
    for (TreeType track : TRACKS) {
        counts[IndexOf(track)] = int(std::ranges::count(due, track, &MissionsV2::Mission::OwnerTrack)) +
                                 int(ChapterSection::GlitchesToRepair(track).size()) +
                                 (missions.GetPendingChapter(track) ? 1 : 0);
    }
}

void PrimaryMissionTab::OnEnable() { opening = StartRoutine(ShowFirstClaim()); }

// The badge has called for it, and it may lie far down.
Routine PrimaryMissionTab::ShowFirstClaim() {
    co_await NextFrame();   // until then the rows have no places
    // Checked again because a frame has passed since the routine began.
    if (!primaryMissions()) co_return;
    std::vector<MissionsV2::Mission*> due = primaryMissions()->ClaimableMissions();
    // The claim button is found by its object name, "claim " and the mission id, so a change to
    // that naming must be made here too. If there is no such object, the view stays where it is.
    SceneObject* claim = due.empty() ? nullptr : object().FindDescendant("claim " + due.front()->id);
    if (claim) tabs->BringIntoView(RectOf(*claim));
}

void PrimaryMissionTab::OnFrame() {
    DashboardPanel::OnFrame();
    // During an ascension the flag stays set, so the redraw is put off rather than lost.
    if (isStale && primaryMissions() && !Calculator::isAscending) Redraw();
}

void PrimaryMissionTab::Redraw() {
    isStale = false;
    // Called for its effect: it refreshes counts and claimable, which are used below. The
    // controller is used unchecked after it, so callers must test for it first.
    GetCount();
    const PrimaryMissionController& missions = *primaryMissions();
    int shown = 0;
    for (TreeType track : TRACKS) {
        int index = int(IndexOf(track));
        MissionsV2::Chapter* chapter = missions.GetShownChapter(track);
        tabs->SetShown(index, chapter);
        tabs->Tab(index).SetCount(counts[size_t(index)]);
        if (chapter) sections[size_t(index)]->Show(*chapter);
        shown += chapter != nullptr;
    }
    // One section needs no tabs, and takes their room.
    tabs->Strip().object().SetActive(shown > 1);
    claimAllButton->SetActive(claimable > 1);
    // With one section and three claimable missions, the top moves up by TabStrip::ROOM and the
    // bottom leaves 48 + 8 = 56 for the button.
    RectOf(tabs->object())
        .Fill({.top = shown > 1 ? 0 : -TabStrip::ROOM, .bottom = claimable > 1 ? BUTTON_HEIGHT + 8 : 0});

    // Tells the two empty pages apart: the breach message needs part 1 unfinished and a current
    // chapter on both ZEZ and CIV, although no chapter is shown.
    bool isAtBreach = !FutureBreach::IsFutureBreachPt1Finished() && missions.GetCurrentChapter(TreeType::ZEZ) &&
                      missions.GetCurrentChapter(TreeType::CIV);
    allPreBreachMissionsComplete->SetActive(shown == 0 && isAtBreach);
    allMissionsComplete->SetActive(shown == 0 && !isAtBreach);
}

}   // namespace game
