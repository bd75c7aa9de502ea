/*
 * Turns mission records into display states for chamber nodes and into a percentage for a phase,
 * without changing the missions. The constructor resolves each table row once into pointers to
 * missions of the given unit; GetState then looks a node up there and judges it by completion,
 * collection and what the controller credits. Since the pointers reach into the unit's own
 * chapters, the unit must outlive this object and its mission lists must not be reallocated
 * meanwhile. GetPercent shares none of this state: it reads one chapter of trackThree afresh on
 * each call.
 */
#include "missions/rules/TerminusChamberProgress.h"

#include "engine/base/EnumNames.h"
#include "items/ItemTiles.h"
#include "missions/rules/PrimaryMissionController.h"
#include "story/rules/GameViewMapRoom.h"

namespace game {

using MissionsV2::Chapter;
using enum MissionsV2::TreeType;

namespace {

using Mapping = TerminusChamberProgress::Mapping;
using Missions = std::vector<const MissionsV2::Mission*>;

// A row of three values stands for a whole chapter, and a fourth value narrows it to one mission
// in that chapter. So glitch_human covers all of item_humen, while glitch_glires covers just the
// mission of that id in the same chapter. The ids are compared letter by letter, so their spelling
// must match the mission data.
constexpr Mapping MAPPINGS[] = {
    {"glitch_fish", ZEZ, "item_fish"},
    {"glitch_human", ZEZ, "item_humen"},
    {"glitch_ideas", CIV, "item_brain_50"},
    {"glitch_industrial_rev", CIV, "tech_mass_production"},
    {"glitch_middle_age", CIV, "tech_economy"},
    {"glitch_emergent_technoligy", CIV, "tech_emergent_technoligy"},
    {"glitch_ungulates", ZEZ, "item_ungulates"},
    {"glitch_marsupials", ZEZ, "item_marsupials"},
    {"glitch_caniformes", ZEZ, "item_caniformes"},
    {"glitch_stonehenge", CIV, "tech_stonehenge"},
    {"glitch_cetaceans", ZEZ, "item_cetaceans"},
    {"glitch_catalhoyuk", CIV, "tech_catalhoyuk"},
    {"glitch_monotremes", ZEZ, "item_monotremes"},
    {"glitch_ziggurat", CIV, "tech_ziggurat"},
    {"glitch_parthenon", CIV, "tech_parthenon"},
    {"glitch_feliformes", ZEZ, "item_feliformes"},
    {"glitch_rapa_nui", CIV, "tech_rapa_nui"},
    {"glitch_machu_picchu", CIV, "tech_machu_picchu"},
    {"glitch_amphibians", ZEZ, "item_amphibians"},
    {"glitch_uraniborg", CIV, "tech_uraniborg"},
    {"glitch_mollusc", ZEZ, "item_mollusc"},
    {"glitch_eiffel", CIV, "tech_eiffel"},
    {"glitch_crustaceans", ZEZ, "item_crustaceans"},
    {"glitch_superheavy", FUTURE, "k_reusable_rocket"},
    {"glitch_augemented_human", FUTURE, "k_augmented_human"},
    {"glitch_lunar_base", FUTURE, "k_lunar_base"},
    {"glitch_artificial_intelligence", FUTURE, "k_artificial_intelligence"},
    {"glitch_earth_optimization", FUTURE, "k_earth_optimization"},
    {"glitch_glires", ZEZ, "item_humen", "glitch_glires"},
    {"glitch_turtle", ZEZ, "item_ungulates", "glitch_turtle"},
    {"glitch_croc", ZEZ, "item_ungulates", "glitch_croc"},
    {"glitch_lizard", ZEZ, "item_marsupials", "glitch_lizard"},
    {"glitch_snake", ZEZ, "item_caniformes", "glitch_snake"},
    {"glitch_bird", ZEZ, "item_cetaceans", "glitch_bird"},
    {"glitch_galliform", ZEZ, "item_cetaceans", "glitch_galliform"},
    {"glitch_anseriform", ZEZ, "item_monotremes", "glitch_anseriform"},
    {"glitch_paleognathae", ZEZ, "item_monotremes", "glitch_paleognathae"},
    {"glitch_neoaves", ZEZ, "item_feliformes", "glitch_neoaves"},
};

// Empty unless the mapping names exactly one chapter or mission, with something to do in it.
Missions Bind(const Mapping& mapping, const MissionsV2::Unit& unit) {
    const std::vector<Chapter>& track = unit.Track(mapping.Track);
    // An absent chapter and a duplicated one are both refused, so the find below can't come back
    // empty-handed.
    if (std::ranges::count(track, mapping.ChapterId, &Chapter::chapterId) != 1) return {};
    Missions missions;
    for (const auto& mission : std::ranges::find(track, mapping.ChapterId, &Chapter::chapterId)->missions) {
        if (!mapping.MissionId.empty() && mission.id != mapping.MissionId) continue;
        // One mission without objectives voids the whole mapping, not just that mission. With a
        // MissionId, the other missions were skipped above and can't spoil the result.
        if (mission.objectives.empty()) return {};
        missions.push_back(&mission);
    }
    // A named mission must have been found exactly once; a whole chapter passes with whatever
    // number it has, and an empty list counts as unbound.
    return mapping.MissionId.empty() || missions.size() == 1 ? missions : Missions();
}

// From 0 to 1.
float PartDone(const MissionsV2::Mission& mission) {
    if (mission.collected) return 1;
    float sum = 0;
    // Clamping keeps an overshoot in one objective from making up for another. With one objective
    // complete, one at 0.5 and one at 0, the result is 1.5 / 3 = 0.5.
    for (const MissionsV2::Objective& objective : mission.objectives)
        sum += objective.complete ? 1 : std::clamp(objective.GetProgress(), 0.0f, 1.0f);
    return mission.objectives.empty() ? 0 : sum / float(mission.objectives.size());
}

}   // namespace

std::span<const Mapping> TerminusChamberProgress::NodeMappings() { return MAPPINGS; }

TerminusChamberProgress::TerminusChamberProgress(const MissionsV2::Unit& unit, Report report,
                                                 std::span<const Mapping> mappings)
    : reportMissing(std::move(report)) {
    for (const Mapping& mapping : mappings) {
        // A row that binds to nothing gets no entry, so GetState answers Inactive for it. If two
        // rows share a GlitchId, the later one that binds replaces the earlier.
        if (Missions missions = Bind(mapping, unit); !missions.empty()) {
            sources[mapping.GlitchId] = std::move(missions);
        } else if (reportMissing) {
            reportMissing(fmt::format(
                "[TerminusChamber] {}: missing, empty, or ambiguous mission source ({}/{}/{}). Separate content "
                "follow-up required.",
                mapping.GlitchId, engine::NameOf(mapping.Track), mapping.ChapterId, mapping.MissionId));
        }
    }
}

// The order of the tests matters: a lone mission is Complete as soon as its objectives are,
// collected or not. A node with several missions can't be Complete while its chapter is active,
// even if all are collected; it is InProgress at most.
TerminusNodeState TerminusChamberProgress::GetState(std::string_view glitchId) const {
    using enum TerminusNodeState;
    auto source = sources.find(glitchId);
    const PrimaryMissionController* controller = primaryMissions();
    if (source == sources.end() || !controller) return Inactive;
    const Missions& missions = source->second;
    for (const MissionsV2::Mission* mission : missions) ReportIfInconsistent(glitchId, *mission);

    // Taking the front is sound because the constructor stores no empty list.
    const MissionsV2::Mission& first = *missions.front();
    if (missions.size() == 1 && first.Complete()) return Complete;
    if (controller->IsChapterActive(GameViewMapRoom::GetItemFromGlitchID(glitchId).type)) {
        // A glitch with a tile of its own goes by the first mission's objectives, one without a
        // tile by whether that mission was collected. If the test fails, the node falls through to
        // the credit check at the end.
        if (HasTile(ItemInfo::FindItem(glitchId)) ? first.Complete() : first.collected) return InProgress;
    } else if (std::ranges::all_of(missions, &MissionsV2::Mission::collected)) {
        return Complete;
    }
    // One creditable mission among the node's missions is enough for Undiscovered.
    return std::ranges::find_first_of(missions, controller->CreditableMissions()) != missions.end() ? Undiscovered
                                                                                                    : Inactive;
}

void TerminusChamberProgress::ReportIfInconsistent(std::string_view glitchId,
                                                   const MissionsV2::Mission& mission) const {
    if (!reportMissing || !mission.collected || mission.Complete()) return;
    // The set is keyed by mission, not by node. A mission that belongs to two nodes is therefore
    // reported once, under the node that was asked about first, however often GetState runs.
    if (!reportedInconsistent.insert(&mission).second) return;
    reportMissing(fmt::format(
        "[TerminusChamber] {}: collected mission {}/{} has incomplete objectives; display remains incomplete. "
        "Progress was not modified.",
        glitchId, mission.ChapterId, mission.id));
}

// With four missions of which two are done, phase 3 gives 40 + 15 * 2 / 4 = 47.5. A null unit, an
// unknown chapter or one without missions leaves the phase at its base, here 40.
float SingularityMissionProgress::GetPercent(const MissionsV2::Unit* unit, int phase) {
    // The rest of each phase comes with the step to the next.
    constexpr float PHASE = 20, BY_MISSIONS = 15;
    if (phase < 1) return 0;
    if (phase > int(ChapterIds.size())) return 100;
    float base = PHASE * float(phase - 1);
    if (!unit) return base;
    auto chapter = std::ranges::find(unit->trackThree, ChapterIds[size_t(phase - 1)], &Chapter::chapterId);
    if (chapter == unit->trackThree.end() || chapter->missions.empty()) return base;
    float done = 0;
    for (const MissionsV2::Mission& mission : chapter->missions) done += PartDone(mission);
    return base + BY_MISSIONS * done / float(chapter->missions.size());
}

}   // namespace game
