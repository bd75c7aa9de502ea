/*
 * Changes missions outside the normal claim. ForcePatchMissions collects those whose items the
 * player already has, a pass that a stat lets happen once, then opens glitches and measures
 * progress again on each call. ResetPrimarySimMissons goes the other way and hands missions from a
 * given lock level up to TakeBackMission. Both end by checking progress, because the collected
 * flags they change decide which mission is current.
 */
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"
#include "save/SaveSystem.h"

// How PrimaryMissionController brings old saves up to date, and takes missions back.
namespace game {

using MissionsV2::Objective;
using MissionsV2::TRACKS;

namespace {

// The catalog is asked first, so the item lookup runs only for ids that aren't interaction keys.
bool AsksForAnItem(const Objective& objective) {
    return !PrimaryMissionInteractionCatalog::IsInteractionKey(objective.reqItemId.Id()) &&
           !objective.GetReqItem().IsErrorItem();
}

bool WasMetEarlier(const Objective& objective) {
    if (objective.type != MissionsV2::ObjectiveType::Collect || !AsksForAnItem(objective)) return false;
    ItemInfo& item = objective.GetReqItem();
    // Older saves remember the doors to the other simulations by their achievements only.
    bool wasEntered = (item.type == "item_the_rock"_id && "achievement_dinosaur"_item->OwnsAnyAmountOf()) ||
                      (item.type == "item_the_blackhole"_id && "achievement_beyond"_item->OwnsAnyAmountOf());
    // The test also writes: it grants the missing door, so that the owned count below can meet an
    // amount of 1.
    if (wasEntered && !item.OwnsAnyAmountOf()) item.SetOwned(1);
    return item.owned() >= objective.reqAmount || item.TimesBought() > objective.reqAmount;
}

// The lock level that these requirements ask for; -1 if there is none.
int LockLevelOf(const std::vector<MissionsV2::Req>& reqs) {
    int level = -1;
    for (const MissionsV2::Req& req : reqs)
        if (req.type == MissionsV2::ReqType::PrimaryLevelLock) level = std::max(level, req.level);
    return level;
}

// Takes the highest level among the mission's own requirements and those of the items it asks for.
// With 2 on the mission and 3 on an item, the result is 3. Req here is the requirement of an item,
// not MissionsV2::Req.
int LockLevelOf(const MissionsV2::Mission& mission) {
    int level = LockLevelOf(mission.reqs);
    for (const Objective& objective : mission.objectives)
        for (const Req& req : objective.GetReqItem().required)
            if (req.id == "primary_lock_level"_id) level = std::max(level, int(req.need));
    return level;
}

}   // namespace

void PrimaryMissionController::ForcePatchMissions() {
    ItemInfo& patched = *"stat_primary_missions_patched"_item;
    // During an ascension the stat stays unset, so a later call still makes the pass.
    if (!Calculator::isAscending && patched.owned() < 1) {
        int count = 0;
        for (ChapterMission* mission : Unit().AllMissions()) {
            // all_of is true for an empty list, so without this test a mission with no objectives
            // would be collected.
            if (mission->collected || mission->objectives.empty()) continue;
            if (!std::ranges::all_of(mission->objectives, WasMetEarlier)) continue;
            MarkMissionCollected(*mission);
            ++count;
        }
        // Set even if nothing was collected, or the pass would run again on the next call.
        patched.SetOwned(1);
        if (count > 0) {
            engine::LogInfo("[MissionsV2] Missions patched");
            SaveSystem::QueueSave();
        }
    }
    OpenGlitchesOfBegunChapters();
    CheckMissionProgress();
}

// Opens glitches only as far as their track has come, and none that still waits for its level.
void PrimaryMissionController::OpenGlitchesOfBegunChapters() {
    for (TreeType track : TRACKS) {
        for (const Chapter& chapter : Unit().Track(track)) {
            ItemInfo* glitch = chapter.Glitch();
            bool hasBegun =
                chapter.AllCollected() ||
                (IsChapterLive(chapter) && std::ranges::any_of(chapter.missions, &ChapterMission::collected));
            if (glitch && hasBegun && !glitch->OwnsAnyAmountOf()) glitch->SetOwned(1);
            // A later chapter is looked at only when this one is fully collected. With the first
            // chapter done and the second half done, the third isn't reached.
            if (!chapter.AllCollected()) break;
        }
    }
}

void PrimaryMissionController::ResetPrimarySimMissons(int lockLevel) {
    // The level of a mission is the higher of its chapter's and its own. Since -1 means no lock,
    // the limit is raised to at least 0; otherwise a lockLevel of -1 would take back missions
    // without any lock.
    for (TreeType track : TRACKS)
        for (Chapter& chapter : Unit().Track(track))
            for (ChapterMission& mission : chapter.missions)
                if (std::max(LockLevelOf(chapter.reqs), LockLevelOf(mission)) >= std::max(lockLevel, 0))
                    TakeBackMission(mission);
    CheckMissionProgress();
    SaveSystem::QueueSaveAtEndOfFrame();
}

void PrimaryMissionController::ResetUncompletedPrimarySimMissions() { runtime->PrepareForReboot(); }

}   // namespace game
