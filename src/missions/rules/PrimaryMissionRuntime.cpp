/*
 * Finds the current mission of a track, measures objectives and carries out claims. Objectives
 * that count growth need PrepareStatBaseline before CheckProgress, and stand still until then.
 * RequestClaim only answers whether a claim is possible; ConfirmClaim pays, opens glitches, tells
 * the listeners and queues a save. Missions and chapters are passed around as pointers into data
 * and compared by address, so its vectors must not be resized or copied from while such pointers
 * are in use.
 */
#include "missions/rules/PrimaryMissionRuntime.h"

#include "economy/Calculator.h"
#include "engine/base/EnumNames.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "items/ItemSearches.h"
#include "items/ItemTiles.h"
#include "missions/rules/ChapterCutscene.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"
#include "missions/rules/PrimaryMissionInteractionProgress.h"
#include "missions/rules/PrimaryMissionOomCalculator.h"
#include "missions/rules/Prize.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveSystem.h"

namespace MissionsV2 {

using namespace game;
using Catalog = PrimaryMissionInteractionCatalog;

namespace {

// These are the objectives that AccumulateDelta measures, and so the ones that need a baseline.
bool CountsGrowth(const Objective& objective) {
    return objective.type == ObjectiveType::Stat || PrimaryMissionRuntime::IsDeltaCollect(objective);
}

// PrepareStatBaseline and AccumulateDelta must both read through here, or the difference between
// their readings would mean nothing.
double SourceValue(const Objective& objective) {
    const std::string& key = objective.reqItemId.Id();
    return std::max(0.0, Catalog::IsDeltaSourceKey(key) ? PrimaryMissionInteractionProgress::GetDeltaSourceValue(key)
                                                        : objective.GetReqItem().owned());
}

// When the source falls, only the baseline falls with it: growth from the new amount counts again.
void AccumulateDelta(Objective& objective) {
    // Without a baseline, everything the source held before the mission would count as growth.
    if (!objective.statBaselineCaptured) return;
    double source = SourceValue(objective);
    // The exchange stores the new baseline and returns the old one. From a baseline of 100, a
    // source of 130 adds 30; a fall to 50 adds 0; a rise to 60 then adds 10, which makes 40 in
    // all.
    objective.currentValue += std::max(0.0, source - std::exchange(objective.statBaselineValue, source));
}

void MeasureCollect(Objective& objective) {
    // Progress never falls here: a player who had 8 and now has 3 keeps 8.
    auto keepHighest = [&](double count) { objective.currentValue = std::max(objective.currentValue, count); };
    const Catalog::Definition* interaction = Catalog::Find(objective.reqItemId.Id());
    if (!interaction) return keepHighest(objective.GetReqItem().owned());
    switch (interaction->kind) {
        case Catalog::Kind::LiveCount:
            return keepHighest(PrimaryMissionGeneratorCounter::CountForMissionKey(interaction->Key));
        case Catalog::Kind::DeltaSource: return AccumulateDelta(objective);
        // There is no amount to read for an event, so its value stays as it is and CheckProgress
        // only compares it.
        case Catalog::Kind::Event: return;
    }
}

// False for a type that nothing measures.
bool Measure(Objective& objective) {
    switch (objective.type) {
        case ObjectiveType::Collect: MeasureCollect(objective); return true;
        case ObjectiveType::Photo: return true;
        // Unlike Collect, this follows the amount down when the player spends, until the objective
        // is complete.
        case ObjectiveType::Cost: objective.currentValue = std::max(0.0, objective.GetReqItem().owned()); return true;
        case ObjectiveType::Rank: objective.currentValue = objective.GetReqItem().GetCurrentLevel(); return true;
        case ObjectiveType::Stat: AccumulateDelta(objective); return true;
        default: return false;
    }
}

bool PaysVaradodiz(const Mission& mission) {
    return std::ranges::any_of(mission.prizes,
                               [](const auto& prize) { return prize->kind == Reward::Kind::Varadodiz; });
}

// Must run before the prizes are paid, while the state still shows whether this is the first
// payout. Owning the achievement or having prestiged the main simulation keeps the event from
// being raised.
void UnlockVaradodizOnFirstPayout(const Mission& mission) {
    if (!PaysVaradodiz(mission) || Calculator::HasPrestigedMainSim()) return;
    if ("achievement_tut_riduvi"_item->OwnsAnyAmountOf()) return;
    Achievement::MarkAndCheck("achievement_tut_riduvi"_id);
    PrimaryMissionRuntime::OnFirstVaradodiz.Raise();
}

void LogMissionComplete(Unit& unit, const Mission& mission) {
    // The number logged is the mission's place in the list of the whole unit, so a mission
    // inserted earlier shifts the numbers of those behind it.
    std::vector<Mission*> all = unit.AllMissions();
    Analytics::LogMissionComplete(std::to_string(std::ranges::find(all, &mission) - all.begin()),
                                  mission.objectives.empty() ? mission.id : mission.objectives.front().reqItemId.Id());
}

}   // namespace

PrimaryMissionRuntime::PrimaryMissionRuntime(MissionData authored) : data(std::move(authored)) {
    // unit() takes the front of this list, which must therefore never be empty.
    if (data.units.empty()) data.units.emplace_back();
    for (TreeType track : TRACKS) {
        for (Chapter& chapter : unit().Track(track)) {
            chapter.treeType = track;
            for (Mission& mission : chapter.missions) {
                // A mission on its own can't tell where it belongs. Claims and CreditableMissions
                // use these two fields to find its chapter again.
                mission.OwnerTrack = track;
                mission.ChapterId = chapter.chapterId;
            }
        }
    }
}

// --- Where the player is

Chapter* PrimaryMissionRuntime::FindChapter(TreeType track, std::string_view chapterId) {
    std::vector<Chapter>& chapters = unit().Track(track);
    auto found = std::ranges::find(chapters, chapterId, &Chapter::chapterId);
    return found == chapters.end() ? nullptr : &*found;
}

bool PrimaryMissionRuntime::IsTrackUnlocked(TreeType track) {
    const std::vector<Chapter>& chapters = unit().Track(track);
    // A finished first chapter keeps the track unlocked even if its requirements are no longer
    // met.
    return !chapters.empty() && (chapters.front().AllCollected() || chapters.front().ReqsMet(unit()));
}

Mission* PrimaryMissionRuntime::GetCurrentMission(TreeType track) {
    for (Chapter& chapter : unit().Track(track)) {
        if (chapter.AllCollected()) continue;
        // A chapter whose own requirements aren't met ends the search. If only its remaining
        // missions are waiting, the search goes on into the next chapter.
        if (!chapter.ReqsMet(unit())) return nullptr;
        for (Mission& mission : chapter.missions)
            if (!mission.collected && mission.ReqsMet(unit())) return &mission;
    }
    return nullptr;
}

void PrimaryMissionRuntime::CreditableMissions(TreeType track, std::vector<Mission*>& missions) {
    Mission* current = GetCurrentMission(track);
    if (!IsCreditable(current, track)) return;
    missions.push_back(current);
    // FindChapter can't return null here, because the current mission comes from this track and
    // the constructor gave it its chapter's id.
    for (Mission& other : FindChapter(track, current->ChapterId)->missions)
        if (&other != current && other.active && !other.collected) missions.push_back(&other);
}

bool PrimaryMissionRuntime::IsCreditable(const Mission* mission, TreeType track) {
    return mission && !PrimaryMissionController::ShouldHideMissionForFutureBreach(track, mission->ChapterId);
}

// --- Progress

bool PrimaryMissionRuntime::IsDeltaCollect(const Objective& objective) {
    return objective.type == ObjectiveType::Collect && Catalog::IsDeltaSourceKey(objective.reqItemId.Id());
}

bool PrimaryMissionRuntime::IsCurrencyStat(std::string_view reqItemId) {
    return reqItemId == "stat_entropy"_id || reqItemId == "stat_idea_this_sim"_id;
}

void PrimaryMissionRuntime::CheckProgress(Mission& mission) {
    for (Objective& objective : mission.objectives) {
        // Completion is final: a complete objective isn't measured again, so a later fall of its
        // amount can't undo it.
        if (objective.complete) continue;
        if (Measure(objective)) {
            objective.complete = objective.currentValue >= objective.reqAmount;
            objective.hidden &= !objective.complete;   // the prize names what it is for
            continue;
        }
        engine::LogWarning(
            "PrimaryMissionRuntime.CheckProgress: objective type {} (mission '{}', reqItemId '{}') has no evaluation "
            "logic - progress will not advance.",
            engine::NameOf(objective.type), mission.id, objective.reqItemId.Id());
    }
}

void PrimaryMissionRuntime::PrepareStatBaseline(Mission& mission) {
    for (Objective& objective : mission.objectives) {
        // Calling this again is harmless, since a baseline that is captured stays. A new one would
        // drop the growth since the last measurement.
        if (objective.statBaselineCaptured || !CountsGrowth(objective)) continue;
        objective.statBaselineValue = SourceValue(objective);
        objective.statBaselineCaptured = true;
    }
}

// Clears only the captured flag and keeps currentValue. An objective that has counted 40 still has
// 40 after the reboot, and adds to it once PrepareStatBaseline has run again.
void PrimaryMissionRuntime::PrepareForReboot() {
    for (Mission* mission : unit().AllMissions()) {
        if (mission->collected || !mission->active) continue;
        for (Objective& objective : mission->objectives)
            if (!objective.complete && IsDeltaCollect(objective)) objective.statBaselineCaptured = false;
    }
}

// --- Claims

ClaimRequestResult PrimaryMissionRuntime::RequestClaim(const Mission& mission) {
    using enum ClaimRequestResult;
    if (mission.collected) return AlreadyClaimed;
    // An active mission can be claimed even when it isn't the current one of its track; an
    // inactive one must be the current one.
    if (!mission.active && GetCurrentMission(mission.OwnerTrack) != &mission) return Unavailable;
    bool isBusy = PrimaryMissionController::newLifeCutsceneQueued || MissionController::waitingForLootbox();
    return isBusy ? Blocked : ShowPopup;
}

void PrimaryMissionRuntime::ConfirmClaim(Mission& mission) {
    // Only a repeated claim is stopped here. Whether the mission is available or something else is
    // shown is for RequestClaim to tell beforehand.
    if (mission.collected) return;
    UnlockVaradodizOnFirstPayout(mission);
    ClaimPrize(mission);
    LogMissionComplete(unit(), mission);
    MarkNonChapterGlitchDone(mission);
    AttemptToStartChapter(mission);
    // Raised after payment and the opening of glitches, so listeners see the mission as collected
    // and the state that follows from it.
    OnMissionClaimed.Raise(mission, mission.OwnerTrack);
    SaveSystem::QueueSaveAtEndOfFrame();
}

void PrimaryMissionRuntime::MarkNonChapterGlitchDone(const Mission& mission) {
    if (mission.objectives.empty()) return;
    const ItemInfo& item = mission.objectives.front().GetReqItem();
    // A chapter's id can be the type of its glitch. An item that has a chapter of that name is
    // left alone, and only a glitch without one is ended here.
    if (std::ranges::any_of(TRACKS, [&](TreeType track) { return FindChapter(track, item.type); })) return;
    if (ItemInfo* glitch = FindLinkedGlitchNode(item)) glitch->EndChapter();
}

// A tap opens a glitch that stands in the tree, before its chapter can be played. Any other glitch opens with the claim
// of its chapter's first mission, and has its scene then; it may be owned already, by a player who has bought what is
// behind it.
void PrimaryMissionRuntime::AttemptToStartChapter(const Mission& mission) {
    const Chapter* chapter = FindChapter(mission.OwnerTrack, mission.ChapterId);
    // Compares addresses, so the mission must be the one in the unit and not a copy.
    if (!chapter || &mission != &chapter->missions.front()) return;
    ItemInfo* glitch = chapter->Glitch();
    if (!glitch || (glitch->OwnsAnyAmountOf() && HasTile(*glitch))) return;
    glitch->SetOwned(1);
    ChapterCutscene{.glitch = glitch->type,
                    .endOn = mission.objectives.empty() ? "" : mission.objectives.front().reqItemId.Id(),
                    .followsPrize = true}
        .Ask();
}

DifficultyLevel PrimaryMissionRuntime::GetDifficulty(const Mission& mission) {
    // Rated once, on first use, and kept by address; later changes to the missions don't alter the
    // ratings. A mission that isn't in the map gets Normal, the zero value.
    if (difficulties.empty()) difficulties = PrimaryMissionOomCalculator::AnalyzeUnit(unit());
    return difficulties[&mission];
}

// --- What saves say

const std::vector<ChapterSaveData>& PrimaryMissionRuntime::SaveTrackFor(const UnitSaveData& unitSave, TreeType track) {
    // A track other than FUTURE and CIV falls to trackOne.
    return track == TreeType::FUTURE ? unitSave.trackThree
           : track == TreeType::CIV  ? unitSave.trackTwo
                                     : unitSave.trackOne;
}

bool PrimaryMissionRuntime::IsChapterComplete(size_t unitIndex, TreeType track, std::string_view chapterId) const {
    if (unitIndex >= data.units.size()) return false;
    // The save data is built anew for each call. It has to stay in a local variable, because
    // SaveTrackFor returns a reference into it.
    UnitSaveData saved = data.units[unitIndex].GetSaveData();
    const std::vector<ChapterSaveData>& chapters = SaveTrackFor(saved, track);
    auto found = std::ranges::find(chapters, chapterId, &ChapterSaveData::chapterId);
    return found != chapters.end() && found->complete;
}

}   // namespace MissionsV2
