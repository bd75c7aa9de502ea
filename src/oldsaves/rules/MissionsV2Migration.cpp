/*
 * Moves mission progress from the old flat list into chapters, and then repairs the chapters
 * around missions that the save didn't know. MigrateLegacyMissions pairs old and new missions
 * track by track and leaves missingFromSave set on those without a partner.
 * CompleteInsertedMissions uses up these flags and collects such missions where the player is
 * already past them. ReconcileTracks then resets what lies beyond the current chapter. Run keeps
 * these steps in order and sets missionsV2Converted, so that the old list is read once.
 */
#include "oldsaves/rules/MissionsV2Migration.h"

#include "engine/base/Log.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/PrimaryMissionController.h"
#include "save/migration/SaveMigration.h"

namespace game::MissionsV2Migration {

using MissionsV2::Chapter;
using MissionsV2::TRACKS;
using MissionsV2::TreeType;

namespace {

// Two missions count as the same if they ask for the same amount of the same item, as in
// "item_enzymes|2.5". Both lists must build their keys here, or equal amounts might be written
// differently and not match.
std::string MissionKey(std::string_view reqItemId, double reqAmount) {
    return fmt::format("{}|{}", reqItemId, reqAmount);
}

void CopyLegacyState(const Mission& legacy, MissionsV2::Mission& mission) {
    // A collected mission needs no progress copied. For the others, progress goes to the first
    // objective alone, since the old mission had a single requirement.
    if (legacy.collected) return MarkMissionCollected(mission);
    if (mission.objectives.empty()) return;
    // A statistic is counted from a baseline that the old mission didn't have.
    MissionsV2::Objective& objective = mission.objectives.front();
    if (objective.type == MissionsV2::ObjectiveType::Stat) return;
    // The amount may be smaller now than it was: 120 earned towards 100 is stored as 100.
    objective.currentValue = std::min(legacy.earned, objective.reqAmount);
    objective.complete = legacy.complete;
}

struct MigrationReport {
    size_t matched = 0, collected = 0;
    std::vector<std::string> inserted, lost;   // new missions, and old ones that are gone
};

void MigrateTrack(const std::vector<Mission>& all, TreeType track, std::vector<Chapter>& chapters,
                  MigrationReport& report) {
    // legacy and legacyKeys run in parallel, as do missions and keys, so a place found by
    // AlignInOrder is valid in both lists of a pair. The pointers lead into the caller's vectors,
    // which must not grow meanwhile.
    std::vector<const Mission*> legacy;
    std::vector<MissionsV2::Mission*> missions;
    std::vector<std::string> legacyKeys, keys;
    for (const Mission& mission : all) {
        // Old missions without a track belong to ZEZ.
        if ((mission.treeType == TreeType::NONE ? TreeType::ZEZ : mission.treeType) != track) continue;
        legacy.push_back(&mission);
        legacyKeys.push_back(MissionKey(mission.reqItemId.Id(), mission.reqAmount));
    }
    for (Chapter& chapter : chapters) {
        for (MissionsV2::Mission& mission : chapter.missions) {
            // Each mission starts as missing; a match below clears the flag, and what remains is
            // new to this save.
            mission.missingFromSave = true;
            missions.push_back(&mission);
            keys.push_back(MissionKey(ReqItemId(mission), ReqAmount(mission)));
        }
    }
    for (auto [from, to] : AlignInOrder(legacyKeys, keys)) {
        CopyLegacyState(*legacy[from], *missions[to]);
        missions[to]->missingFromSave = false;
        // An empty key marks an old mission as matched. A real key always contains "|", so the two
        // can't be confused.
        legacyKeys[from].clear();
        ++report.matched;
        report.collected += legacy[from]->collected;
    }
    for (const MissionsV2::Mission* mission : missions)
        if (mission->missingFromSave) report.inserted.push_back(mission->id);
    for (const std::string& key : legacyKeys)
        if (!key.empty()) report.lost.push_back(key);
}

// A chapter without a glitch never counts as done.
bool IsChapterEndDone(const Chapter& chapter) { return chapter.Glitch() && chapter.Glitch()->IsChapterPast(); }

// Sets all chapters after the one that the player is in back to their beginning.
void ReconcileTracks(PrimaryMissionController& missions) {
    for (TreeType track : TRACKS) {
        std::vector<Chapter>& chapters = missions.Unit().Track(track);
        // The player's chapter is the first one with a mission that isn't collected.
        auto current = std::ranges::find_if_not(chapters, &Chapter::AllCollected);
        auto isOpen = [&](const auto& mission) { return !mission.collected && mission.ReqsMet(missions.Unit()); };
        // The track is left alone if everything is collected, if the current chapter isn't
        // available yet, or if none of its missions can be worked on.
        if (current == chapters.end() || !current->ReqsMet(missions.Unit()) ||
            std::ranges::none_of(current->missions, isOpen))
            continue;
        // If the current chapter is the last one, this span is empty.
        for (Chapter& later : std::span(current + 1, chapters.end())) {
            for (MissionsV2::Mission& mission : later.missions) {
                if (mission.collected) continue;
                ResetMission(mission);
                for (MissionsV2::Objective& objective : mission.objectives) objective.statBaselineCaptured = false;
            }
        }
    }
}

}   // namespace

void Run(bool saveHasChapters) {
    PrimaryMissionController* missions = primaryMissions();
    if (!missions) return;
    // Either sign of an earlier conversion is enough to leave the old list alone. The steps below
    // run at each call.
    if (!saveHasChapters && !missionsV2Converted)
        MigrateLegacyMissions(MissionController::GetMissionController()->rankRule.front().missions, missions->Unit());
    // Must come before ReconcileTracks: a new, uncollected mission in a chapter long passed would
    // make that chapter look like the current one, and the later chapters would be reset.
    CompleteInsertedMissions(missions->Unit());
    ReconcileTracks(*missions);
    missionsV2Converted = true;
}

void MigrateLegacyMissions(const std::vector<Mission>& legacy, MissionsV2::Unit& unit) {
    // Returns before any mission is flagged as missing, so an empty list doesn't make all missions
    // look newly inserted.
    if (legacy.empty()) return engine::LogInfo("[MissionsV2 migrate] no legacy missions loaded - nothing to convert");
    MigrationReport report;
    for (TreeType track : TRACKS) MigrateTrack(legacy, track, unit.Track(track), report);
    engine::LogInfo(
        "[MissionsV2 migrate] legacy missions: {}, matched 1:1: {}, collected: {}, inserted V2 missions ({}): {}, "
        "legacy missions with no V2 counterpart ({}): {}",
        legacy.size(), report.matched, report.collected, report.inserted.size(), fmt::join(report.inserted, ", "),
        report.lost.size(), fmt::join(report.lost, ", "));
}

void CompleteInsertedMissions(MissionsV2::Unit& unit) {
    for (TreeType track : TRACKS) {
        std::vector<Chapter>& chapters = unit.Track(track);
        for (auto chapter = chapters.begin(); chapter != chapters.end(); ++chapter) {
            // Reading the flags also clears them, here and for each mission below, so a second
            // call finds nothing to do. In a new chapter all missions count as inserted.
            bool isNew = std::exchange(chapter->missingFromSave, false);
            std::vector<MissionsV2::Mission*> inserted;
            for (MissionsV2::Mission& mission : chapter->missions)
                if (std::exchange(mission.missingFromSave, false) || isNew) inserted.push_back(&mission);
            // Looks at this chapter and those after it. If only the third of four chapters has its
            // end done, new missions in the second are collected, while those in the fourth stay
            // open.
            if (inserted.empty() || std::none_of(chapter, chapters.end(), IsChapterEndDone)) continue;
            bool isEndDone = IsChapterEndDone(*chapter);
            engine::LogInfo(
                "[MissionsV2 migrate] chapter '{}' (new chapter = {}): {} inserted mission(s), end glitch done = {}",
                chapter->chapterId, isNew, inserted.size(), isEndDone);
            // The end of a later chapter is done but not this one's, so this one has to be closed
            // as well.
            if (!isEndDone) {
                MarkChapterCompleted(*chapter);
                engine::LogInfo(
                    "[MissionsV2 migrate] chapter '{}' is further back in progression than the player current is. "
                    "Forcing chapter complete",
                    chapter->chapterId);
            }
            std::ranges::for_each(inserted, [](auto* mission) { MarkMissionCollected(*mission); });
        }
    }
}

std::vector<std::pair<size_t, size_t>> AlignInOrder(const std::vector<std::string>& legacy,
                                                    const std::vector<std::string>& v2) {
    // shared[i][j]: how many keys can be paired between the rests of the two lists from i and j on.
    std::vector shared(legacy.size() + 1, std::vector<int>(v2.size() + 1));
    // Filled from the end, because each cell needs its neighbours below and to the right. The
    // extra row and column stay 0 and stand for an empty rest.
    for (size_t i = legacy.size(); i-- > 0;)
        for (size_t j = v2.size(); j-- > 0;)
            shared[i][j] = legacy[i] == v2[j] ? shared[i + 1][j + 1] + 1 : std::max(shared[i + 1][j], shared[i][j + 1]);

    std::vector<std::pair<size_t, size_t>> pairs;
    // Walks the table from the front and skips a key on the side that loses no pairs. For A B C
    // and A X C it pairs (0,0), skips B on a tie, then X, and pairs (2,2).
    for (size_t i = 0, j = 0; i < legacy.size() && j < v2.size();) {
        if (legacy[i] == v2[j]) pairs.emplace_back(i++, j++);
        else if (shared[i + 1][j] < shared[i][j + 1]) ++j;
        else ++i;
    }
    return pairs;
}

const std::string& ReqItemId(const MissionsV2::Mission& mission) {
    // Gives the returned reference something that outlives the call when there is no objective.
    static const std::string none;
    return mission.objectives.empty() ? none : mission.objectives.front().reqItemId.Id();
}

double ReqAmount(const MissionsV2::Mission& mission) {
    return mission.objectives.empty() ? 0 : mission.objectives.front().reqAmount;
}

void MarkChapterCompleted(const Chapter& chapter) {
    // Both calls depend on the glitch being there; a chapter without one is left as it is.
    if (ItemInfo* glitch = chapter.Glitch()) glitch->SetOwned(1), glitch->EndChapter();
}

}   // namespace game::MissionsV2Migration
