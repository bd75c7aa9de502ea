/*
 * Finds chapters, tells which state they are in, and ends them. A chapter's state isn't stored in
 * one place: it follows from its collected missions, from its glitch, and from the breach that
 * holds back the later part of each track. Once its missions are collected, a chapter is pending
 * until EndChapter marks its glitch, rechecks the missions and asks for the cutscene. Much of the
 * code relies on the chapters of a track lying in one vector in the order of play, and steps or
 * compares by pointer.
 */
#include "chamber/rules/ChamberGlitches.h"
#include "chamber/rules/FutureBreach.h"
#include "chamber/rules/Singularity.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemLiterals.h"
#include "items/ItemTiles.h"
#include "missions/rules/ChapterCutscene.h"
#include "missions/rules/PrimaryMissionController.h"
#include "save/SaveSystem.h"

// The part of PrimaryMissionController that deals with chapters and how they end.
namespace game {

using MissionsV2::Chapter;
using MissionsV2::TRACKS;
using MissionsV2::TreeType;

namespace {

constexpr std::pair<std::string_view, std::string_view> CHAPTERS_OF_FUTURE_GATES[] = {
    {"k_future_space"_id, "k_reusable_rocket"_id},    {"k_future_intelligence"_id, "k_artificial_intelligence"_id},
    {"k_future_exploration"_id, "k_lunar_base"_id},   {"k_future_life"_id, "k_augmented_human"_id},
    {"k_future_earth"_id, "k_earth_optimization"_id},
};

}   // namespace

Chapter* PrimaryMissionController::GetChapter(std::string_view chapterId) const {
    if (chapterId.empty()) return nullptr;
    for (TreeType track : TRACKS)
        if (Chapter* chapter = runtime->FindChapter(track, chapterId)) return chapter;
    return nullptr;
}

TreeType PrimaryMissionController::GetTreeTypeOfChapter(std::string_view chapterId) const {
    const Chapter* chapter = GetChapter(chapterId);
    return chapter ? chapter->treeType : TreeType::NONE;
}

std::string PrimaryMissionController::GetChapterOfGlitch(std::string_view glitchId) const {
    // An id that names a chapter itself is returned as it is. Otherwise a mapping counts only if
    // its chapter exists in the content, and the search goes on past those whose chapter doesn't.
    if (HasChapter(glitchId)) return std::string(glitchId);
    for (const auto& mapping : TerminusChamberProgress::NodeMappings())
        if (mapping.GlitchId == glitchId && HasChapter(mapping.ChapterId)) return std::string(mapping.ChapterId);
    return "";
}

const Chapter* PrimaryMissionController::GetPreviousChapter(std::string_view chapterId) const {
    const Chapter* chapter = GetChapter(chapterId);
    // Stepping back by one is valid because the chapter is an element of its track's vector. The
    // first one has nothing before it and gives null. The chapter's treeType must name the track
    // that holds it.
    return chapter && chapter != &Unit().Track(chapter->treeType).front() ? chapter - 1 : nullptr;
}

Chapter* PrimaryMissionController::GetCurrentChapter(TreeType track) const {
    const ChapterMission* mission = runtime->GetCurrentMission(track);
    return mission ? runtime->FindChapter(track, mission->ChapterId) : nullptr;
}

ItemInfo& PrimaryMissionController::GetNextChapter(TreeType track) const {
    const Chapter* chapter = GetCurrentChapter(track);
    bool hasNext = chapter && chapter != &Unit().Track(track).back();
    // chapter[1] is the next element of the track, so the last chapter has to be ruled out first.
    // Without a next chapter the answer is the error item, not null.
    return hasNext ? ChamberGlitches::GetGlitchFromItemID(chapter[1].chapterId) : ItemInfo::FindItem("item_error"_id);
}

Chapter* PrimaryMissionController::GetShownChapter(TreeType track) const {
    Chapter* pending = GetPendingChapter(track);
    // A chapter that waits for its end stays on show, ahead of whichever chapter was activated
    // last.
    return pending ? pending : activated[IndexOf(track)];
}

bool PrimaryMissionController::IsChapterActive(std::string_view chapterId) const {
    const Chapter* chapter = GetChapter(chapterId);
    if (!chapter) return false;
    const Chapter* pending = GetPendingChapter(chapter->treeType);
    // A pending chapter takes over its whole track: until it ends, no other chapter there counts
    // as active.
    if (pending) return pending == chapter;
    // A track that has reached the breach waits there, and its glitches behind the breach wait, too.
    return GetCurrentChapter(chapter->treeType) == chapter &&
           !ShouldHideMissionForFutureBreach(chapter->treeType, chapterId);
}

bool PrimaryMissionController::IsChapterPast(std::string_view chapterId) const {
    const Chapter* chapter = GetChapter(chapterId);
    return chapter && IsChapterComplete(*chapter);
}

bool PrimaryMissionController::IsChapterComplete(const Chapter& chapter) {
    const ItemInfo* glitch = chapter.Glitch();
    // Without a glitch there is nothing to record the end, so such a chapter doesn't count as
    // complete.
    return glitch && glitch->IsChapterPast();
}

bool PrimaryMissionController::IsChapterLive(const Chapter& chapter) {
    const ItemInfo* glitch = chapter.Glitch();
    // A glitch that has a tile must be owned before its chapter's missions can progress. Where
    // there is no glitch, or no tile for it, there is nothing to wait for.
    return !glitch || glitch->OwnsAnyAmountOf() || !HasTile(*glitch);
}

auto PrimaryMissionController::GetChapterProgress(std::string_view chapterId) const -> ChapterProgress {
    const Chapter* chapter = GetChapter(chapterId);
    if (!chapter) return {};
    return {.completed = int(std::ranges::count_if(chapter->missions, &ChapterMission::Complete)),
            .collected = int(std::ranges::count_if(chapter->missions, &ChapterMission::collected)),
            .total = int(chapter->missions.size())};
}

// --- The end of a chapter

Chapter* PrimaryMissionController::GetPendingChapter(TreeType track) const {
    // Goes in the order of play and stops at the first chapter with an uncollected mission. If A
    // is past, B is collected but not past, and C is open, the answer is B; if B were open, it
    // would be null. Chapters without a glitch are stepped over, as they can't be ended.
    for (Chapter& chapter : Unit().Track(track)) {
        if (!chapter.AllCollected()) return nullptr;
        const ItemInfo* glitch = chapter.Glitch();
        if (!glitch || glitch->IsChapterPast()) continue;
        return ShouldHideMissionForFutureBreach(track, chapter.chapterId) ? nullptr : &chapter;
    }
    return nullptr;
}

bool PrimaryMissionController::EndChapter(TreeType track) {
    const Chapter* chapter = GetPendingChapter(track);
    // Even a pending chapter has to wait until a_ascension is owned.
    if (!chapter || !"a_ascension"_item->OwnsAnyAmountOf()) return false;
    // Can't be null, because GetPendingChapter skips chapters without a glitch.
    ItemInfo& glitch = *chapter->Glitch();
    glitch.SetOwned(1);
    glitch.EndChapter();
    std::optional<SingularityPhase> phaseBefore = Singularity::EndChapter(glitch);
    upgradeStats().MarkStale();   // some upgrades grow with the chapters that are over
    SaveSystem::QueueSaveAtEndOfFrame();
    // Runs after the glitch is marked, so that activation sees the chapter as over, and before the
    // listeners, so that they find the track's new state.
    CheckMissionProgress();
    onChapterComplete.Raise(track);
    ChapterCutscene{.kind = ChapterCutscene::Kind::ChapterCompletes,
                    .glitch = glitch.type,
                    .endOn = chapter->chapterId,
                    .phaseBefore = phaseBefore}
        .Ask();
    return true;
}

// --- The breach and the future

std::string_view PrimaryMissionController::FirstChapterBehindBreach(TreeType track) {
    constexpr std::string_view FIRST[] = {"item_marsupials"_id, "tech_stonehenge"_id, "item_the_future"_id};
    // The entries must stand in the order that IndexOf gives the tracks.
    return FIRST[IndexOf(track)];
}

bool PrimaryMissionController::ShouldHideMissionForFutureBreach(TreeType track, std::string_view chapterId) {
    const PrimaryMissionController* missions = primaryMissions();
    if (!missions || track == TreeType::NONE || FutureBreach::IsFutureBreachPt1Finished()) return false;
    // The whole future track lies behind the breach, so its chapters needn't be compared.
    if (track == TreeType::FUTURE) return true;
    const Chapter* gate = missions->runtime->FindChapter(track, FirstChapterBehindBreach(track));
    const Chapter* chapter = missions->runtime->FindChapter(track, chapterId);
    // Both pointers lead into the same vector, so comparing them compares the order of play. The
    // gate chapter is hidden along with those after it. If either isn't in the track, nothing is
    // hidden.
    return gate && chapter && chapter >= gate;
}

bool PrimaryMissionController::IsValidationReady() const {
    if (FutureBreach::IsFutureBreachPt1Finished()) return false;
    auto validates = [](const ChapterMission& mission) { return mission.AsksFor(ValidateMissionItemId); };
    for (const Chapter& chapter : Unit().trackTwo) {
        if (std::ranges::none_of(chapter.missions, validates)) continue;
        // The first chapter that asks for the validation decides alone, and later ones aren't
        // looked at. Its missions must be collected, the chapter itself must be over, and the
        // breach must stand at exactly 100.
        return chapter.AllCollected() && IsChapterComplete(chapter) && FutureBreach::GetFutureBreachProgress() == 100;
    }
    return false;
}

std::string_view PrimaryMissionController::ChapterOfFutureGate(std::string_view futureGateId) {
    for (auto [gate, chapter] : CHAPTERS_OF_FUTURE_GATES)
        if (gate == futureGateId) return chapter;
    return "";
}

const Chapter* PrimaryMissionController::GetFutureGateChapter(std::string_view futureGateId) const {
    std::string_view chapter = ChapterOfFutureGate(futureGateId);
    // A known gate whose chapter isn't in the future track also gives null, but without the error
    // below.
    if (!chapter.empty()) return runtime->FindChapter(TreeType::FUTURE, chapter);
    engine::LogError(
        "{} is not a valid FutureGateID according to PrimaryMissionController.FutureGateChapterRequirement",
        futureGateId);
    return nullptr;
}

bool PrimaryMissionController::IsFutureGateChapterRequirementMet(std::string_view futureGateId) const {
    const Chapter* chapter = GetFutureGateChapter(futureGateId);
    return chapter && IsChapterActiveOrPast(chapter->chapterId);
}

}   // namespace game
