/*
 * Walks a unit's chapters, missions and glitch mappings and reports what doesn't fit together. A
 * run goes track by track and chapter by chapter, each chapter hands its missions on, and the
 * mappings come last. Faults go through one function that counts them, so checking goes on after a
 * fault and the count is the answer. Id sets gathered on the way find duplicates across tracks.
 * Chapters are ordered by comparing their addresses, which is why they are passed by reference and
 * not copied.
 */
#include "missions/rules/MissionCheck.h"

#include "chamber/rules/ChamberProgress.h"
#include "engine/system/DataFile.h"
#include "items/ItemLiterals.h"
#include "items/ItemTiles.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/Prize.h"
#include "text/Localization.h"

namespace game {

using namespace MissionsV2;

namespace {

class Check {
public:
    explicit Check(const Unit& unit) : unit(unit) {}

    int Run() {
        for (TreeType track : TRACKS)
            for (const Chapter& chapter : unit.Track(track)) CheckChapter(chapter, track);
        for (const auto& mapping : TerminusChamberProgress::NodeMappings()) CheckMapping(mapping);
        return faults;
    }

private:
    template <class... Args>
    void Fault(const engine::DataNode* line, fmt::format_string<Args...> format, Args&&... args) {
        ++faults;
        std::string fault = fmt::format(format, std::forward<Args>(args)...);
        // Without a line, as for a mapping whose chapter isn't found, the fault goes to the log
        // and names only the folder.
        if (line) line->Report(fault);
        else engine::LogError("content/missions: {}", fault);
    }

    void CheckId(const engine::DataNode* line, const std::string& id) {
        if (!ItemInfo::FindItemOrNull(id)) Fault(line, "there is no item \"{}\"", id);
    }

    // Answers a pointer into the unit's own list, or null if the track has no such chapter.
    // Callers compare these addresses to tell which chapter comes first.
    const Chapter* Find(TreeType track, std::string_view id) const {
        auto found = std::ranges::find(unit.Track(track), id, &Chapter::chapterId);
        return found == unit.Track(track).end() ? nullptr : &*found;
    }

    bool IsBehindBreach(const Chapter& chapter, TreeType track) const {
        // If this chapter isn't found, nothing in the track counts as behind the breach. The
        // chapter found counts as behind it, hence >=. The comparison holds only for a chapter of
        // the same track.
        const Chapter* first = Find(track, PrimaryMissionController::FirstChapterBehindBreach(track));
        return first && &chapter >= first;
    }

    void CheckChapter(const Chapter& chapter, TreeType track) {
        const engine::DataNode* line = chapter.source;
        CheckId(line, chapter.chapterId);
        // The set is shared by the tracks, so an id used once in each of two tracks is reported
        // too, at its second place.
        if (!chapterIds.insert(chapter.chapterId).second) Fault(line, "this chapter is there twice");
        if (!localization().Find(chapter.chapterId + "_chapter")) Fault(line, "it has no title");
        if (chapter.missions.empty()) Fault(line, "it has no missions");
        CheckReqs(line, chapter.reqs);

        const ItemInfo* glitch = chapter.Glitch();
        if (!chapter.itemIdEnd.empty()) CheckId(line, chapter.itemIdEnd);
        // Faults if just one of the two is there: an end without a glitch gives false != true.
        if (chapter.itemIdEnd.empty() != !glitch) Fault(line, "a chapter has an end exactly when it has a glitch");
        if (glitch && HasTile(*glitch) && !chapter.missions.empty() && !chapter.missions.front().AsksFor(glitch->type))
            Fault(chapter.missions.front().source, "the first mission must ask for {}", glitch->type);
        for (const MissionsV2::Mission& mission : chapter.missions) CheckMission(mission, chapter, track);
    }

    void CheckReqs(const engine::DataNode* line, const std::vector<MissionsV2::Req>& reqs) {
        for (const MissionsV2::Req& req : reqs) {
            if (req.type == ReqType::MissionCollected && !unit.FindMission(req.missionId))
                Fault(line, "there is no mission \"{}\"", req.missionId);
            if (req.type != ReqType::Item) continue;
            CheckId(line, req.itemId.Id());
            if (req.itemId->IsSoldInTree()) Fault(line, "it needs {}, which a reboot takes away", req.itemId.Id());
        }
    }

    void CheckMission(const MissionsV2::Mission& mission, const Chapter& chapter, TreeType track) {
        const engine::DataNode* line = mission.source;
        if (!missionIds.insert(mission.id).second) Fault(line, "another mission has this id");
        if (mission.objectives.empty()) Fault(line, "it has no objective");
        CheckReqs(line, mission.reqs);
        // For amounts and boxes the id, such as gold in "prize 2 geode gold", isn't looked up as
        // an item.
        for (const auto& prize : mission.prizes)
            if (Reward::Of(prize->kind).isSingle && !Reward::Of(prize->kind).IsBox()) CheckId(line, prize->id);
        for (const Objective& objective : mission.objectives) {
            CheckId(line, objective.reqItemId.Id());
            if (objective.type == ObjectiveType::Reach) Fault(line, "nothing measures \"reach\"");
            // Written as a negation so that a value for which a comparison simply fails is
            // reported too.
            if (!(objective.reqAmount > 0 && objective.reqAmount < 1e308))
                Fault(line, "its goal must lie between 0 and 1e308");
            std::set<const ItemInfo*> seen;
            CheckWay(objective.GetReqItem(), seen, line, chapter, track);
        }
    }

    // Checks all items that the item needs, and what these need in turn.
    void CheckWay(const ItemInfo& item, std::set<const ItemInfo*>& seen, const engine::DataNode* line,
                  const Chapter& chapter, TreeType track) {
        // Marking the item before going deeper ends the walk on cycles, and an item needed twice
        // is reported once per objective.
        if (!seen.insert(&item).second) return;
        auto [opener, itsTrack] = ChapterThatOpens(item.type);
        // Order can be compared only within one track. An item that chapter 4 opens is a fault for
        // a mission of chapter 2; one from chapter 2 itself or chapter 1 passes. Returning ends
        // this branch only, and the caller goes on with the item's siblings.
        if (opener && itsTrack == track && opener > &chapter)
            return Fault(line, "it needs {}, which the later chapter {} opens", item.type, opener->chapterId);
        // Between tracks the breach is the only order there is.
        if (opener && IsBehindBreach(*opener, itsTrack) && !IsBehindBreach(chapter, track))
            return Fault(line, "it needs {}, which lies behind the breach", item.type);
        for (const RequiredInfoParam& req : item.reqInfos())
            if (req.reqConnectionType != ConnectionType::SPECIAL) CheckWay(*req.reqInfo, seen, line, chapter, track);
    }

    // The chapter is null if none is found for the item. The track then means nothing, so test the
    // chapter first.
    std::pair<const Chapter*, TreeType> ChapterThatOpens(std::string_view id) const {
        for (const auto& mapping : TerminusChamberProgress::NodeMappings())
            if (mapping.GlitchId == id) return {Find(mapping.Track, mapping.ChapterId), mapping.Track};
        std::string_view chapter = id == "item_the_future"_id ? id : PrimaryMissionController::ChapterOfFutureGate(id);
        return {Find(TreeType::FUTURE, chapter), TreeType::FUTURE};
    }

    void CheckMapping(const TerminusChamberProgress::Mapping& mapping) {
        const Chapter* chapter = Find(mapping.Track, mapping.ChapterId);
        auto report = [&](const std::string& fault) { Fault(chapter ? chapter->source : nullptr, "{}", fault); };
        // Nothing else uses this object: it is built for the faults it reports through the
        // callback. It gets just this one mapping, so that the callback can name the right
        // chapter.
        TerminusChamberProgress bound(unit, report, std::span(&mapping, 1));
        const MissionsV2::Mission* mission = unit.FindMission(mapping.MissionId);
        if (mission && !mission->AsksFor(mapping.GlitchId))
            Fault(mission->source, "it must ask for {}", mapping.GlitchId);
    }

    const Unit& unit;
    std::set<std::string> chapterIds, missionIds;
    int faults = 0;
};

}   // namespace

int CheckMissions(const Unit& unit) { return Check(unit).Run(); }

}   // namespace game
