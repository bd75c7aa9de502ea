/*
 * Carries the player's progress between the mission tree and its save records, and answers what a
 * mission, chapter or requirement shows and whether it is met. Saving runs down the tree, from
 * units through chapters and missions to objectives, and works out completion on the way. Loading
 * takes the same path and pairs each part with a record through LoadById, while units are paired
 * by position. Content is expected to be in place before a load, because records only change parts
 * that exist.
 */
#include "missions/rules/MissionData.h"

#include "chamber/rules/ChamberGlitches.h"
#include "core/Constants.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"

namespace MissionsV2 {

using namespace game;
using LocalizedUiText::Get;

namespace {

bool AreMet(const std::vector<Req>& reqs, const Unit& unit) {
    // An empty list counts as met, so content without requirements is open from the start.
    return std::ranges::all_of(reqs, [&](const Req& req) { return req.IsMet(unit); });
}

template <class Part>
auto RecordsOf(const std::vector<Part>& parts) {
    // The decltype is never evaluated, so parts[0] does no harm when the list is empty.
    std::vector<decltype(parts[0].GetSaveData())> records;
    records.reserve(parts.size());
    for (const Part& part : parts) records.push_back(part.GetSaveData());
    return records;
}

// Each part takes the first record with its id that no other has taken.
template <class Part, class Record>
void LoadById(std::vector<Part>& parts, std::string Part::* id, const std::vector<Record>& records,
              std::string Record::* recordId) {
    // Holds pointers into records, which must outlive the call. Taking records out one by one lets
    // parts share an id: for parts a, a, b and records a1, b1, a2, the first a gets a1, the second
    // a2, and b gets b1.
    std::vector<const Record*> left;
    for (const Record& record : records) left.push_back(&record);
    for (Part& part : parts) {
        auto found = std::ranges::find(left, part.*id, recordId);
        // Missions and chapters have this mark, objectives don't. It is written on a hit as well
        // as on a miss, so another load clears an old mark.
        if constexpr (requires { part.missingFromSave; }) part.missingFromSave = found == left.end();
        if (found == left.end()) continue;
        part.LoadSaveData(**found);
        // Comes after the load because erasing invalidates found.
        left.erase(found);
    }
}

// Fills in the amounts along with the flags, so that progress reads as full. A Stat objective also
// counts as having its baseline, though the baseline's value stays as it was.
void MeetObjectives(Mission& mission) {
    for (Objective& objective : mission.objectives) {
        objective.complete = true;
        objective.currentValue = objective.reqAmount;
        if (objective.type == ObjectiveType::Stat) objective.statBaselineCaptured = true;
    }
}

// A NaN would survive every later addition and fail every comparison, so the objective could not
// recover from it. Infinite values pass through unchanged.
double NumberOrZero(double value) { return std::isnan(value) ? 0 : value; }

}   // namespace

// --- Objectives

std::string Objective::GetCaption(bool forceNewline) const {
    // The first match wins: the catalog for Collect, then particular ids, then the type, then the
    // glitch category. The ids come before the type, so a photo objective for item_the_rock gets
    // the "meso" line without the photo sprite.
    if (type == ObjectiveType::Collect) {
        auto caption = PrimaryMissionInteractionCatalog::TryGetCaption(reqItemId.Id(), hidden, forceNewline);
        if (caption) return *caption;
    }
    auto line = [&](std::string_view action, std::string_view target) {
        return LocalizedUiText::Mission(action, hidden ? "???" : target, forceNewline, true);
    };
    const ItemInfo& item = GetReqItem();
    if (reqItemId == "item_the_future"_id) return line("breach", Get("mission_future_target"));
    if (reqItemId == "item_the_rock"_id) return line("meso", item.DisplayName());
    if (reqItemId == "item_the_blackhole"_id) return line("beyond", item.DisplayName());
    if (reqItemId == "item_exploration_hub"_id) return line("explore", item.DisplayName());
    if (reqItemId == "stat_entropy"_id || reqItemId == "stat_entropy_this_sim"_id)
        return line("collect", Get("d_entropy"));
    if (reqItemId == "stat_idea_this_sim"_id) return line("collect", Get("d_ideas"));
    // Bypasses the line helper, so this caption shows its level even when the objective is hidden.
    // The cast cuts fractions off: 12.9 reads as 12.
    if (reqItemId == "stat_total_player_level"_id)
        return LocalizedUiText::Format("w_reach_research_lvl_x", int(reqAmount));
    if (type == ObjectiveType::Photo) return "<sprite=50> " + line("photo", item.DisplayName());
    if (item.category == CategoryType::GLITCH)
        return line("decode", ChamberGlitches::GetItemFromGlitchID(item.type).DisplayName());
    return line("collect", item.DisplayName());
}

const engine::Sprite* Objective::GetIcon() const { return PrimaryMissionInteractionCatalog::IconOf(GetReqItem()); }

ObjectiveSaveData Objective::GetSaveData() const {
    return {id, complete, currentValue, statBaselineCaptured, statBaselineValue};
}

void Objective::LoadSaveData(const ObjectiveSaveData& data) {
    complete = data.complete;
    currentValue = NumberOrZero(data.currentValue);
    // A NaN baseline loads as "not captured" with value 0. Were the flag kept, 0 would pass for a
    // real baseline and the whole statistic would count as growth.
    statBaselineCaptured = data.statBaselineCaptured && !std::isnan(data.statBaselineValue);
    statBaselineValue = NumberOrZero(data.statBaselineValue);
}

// --- Missions

bool Req::IsMet(const Unit& unit) const {
    // An Item requirement without an id is unmet, and so is MissionCollected for a mission that
    // the unit doesn't have. PrimaryLevelLock compares the content's level with the limit in
    // Constants and looks at neither the unit nor what the player owns.
    switch (type) {
        case ReqType::Item: return !itemId.Id().empty() && itemId->BigOwned() >= amount;
        case ReqType::PrimaryLevelLock: return level <= Constants::PRIMARY_LOCK_LEVEL;
        case ReqType::MissionCollected: {
            const Mission* mission = unit.FindMission(missionId);
            return mission && mission->collected;
        }
    }
    return true;
}

bool Mission::ReqsMet(const Unit& unit) const { return AreMet(reqs, unit); }

bool Mission::AsksFor(std::string_view itemId) const {
    return std::ranges::any_of(objectives, [&](const Objective& objective) { return objective.reqItemId == itemId; });
}

MissionSaveData Mission::GetSaveData() const { return {id, active, collected, Complete(), RecordsOf(objectives)}; }

void Mission::LoadSaveData(const MissionSaveData& data) {
    active = data.active;
    collected = data.collected;
    // Has to run before the check below, as Complete() reads the objectives. If two objectives
    // were saved as done and the content now has a third, the third finds no record, Complete() is
    // false, and all three are then met.
    LoadById(objectives, &Objective::id, data.objectives, &ObjectiveSaveData::objectiveId);
    // Content may have changed what the mission asks for, but a mission that was done stays done.
    if (data.complete && !Complete()) MeetObjectives(*this);
}

void MarkMissionCollected(Mission& mission) {
    mission.collected = true;
    MeetObjectives(mission);
}

// Leaves active, hidden and the statistic baselines alone. TakeBackMission builds on this and
// drops the baselines, too.
void ResetMission(Mission& mission) {
    mission.collected = false;
    for (Objective& objective : mission.objectives) {
        objective.complete = false;
        objective.currentValue = 0;
    }
}

void TakeBackMission(Mission& mission) {
    ResetMission(mission);
    for (Objective& objective : mission.objectives) {
        objective.statBaselineCaptured = false;
        ItemInfo& item = objective.GetReqItem();
        // Interaction keys stand for things the player does, and error items for ids without a
        // real item, so neither has an amount to take back.
        bool isItem =
            !PrimaryMissionInteractionCatalog::IsInteractionKey(objective.reqItemId.Id()) && !item.IsErrorItem();
        if (!isItem || IsPremiumPurchase(item)) continue;
        item.SetOwned(0);
        item.ForgetCount();
    }
}

bool IsPremiumPurchase(const ItemInfo& item) {
    return item.category == CategoryType::STORE || item.baseCost.c > 0 || item.type.starts_with("store_");
}

// --- Chapters

bool Chapter::ReqsMet(const Unit& unit) const { return AreMet(reqs, unit); }

ItemInfo* Chapter::Glitch() const {
    // Looks the glitch up again only when the item registry has a new version, so a pointer from
    // an older registry isn't handed out. The exchange stores the version even if nothing is
    // found, which caches a null result as well.
    if (std::exchange(fromRegistry, ItemInfo::RegistryVersion()) != ItemInfo::RegistryVersion()) {
        const std::string* linked = ItemDefs::LinkedGlitchNodes().Find(chapterId);
        glitch = linked ? ItemInfo::FindItemOrNull(*linked) : nullptr;
    }
    return glitch;
}

std::string Chapter::GetDisplayName(const std::string& id, bool insertChapterIndex) {
    if (id.empty()) return "";
    const std::string& title = Get(id + "_chapter");
    // A chapter without a title of its own goes by the name of its item.
    if (title.empty()) return Get(id);
    if (!insertChapterIndex) return Utility::TryFormatString(title, "");
    // Formats twice: the index goes into the prefix, and the finished prefix goes into the title's
    // placeholder. Without an index, that placeholder is filled with nothing.
    return Utility::TryFormatString(
        title, Utility::TryFormatString(Get("w_chapter_prefix"), ChamberGlitches::GetChapterIndex(id)));
}

const engine::Sprite* Chapter::GetIcon() const {
    if (chapterId.empty()) return nullptr;
    const ItemInfo* glitch = Glitch();
    return PrimaryMissionInteractionCatalog::IconOf(glitch ? *glitch : ItemInfo::FindItem(chapterId));
}

ChapterSaveData Chapter::GetSaveData() const {
    // Completion here means that the objectives are met, whether or not the prizes were collected.
    // A chapter without missions counts as complete.
    return {chapterId, std::ranges::all_of(missions, &Mission::Complete), RecordsOf(missions)};
}

void Chapter::LoadSaveData(const ChapterSaveData& data) {
    LoadById(missions, &Mission::id, data.missions, &MissionSaveData::missionId);
}

// --- Units

std::vector<Chapter>& Unit::Track(TreeType track) {
    // Any value other than FUTURE and CIV, NONE included, gives trackOne.
    return track == TreeType::FUTURE ? trackThree : track == TreeType::CIV ? trackTwo : trackOne;
}

std::vector<Mission*> Unit::AllMissions() {
    // The pointers lead into the chapters' own vectors and hold only until chapters or missions
    // are added or removed.
    std::vector<Mission*> all;
    for (TreeType track : TRACKS)
        for (Chapter& chapter : Track(track))
            for (Mission& mission : chapter.missions) all.push_back(&mission);
    return all;
}

Mission* Unit::FindMission(std::string_view missionId) {
    if (missionId.empty()) return nullptr;
    for (TreeType track : TRACKS)
        for (Chapter& chapter : Track(track))
            for (Mission& mission : chapter.missions)
                if (mission.id == missionId) return &mission;
    return nullptr;
}

UnitSaveData Unit::GetSaveData() const {
    // The copy must come first: tuning has empty tracks, which would overwrite the records if it
    // were assigned later.
    UnitSaveData data = tuning;
    data.trackOne = RecordsOf(trackOne);
    data.trackTwo = RecordsOf(trackTwo);
    data.trackThree = RecordsOf(trackThree);
    data.complete = std::ranges::all_of(std::array{&data.trackOne, &data.trackTwo, &data.trackThree}, [](auto* track) {
        return std::ranges::all_of(*track, &ChapterSaveData::complete);
    });
    return data;
}

void Unit::LoadSaveData(const UnitSaveData& data) {
    tuning = data;
    // The exchange empties the track in tuning and hands its records over as a temporary, which
    // lives until LoadById returns. That keeps the record pointers in there valid and the tracks
    // in tuning empty.
    LoadById(trackOne, &Chapter::chapterId, std::exchange(tuning.trackOne, {}), &ChapterSaveData::chapterId);
    LoadById(trackTwo, &Chapter::chapterId, std::exchange(tuning.trackTwo, {}), &ChapterSaveData::chapterId);
    LoadById(trackThree, &Chapter::chapterId, std::exchange(tuning.trackThree, {}), &ChapterSaveData::chapterId);
}

SaveData MissionData::GetSaveData() const { return {RecordsOf(units)}; }

void MissionData::LoadSaveData(const SaveData& data) {
    // Units have no id to match, so their order in the save has to be that of the content. With
    // one unit and three saved ones, the last two records are ignored.
    for (size_t i = 0; i < std::min(units.size(), data.units.size()); ++i) units[i].LoadSaveData(data.units[i]);
}

}   // namespace MissionsV2
