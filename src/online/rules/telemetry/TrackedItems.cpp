#include "online/rules/telemetry/Analytics.h"

namespace game {

// Some ids are misspelt: they are what the reports of earlier versions have.
bool Analytics::IsTrackedKey(std::string_view itemType) {
    // clang-format off
    static const std::unordered_set<std::string_view> TRACKED = {
        "item_a_sexual_reproduction", "item_arthropods", "item_axolotl", "item_bacterium", "item_barnacles",
        "item_bilateral_symmetry", "item_bioluminescence", "item_bivalve", "item_bivalved_carapace",
        "item_blue_sea_dragon", "item_brain", "item_bullfrog", "item_bumpy_bodies", "item_caecilian", "item_caridea",
        "item_ccs", "item_cell_division", "item_cephalopod", "item_chiton", "item_chromosomes", "item_clam",
        "item_clumping", "item_cnidocytes", "item_coiled_shell", "item_cold_blooded", "item_complex_teeth",
        "item_copepods", "item_crab", "item_crayfish", "item_crustaceans", "item_cuttlefish", "item_cytoplasm",
        "item_deep_sea_gigantism", "item_devastating_strike", "item_diminished_sight", "item_ear_3_bone", "item_earth",
        "item_egg_amniotic", "item_enormous_eyes", "item_enzymes", "item_exoskeleton", "item_eye_pigment",
        "item_fanlike_tail", "item_filter_feeding", "item_fish_egg", "item_fish_fins", "item_flexible_living",
        "item_flexible_shell", "item_four_antennae", "item_frog", "item_gastropod", "item_giant_salamander",
        "item_gills", "item_hairy", "item_hemocyanin", "item_hermit_crab", "item_hexapod_connection",
        "item_hinge_teeth", "item_krill", "item_leaping", "item_legs", "item_limb_regeneration", "item_lobster",
        "item_long_pregnancy", "item_lungs", "item_mantis_shrimp", "item_medulla", "item_milky_way",
        "item_mitochondria", "item_mollusc", "item_moon", "item_mother_of_pearl", "item_muscules", "item_mussel",
        "item_nematocysts", "item_neoteny", "item_nerve_cord", "item_nerves", "item_newt", "item_nucleotides",
        "item_nucleus", "item_oceans", "item_octopus", "item_olefactory_lobes", "item_olm", "item_oyster", "item_ozone",
        "item_placenta", "item_plasma_membrane", "item_poison_frog", "item_power_legs", "item_primate",
        "item_primordial_soup", "item_pro_swimmer", "item_protein", "item_radial_symmetry", "item_rain_frog2",
        "item_remipedes", "item_rna", "item_salamander", "item_scaled_epidermis", "item_scallop", "item_sea_fleas",
        "item_seed_shrimp", "item_semi_aquatic", "item_sexual_reproduction", "item_shark", "item_shell",
        "item_shovel_feet", "item_slug", "item_snail", "item_snapping_shrimp", "item_solar_system", "item_squid",
        "item_stalked_eyes", "item_strong_joints", "item_sun", "item_surprise_escape", "item_swimming",
        "item_tetropods", "item_thoraic_legs", "item_three_layer_skin", "item_tight_squeeze", "item_tissue",
        "item_toad", "item_tooth_growth", "item_toxic", "item_tucked_tail", "item_vertebrates", "item_virus",
        "item_volcano", "item_warm_blood", "item_womb", "item_worm_egg", "k_advanced_nutrition", "k_agi",
        "k_artificial_intelligence", "k_assisted_reproduction", "k_augmented_human", "k_augmented_reality",
        "k_auto_clinic", "k_bioengineering", "k_biological_modeling", "k_bioprinting", "k_crewed_mars", "k_cyborg",
        "k_daily_launch", "k_designer_babies", "k_disease_eradication", "k_gene_therapy", "k_genetic_modification",
        "k_global_distribution", "k_growing_organs", "k_lab_meat", "k_life_extension", "k_limb_regen", "k_lunar_base",
        "k_neurotech", "k_optimized_human", "k_personal_med", "k_programmable_probiotics", "k_prosthetics",
        "k_reusable_rocket", "k_robot_limb", "k_universal_translator", "k_wearable_computing", "tech_air_pump",
        "tech_assembly_line", "tech_automobile", "tech_barometer", "tech_battery", "tech_bicycle", "tech_cottongin",
        "tech_difference_engine", "tech_eiffel", "tech_electric_grid", "tech_electricity", "tech_enlightenment",
        "tech_garment_industry", "tech_hot_air", "tech_light_blub", "tech_machine_gun", "tech_model_t",
        "tech_pendulum_clock", "tech_rifle", "tech_rubber", "tech_scientific_method", "tech_structured_steel",
        "tech_thermometer", "tech_underground", "tech_uraniborg", "tech_zipper",
    };
    // clang-format on
    return TRACKED.contains(itemType);
}

}   // namespace game
