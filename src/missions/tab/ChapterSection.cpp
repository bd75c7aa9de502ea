/*
 * Builds the widgets of one track's section once in AddTo, then refreshes them from the chapter
 * passed to each Show. A different chapter makes Show rebuild the mission rows; otherwise the
 * existing rows are only updated. Mission rows match the chapter's missions by index, and glitch
 * rows match the glitches list by index, which their press handlers also read. Show uses the
 * mission controller without a null check, so callers must make sure that it exists.
 */
#include "missions/tab/ChapterSection.h"

#include "chamber/rules/ChamberGlitches.h"
#include "items/ItemMatchers.h"
#include "items/ItemNeeds.h"
#include "items/ItemTiles.h"
#include "missions/glitches/GlitchNode.h"
#include "missions/kit/MissionRouting.h"
#include "missions/rules/Glitches.h"
#include "missions/rules/PrimaryMissionController.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Look.h"
#include "ui/kit/UIButtonBase.h"

namespace game {

using namespace engine;
using MissionsV2::Chapter;
using MissionsV2::TreeType;

namespace {

// Any track other than CIV and FUTURE, NONE included, gets the title of life.
const char* FallbackChapterTitle(TreeType track) {
    return track == TreeType::CIV      ? "story_of_humans"
           : track == TreeType::FUTURE ? "story_of_the_future"
                                       : "story_of_life";
}

void UpdateSpoilerState(MissionsV2::Mission& mission) {
    if (mission.objectives.empty()) return;
    // The track's current mission is never hidden. For the others, the item of the first objective
    // decides for all objectives together, which is why a mission without objectives has to leave
    // above.
    bool isHidden = primaryMissions()->CurrentMission(mission.OwnerTrack) != &mission &&
                    PrimaryMissionController::IsHidden(mission.objectives.front().GetReqItem());
    for (MissionsV2::Objective& objective : mission.objectives) objective.hidden = isHidden;
}

// For a glitch that the tree hasn't grown up to, a press shows the way there.
void PressGlitch(const Ref<ItemInfo>& glitch) {
    if (!glitch) return;
    if (Glitches::IsShown(*glitch)) Glitch_Node::Repair(*glitch);
    else MissionRouting::LeadTo(*glitch);
}

}   // namespace

ChapterSection& ChapterSection::AddTo(SceneObject& column, TreeType track) {
    ChapterSection& section = column.Add<ChapterSection>();
    section.track = track;

    SceneObject& head = Look::AddRow(column, "head", 12);
    head.Get<HorizontalLayout>()->SetPadding({.left = 4, .top = 4, .bottom = 4});
    // The Image that is kept sits on the lens's first child; InitializeChapter gives it the
    // chapter's sprite.
    section.icon = Look::AddLens(head, "lens", nullptr, ColorOf(track), 46).object().Child(0).Get<Image>();
    SceneObject& words = Look::AddColumn(head, "words", 4);
    words.Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    section.title = Look::AddName(words, "");
    SceneObject& progress = Look::AddRow(words, "progress", 10);
    section.progress = DividedBar::AddTo(progress, ColorOf(track));
    section.progressText = Look::AddNote(progress, "");
    section.terminusButton =
        Look::AddIconButton(head, fmt::format("terminus {}", NameOf(track)), FindSprite("ui/icons/chamber"), [] {
            ChamberGlitches::OnChamberWanted.Raise();
        }).object();

    section.chapterComplete =
        ChapterCompleteButton::AddTo(column, fmt::format("finish chapter {}", NameOf(track)), track);
    section.glitchContainer = Look::AddColumn(column, "glitches", 6);
    section.missionsContainer = Look::AddColumn(column, "missions", 6);
    section.nextChapter = MissionRow::AddTo(
        column, fmt::format("next chapter {}", NameOf(track)), MissionRow::Form::Wide, ColorOf(track), [track] {
            // The next chapter is looked up at the press, not when the row is built, so the trail
            // leads to the one that follows at that moment.
            BreadcrumbTrailEffect::ShowTrail(
                ChamberGlitches::GetItemFromGlitchID(primaryMissions()->GetNextChapter(track).type));
        });
    return section;
}

std::vector<ItemInfo*> ChapterSection::GlitchesToRepair(TreeType track) {
    static const ItemInfoMatcher placed(
        [](const ItemInfo& item) { return item.category == CategoryType::GLITCH && HasTile(item); });
    std::vector<ItemInfo*> ready;
    if (track == TreeType::FUTURE) return ready;
    for (ItemInfo* glitch : placed) {
        if (!Glitches::CanBeRepaired(*glitch)) continue;
        bool isOfLife = Glitches::ItemBehind(*glitch).baseCost.a > 0;
        if (isOfLife == (track == TreeType::ZEZ)) ready.push_back(glitch);
    }
    return ready;
}

void ChapterSection::Show(Chapter& shown) {
    // Chapters are told apart by address, so the rows are rebuilt only when another Chapter object
    // is shown.
    if (chapter != &shown) InitializeChapter(shown);
    // The exchange stores the new version and hands back the old one, so the title is set once per
    // language change. InitializeChapter puts -1 there, which makes the title of a new chapter be
    // set even though the language stayed the same: with version 3, -1 differs from 3.
    if (std::exchange(textVersion, localization().Version()) != localization().Version()) {
        std::string name = shown.GetDisplayName();
        title->SetText(name.empty() ? LocalizedUiText::Get(FallbackChapterTitle(track)) : name);
    }
    auto [completed, collected, total] = primaryMissions()->GetChapterProgress(shown.chapterId);
    progress->Show(completed, collected, total);
    progressText->SetText(fmt::format("{} / {}", collected, total));
    terminusButton->SetActive(ChamberGlitches::IsChamberOpen());

    // The button is refreshed on every call, and its answer decides whether the missions make way
    // for it. A live chapter that is ending shows progress but no missions; one that isn't live
    // shows neither, and its glitch comes first among the glitch rows instead.
    bool isEnding = chapterComplete->Refresh(), isLive = PrimaryMissionController::IsChapterLive(shown);
    progress->object().Parent()->SetActive(isLive);   // before its glitch opens, a chapter has nothing to count
    missionsContainer->SetActive(isLive && !isEnding);
    if (missionsContainer->IsActive()) ShowMissions();
    ShowGlitches(isLive ? nullptr : shown.Glitch());
    ShowNextChapter();
}

void ChapterSection::InitializeChapter(Chapter& shown) {
    chapter = &shown;
    textVersion = -1;
    icon->SetSprite(shown.GetIcon());
    // The exchange empties the list before the old rows are destroyed, so the new rows start again
    // at index 0. Each row is switched off first, which hides it even if its object outlasts this
    // call.
    for (const Ref<MissionUI>& row : std::exchange(missions, {})) {
        row->object().SetActive(false);
        row->object().Destroy();
    }
    for (const MissionsV2::Mission& mission : shown.missions)
        missions.push_back(MissionUI::AddTo(*missionsContainer, mission.id, track, true));
}

void ChapterSection::ShowMissions() {
    // Row i belongs to mission i, as InitializeChapter added them in that order. The chapter must
    // therefore not lose or reorder missions while it is shown.
    for (size_t i = 0; i < missions.size(); ++i) {
        MissionsV2::Mission& mission = chapter->missions[i];
        // Rows of collected missions are switched off but stay in the list; removing them would
        // shift the indices of those that follow.
        missions[i]->object().SetActive(!mission.collected);
        if (mission.collected) continue;
        // The hidden flags are brought up to date before the row is refreshed from the mission.
        UpdateSpoilerState(mission);
        missions[i]->Refresh(mission);
    }
}

void ChapterSection::ShowGlitches(ItemInfo* gate) {
    glitches.clear();
    // The gate comes first even if it can't be repaired yet, and the loop below leaves it out.
    // With gate A and repairable A and B, the rows are A and B, not A twice.
    if (gate) glitches.push_back(gate);
    for (ItemInfo* glitch : GlitchesToRepair(track))
        if (glitch != gate) glitches.push_back(glitch);
    glitchContainer->SetActive(!glitches.empty());

    while (glitchRows.size() < glitches.size()) {
        // The handler keeps the row's index, not its glitch, because rows are reused: if row 1
        // changes from one glitch to another, its press acts on the new one. Surplus rows are
        // switched off below, so a visible row's index lies within the list.
        auto press = [this, index = glitchRows.size()] { PressGlitch(glitches[index]); };
        glitchRows.push_back(MissionRow::AddTo(*glitchContainer, "", MissionRow::Form::Wide, Look::METABITS, press));
    }
    for (size_t i = 0; i < glitchRows.size(); ++i) {
        MissionRow& row = *glitchRows[i];
        row.object().SetActive(i < glitches.size());
        if (i >= glitches.size()) continue;
        ItemInfo& glitch = *glitches[i];
        bool isReady = Glitches::CanBeRepaired(glitch);
        Glitches::Requirement requirement = Glitches::RequirementOf(glitch);
        row.object().name = "repair " + glitch.type;
        // Needs are listed only when the requirement is met and the glitch is still locked. Hence
        // three captions: ready, the missing needs, or the requirement; the progress is hidden
        // where unmet needs are named.
        std::string needs = requirement.isMet && glitch.locked() ? GetMissingNeeds(glitch) : "";
        row.caption->SetText(isReady ? LocalizedUiText::Format("glitch_row_ready", Glitches::NameBehind(glitch))
                             : needs.empty()
                                 ? LocalizedUiText::Format("glitch_row_shut", Glitch_Node::RequirementText(glitch))
                                 : needs);
        row.SetIcon(Glitches::ItemBehind(glitch).icon(), !isReady);
        row.SetProgress(requirement.reached, requirement.needed);
        row.ShowProgress(needs.empty());
        row.SetTint(isReady ? Look::BEYOND.WithAlpha(3) : Look::BEYOND);
    }
}

// The next chapter is shown by name only once its glitch is open, or the player has had what it is about.
void ChapterSection::ShowNextChapter() {
    const ItemInfo& glitch = primaryMissions()->GetNextChapter(track);
    const ItemInfo& item = ChamberGlitches::GetItemFromGlitchID(glitch.type);
    bool isKnown = glitch.OwnsAnyAmountOf() || item.OwnsAnyAmountOf() || item.TimesBought() > 0;
    nextChapter->object().SetActive(isKnown);
    if (!isKnown) return;
    nextChapter->caption->SetText(LocalizedUiText::Format("chapter_next", Chapter::GetDisplayName(item.type, true)));
    nextChapter->SetIcon(item.icon());
    // GetChapterProgress takes a chapter id, and the type of the item behind the glitch serves as
    // that id.
    auto [completed, collected, total] = primaryMissions()->GetChapterProgress(item.type);
    nextChapter->SetProgress(collected, total);
}

}   // namespace game
