#include "items/ItemTiles.h"

#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"

namespace game {

namespace {

// Glitches that the story brings by itself.
constexpr std::array STORY_GLITCHES = {"glitch_amino_acid"_id, "glitch_human"_id,
                                       "glitch_fish"_id,       "glitch_bronze_age"_id,
                                       "glitch_sci_rev"_id,    "glitch_emergent_technoligy"_id,
                                       "glitch_middle_age"_id, "glitch_industrial_rev"_id};

}   // namespace

bool IsReplacedUpgrade(std::string_view id) { return id == "a_nano"_id || id == "a_nanobot_side_sim_enabled"_id; }

bool HasTile(const ItemDefinition& item) {
    if (item.nodeType != NodeType::BASE || IsNeverPlaced(item.type)) return false;
    if (item.IsSoldInTree()) return true;
    using enum CategoryType;
    switch (item.category) {
        case STORY_EVENT: return true;
        case ASCENSION: return !IsReplacedUpgrade(item.type);
        case GLITCH:
            return !ItemDefs::SingularityGlitchIDs().contains(item.type) &&
                   std::ranges::find(STORY_GLITCHES, item.type) == STORY_GLITCHES.end();
        default: return false;
    }
}

const std::vector<std::string_view>& FutureHumansIgnoreList() {
    static const std::vector<std::string_view> IDS = {"tech_singularity"_id,
                                                      "tech_ai"_id,
                                                      "tech_self_assembly"_id,
                                                      "tech_mind_upload"_id,
                                                      "glitch_mars_1"_id,
                                                      "glitch_human_expedition"_id,
                                                      "glitch_martian_settlement"_id,
                                                      "glitch_martian_factory"_id,
                                                      "glitch_martian_city"_id,
                                                      "t_mars_mission"_id,
                                                      "tech_self_landing_rocket"_id,
                                                      "tech_apollo"_id,
                                                      "t_dna_storage"_id,
                                                      "t_genome_mapping"_id,
                                                      "t_man_space"_id,
                                                      "t_unman_space"_id,
                                                      "m_rover"_id,
                                                      "m_magnetic_research"_id,
                                                      "m_ice"_id,
                                                      "m_olympus_mons"_id,
                                                      "m_atmos_research"_id,
                                                      "m_interplanetary"_id,
                                                      "m_solar"_id,
                                                      "m_cargo"_id,
                                                      "m_human_expedition"_id,
                                                      "m_psychology"_id,
                                                      "m_martian_mining"_id,
                                                      "m_deflection"_id,
                                                      "m_microgravity"_id,
                                                      "m_resource_extract"_id,
                                                      "m_cyano"_id,
                                                      "m_genetic_engineering"_id,
                                                      "m_propellant_prod"_id,
                                                      "m_settlement"_id,
                                                      "m_water_drilling"_id,
                                                      "m_biodome"_id,
                                                      "m_hab"_id,
                                                      "m_radiation_prot"_id,
                                                      "m_lava_tubes"_id,
                                                      "m_crewed_rovers"_id,
                                                      "m_fertilizer"_id,
                                                      "m_worker_living_quarters"_id,
                                                      "m_large_extraction"_id,
                                                      "m_ore_refinement"_id,
                                                      "m_advanced_propulsion"_id,
                                                      "m_martian_factory"_id,
                                                      "m_martian_trade"_id,
                                                      "m_space_suit"_id,
                                                      "m_nuclear_fusion"_id,
                                                      "m_advanced_robotics"_id,
                                                      "m_comm_flight"_id,
                                                      "m_renewable_energy"_id,
                                                      "m_first_city"_id,
                                                      "m_interplanetary_tourism"_id,
                                                      "m_martianborn_adapt"_id,
                                                      "m_phobos_space_ele"_id,
                                                      "m_economic_prosp"_id,
                                                      "m_terraform"_id,
                                                      "m_orbital_gh_heating"_id,
                                                      "m_atmosphere"_id,
                                                      "m_magnetosphere"_id,
                                                      "m_import_ammonia"_id,
                                                      "m_terraform_complete"_id,
                                                      "glitch_information_technoligy"_id,
                                                      "glitch_beyond_rank_sq"_id,
                                                      "glitch_civilization_ii_sq"_id,
                                                      "glitch_dino_rank_sq"_id,
                                                      "glitch_explore_badges_sq"_id,
                                                      "glitch_mammals_sq"_id};
    return IDS;
}

bool IsNeverPlaced(std::string_view id) { return std::ranges::count(FutureHumansIgnoreList(), id) > 0; }

}   // namespace game
