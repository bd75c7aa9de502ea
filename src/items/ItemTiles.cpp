#include "items/ItemTiles.h"

#include "items/ItemDefs.h"
#include "prestige/rules/BitList.h"

namespace game {

namespace {

// Glitches that the story brings by itself.
constexpr std::array STORY_GLITCHES = {"glitch_amino_acid", "glitch_human",         "glitch_fish",
                                       "glitch_bronze_age", "glitch_sci_rev",       "glitch_emergent_technoligy",
                                       "glitch_middle_age", "glitch_industrial_rev"};

}   // namespace

bool HasTile(const ItemDefinition& item) {
    if (item.nodeType != NodeType::BASE || IsNeverPlaced(item.type)) return false;
    if (item.IsSoldInTree()) return true;
    using enum CategoryType;
    switch (item.category) {
        case STORY_EVENT: return true;
        case ASCENSION: return !BitList::IsIgnored(item.type);
        case GLITCH:
            return !ItemDefs::SingularityGlitchIDs().contains(item.type) &&
                   std::ranges::find(STORY_GLITCHES, item.type) == STORY_GLITCHES.end();
        default: return false;
    }
}

const std::vector<std::string_view>& FutureHumansIgnoreList() {
    static const std::vector<std::string_view> IDS = {"tech_singularity",
                                                      "tech_ai",
                                                      "tech_self_assembly",
                                                      "tech_mind_upload",
                                                      "glitch_mars_1",
                                                      "glitch_human_expedition",
                                                      "glitch_martian_settlement",
                                                      "glitch_martian_factory",
                                                      "glitch_martian_city",
                                                      "t_mars_mission",
                                                      "tech_self_landing_rocket",
                                                      "tech_apollo",
                                                      "t_dna_storage",
                                                      "t_genome_mapping",
                                                      "t_man_space",
                                                      "t_unman_space",
                                                      "m_rover",
                                                      "m_magnetic_research",
                                                      "m_ice",
                                                      "m_olympus_mons",
                                                      "m_atmos_research",
                                                      "m_interplanetary",
                                                      "m_solar",
                                                      "m_cargo",
                                                      "m_human_expedition",
                                                      "m_psychology",
                                                      "m_martian_mining",
                                                      "m_deflection",
                                                      "m_microgravity",
                                                      "m_resource_extract",
                                                      "m_cyano",
                                                      "m_genetic_engineering",
                                                      "m_propellant_prod",
                                                      "m_settlement",
                                                      "m_water_drilling",
                                                      "m_biodome",
                                                      "m_hab",
                                                      "m_radiation_prot",
                                                      "m_lava_tubes",
                                                      "m_crewed_rovers",
                                                      "m_fertilizer",
                                                      "m_worker_living_quarters",
                                                      "m_large_extraction",
                                                      "m_ore_refinement",
                                                      "m_advanced_propulsion",
                                                      "m_martian_factory",
                                                      "m_martian_trade",
                                                      "m_space_suit",
                                                      "m_nuclear_fusion",
                                                      "m_advanced_robotics",
                                                      "m_comm_flight",
                                                      "m_renewable_energy",
                                                      "m_first_city",
                                                      "m_interplanetary_tourism",
                                                      "m_martianborn_adapt",
                                                      "m_phobos_space_ele",
                                                      "m_economic_prosp",
                                                      "m_terraform",
                                                      "m_orbital_gh_heating",
                                                      "m_atmosphere",
                                                      "m_magnetosphere",
                                                      "m_import_ammonia",
                                                      "m_terraform_complete",
                                                      "glitch_information_technoligy",
                                                      "glitch_beyond_rank_sq",
                                                      "glitch_civilization_ii_sq",
                                                      "glitch_dino_rank_sq",
                                                      "glitch_explore_badges_sq",
                                                      "glitch_mammals_sq"};
    return IDS;
}

bool IsNeverPlaced(std::string_view id) { return std::ranges::count(FutureHumansIgnoreList(), id) > 0; }

}   // namespace game
