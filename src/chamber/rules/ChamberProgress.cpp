/*
 * Works out the state of the chamber's nodes from the missions behind them, and the percentage of
 * the singularity from its chapters. The constructor resolves each mapping once into pointers to
 * missions. Later GetState calls read those missions together with the current mission controller,
 * so the state follows the game without an update call. The percentage doesn't use the mappings
 * and is computed from the unit it is given.
 */
#include "chamber/rules/ChamberProgress.h"

#include "chamber/rules/ChamberGlitches.h"
#include "engine/base/EnumNames.h"
#include "items/ItemLiterals.h"
#include "items/ItemTiles.h"
#include "missions/rules/PrimaryMissionController.h"

namespace game {

using MissionsV2::Chapter;
using enum MissionsV2::TreeType;

namespace {

using Mapping = TerminusChamberProgress::Mapping;
using Missions = std::vector<const MissionsV2::Mission*>;

// The first 28 rows take a whole chapter, and the last 10 pick one mission inside a chapter that
// an earlier row already covers. So glitch_human stands for all missions of item_humen, including
// the one that glitch_glires picks.
constexpr Mapping MAPPINGS[] = {
    {"glitch_fish"_id, ZEZ, "item_fish"_id},
    {"glitch_human"_id, ZEZ, "item_humen"_id},
    {"glitch_ideas"_id, CIV, "item_brain_50"_id},
    {"glitch_industrial_rev"_id, CIV, "tech_mass_production"_id},
    {"glitch_middle_age"_id, CIV, "tech_economy"_id},
    {"glitch_emergent_technoligy"_id, CIV, "tech_emergent_technoligy"_id},
    {"glitch_ungulates"_id, ZEZ, "item_ungulates"_id},
    {"glitch_marsupials"_id, ZEZ, "item_marsupials"_id},
    {"glitch_caniformes"_id, ZEZ, "item_caniformes"_id},
    {"glitch_stonehenge"_id, CIV, "tech_stonehenge"_id},
    {"glitch_cetaceans"_id, ZEZ, "item_cetaceans"_id},
    {"glitch_catalhoyuk"_id, CIV, "tech_catalhoyuk"_id},
    {"glitch_monotremes"_id, ZEZ, "item_monotremes"_id},
    {"glitch_ziggurat"_id, CIV, "tech_ziggurat"_id},
    {"glitch_parthenon"_id, CIV, "tech_parthenon"_id},
    {"glitch_feliformes"_id, ZEZ, "item_feliformes"_id},
    {"glitch_rapa_nui"_id, CIV, "tech_rapa_nui"_id},
    {"glitch_machu_picchu"_id, CIV, "tech_machu_picchu"_id},
    {"glitch_amphibians"_id, ZEZ, "item_amphibians"_id},
    {"glitch_uraniborg"_id, CIV, "tech_uraniborg"_id},
    {"glitch_mollusc"_id, ZEZ, "item_mollusc"_id},
    {"glitch_eiffel"_id, CIV, "tech_eiffel"_id},
    {"glitch_crustaceans"_id, ZEZ, "item_crustaceans"_id},
    {"glitch_superheavy"_id, FUTURE, "k_reusable_rocket"_id},
    {"glitch_augemented_human"_id, FUTURE, "k_augmented_human"_id},
    {"glitch_lunar_base"_id, FUTURE, "k_lunar_base"_id},
    {"glitch_artificial_intelligence"_id, FUTURE, "k_artificial_intelligence"_id},
    {"glitch_earth_optimization"_id, FUTURE, "k_earth_optimization"_id},
    {"glitch_glires"_id, ZEZ, "item_humen"_id, "glitch_glires"_id},
    {"glitch_turtle"_id, ZEZ, "item_ungulates"_id, "glitch_turtle"_id},
    {"glitch_croc"_id, ZEZ, "item_ungulates"_id, "glitch_croc"_id},
    {"glitch_lizard"_id, ZEZ, "item_marsupials"_id, "glitch_lizard"_id},
    {"glitch_snake"_id, ZEZ, "item_caniformes"_id, "glitch_snake"_id},
    {"glitch_bird"_id, ZEZ, "item_cetaceans"_id, "glitch_bird"_id},
    {"glitch_galliform"_id, ZEZ, "item_cetaceans"_id, "glitch_galliform"_id},
    {"glitch_anseriform"_id, ZEZ, "item_monotremes"_id, "glitch_anseriform"_id},
    {"glitch_paleognathae"_id, ZEZ, "item_monotremes"_id, "glitch_paleognathae"_id},
    {"glitch_neoaves"_id, ZEZ, "item_feliformes"_id, "glitch_neoaves"_id},
};

// Empty unless the mapping names exactly one chapter or mission, with something to do in it.
Missions Bind(const Mapping& mapping, const MissionsV2::Unit& unit) {
    const std::vector<Chapter>& track = unit.Track(mapping.Track);
    // A chapter id that occurs twice is rejected like a missing one, since nothing tells which is
    // meant. This check also makes sure that the search below finds a chapter.
    if (std::ranges::count(track, mapping.ChapterId, &Chapter::chapterId) != 1) return {};
    Missions missions;
    for (const auto& mission : std::ranges::find(track, mapping.ChapterId, &Chapter::chapterId)->missions) {
        if (!mapping.MissionId.empty() && mission.id != mapping.MissionId) continue;
        // For a whole chapter, one mission without objectives rejects the entire mapping, even if
        // the others have some.
        if (mission.objectives.empty()) return {};
        // Points to the mission itself, not to a copy, so the unit must outlive the progress
        // object and its missions must stay in place.
        missions.push_back(&mission);
    }
    // A mission id must match exactly once. A whole chapter may give any number of missions, but
    // the constructor treats an empty list as a failure.
    return mapping.MissionId.empty() || missions.size() == 1 ? missions : Missions();
}

// How much of the mission is done, from 0 to 1.
float PartDone(const MissionsV2::Mission& mission) {
    // Being collected outranks the objectives, so such a mission counts in full whatever they say.
    if (mission.collected) return 1;
    float sum = 0;
    // The result is the mean over the objectives: one complete and one at 0.5 give 0.75. The clamp
    // keeps an objective beyond its goal from making up for an unfinished one.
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
        if (Missions missions = Bind(mapping, unit); !missions.empty()) {
            // The key is a view, so the text of the id must live as long as this object. A second
            // mapping for the same glitch would replace the first.
            sources[mapping.GlitchId] = std::move(missions);
        } else if (reportMissing) {
            reportMissing(fmt::format(
                "[TerminusChamber] {}: missing, empty, or ambiguous mission source ({}/{}/{}). Separate content "
                "follow-up required.",
                mapping.GlitchId, engine::NameOf(mapping.Track), mapping.ChapterId, mapping.MissionId));
        }
    }
}

TerminusNodeState TerminusChamberProgress::GetState(std::string_view glitchId) const {
    using enum TerminusNodeState;
    auto source = sources.find(glitchId);
    const PrimaryMissionController* controller = primaryMissions();
    if (source == sources.end() || !controller) return Inactive;
    const Missions& missions = source->second;
    // Done before a state is chosen, so that a contradiction is reported whatever the result is.
    for (const MissionsV2::Mission* mission : missions) ReportIfInconsistent(glitchId, *mission);

    // There is a first mission, because the constructor stores no empty list.
    const MissionsV2::Mission& first = *missions.front();
    // With a single mission, finished objectives are enough; it need not be collected.
    if (missions.size() == 1 && first.Complete()) return Complete;
    if (controller->IsChapterActive(ChamberGlitches::GetItemFromGlitchID(glitchId).type)) {
        // In an active chapter the first mission decides. If the glitch has a tile, the mission's
        // objectives must be complete, otherwise it must be collected. If that fails, the test for
        // creditable missions at the end still applies.
        if (HasTile(ItemInfo::FindItem(glitchId)) ? first.Complete() : first.collected) return InProgress;
    } else if (std::ranges::all_of(missions, &MissionsV2::Mission::collected)) {
        return Complete;
    }
    // One creditable mission among several is enough for Undiscovered.
    return std::ranges::find_first_of(missions, controller->CreditableMissions()) != missions.end() ? Undiscovered
                                                                                                    : Inactive;
}

void TerminusChamberProgress::ReportIfInconsistent(std::string_view glitchId,
                                                   const MissionsV2::Mission& mission) const {
    if (!reportMissing || !mission.collected || mission.Complete()) return;
    // The insertion succeeds only once for each mission, so repeated GetState calls don't repeat
    // the report. A mission shared by two glitches is reported under the one asked about first.
    if (!reportedInconsistent.insert(&mission).second) return;
    reportMissing(fmt::format(
        "[TerminusChamber] {}: collected mission {}/{} has incomplete objectives; display remains incomplete. "
        "Progress was not modified.",
        glitchId, mission.ChapterId, mission.id));
}

float SingularityMissionProgress::GetPercent(const MissionsV2::Unit* unit, int phase) {
    // Missions fill 15 of a phase's 20 percent; the rest comes with the step to the next phase.
    constexpr float PHASE = 20, BY_MISSIONS = 15;
    if (phase < 1) return 0;
    if (phase > int(ChapterIds.size())) return 100;
    // Phase 3 starts at 40, stands at 47.5 with half of its missions done and at 55 with all of
    // them. Phase 5 thus ends at 95, and 100 needs a phase above 5.
    float base = PHASE * float(phase - 1);
    if (!unit) return base;
    auto chapter = std::ranges::find(unit->trackThree, ChapterIds[size_t(phase - 1)], &Chapter::chapterId);
    if (chapter == unit->trackThree.end() || chapter->missions.empty()) return base;
    float done = 0;
    for (const MissionsV2::Mission& mission : chapter->missions) done += PartDone(mission);
    return base + BY_MISSIONS * done / float(chapter->missions.size());
}

}   // namespace game
