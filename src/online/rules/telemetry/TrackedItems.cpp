#include "items/ItemLiterals.h"
#include "online/rules/telemetry/Analytics.h"

namespace game {

// Some ids are misspelt, as in the reports of earlier versions.
bool Analytics::IsTrackedKey(std::string_view itemType) {
    // clang-format off
    static const std::unordered_set<std::string_view> TRACKED = {
        "item_a_sexual_reproduction"_id, "item_arthropods"_id, "item_axolotl"_id, "item_bacterium"_id, "item_barnacles"_id,
        "item_bilateral_symmetry"_id, "item_bioluminescence"_id, "item_bivalve"_id, "item_bivalved_carapace"_id,
        "item_blue_sea_dragon"_id, "item_brain"_id, "item_bullfrog"_id, "item_bumpy_bodies"_id, "item_caecilian"_id, "item_caridea"_id,
        "item_ccs"_id, "item_cell_division"_id, "item_cephalopod"_id, "item_chiton"_id, "item_chromosomes"_id, "item_clam"_id,
        "item_clumping"_id, "item_cnidocytes"_id, "item_coiled_shell"_id, "item_cold_blooded"_id, "item_complex_teeth"_id,
        "item_copepods"_id, "item_crab"_id, "item_crayfish"_id, "item_crustaceans"_id, "item_cuttlefish"_id, "item_cytoplasm"_id,
        "item_deep_sea_gigantism"_id, "item_devastating_strike"_id, "item_diminished_sight"_id, "item_ear_3_bone"_id, "item_earth"_id,
        "item_egg_amniotic"_id, "item_enormous_eyes"_id, "item_enzymes"_id, "item_exoskeleton"_id, "item_eye_pigment"_id,
        "item_fanlike_tail"_id, "item_filter_feeding"_id, "item_fish_egg"_id, "item_fish_fins"_id, "item_flexible_living"_id,
        "item_flexible_shell"_id, "item_four_antennae"_id, "item_frog"_id, "item_gastropod"_id, "item_giant_salamander"_id,
        "item_gills"_id, "item_hairy"_id, "item_hemocyanin"_id, "item_hermit_crab"_id, "item_hexapod_connection"_id,
        "item_hinge_teeth"_id, "item_krill"_id, "item_leaping"_id, "item_legs"_id, "item_limb_regeneration"_id, "item_lobster"_id,
        "item_long_pregnancy"_id, "item_lungs"_id, "item_mantis_shrimp"_id, "item_medulla"_id, "item_milky_way"_id,
        "item_mitochondria"_id, "item_mollusc"_id, "item_moon"_id, "item_mother_of_pearl"_id, "item_muscules"_id, "item_mussel"_id,
        "item_nematocysts"_id, "item_neoteny"_id, "item_nerve_cord"_id, "item_nerves"_id, "item_newt"_id, "item_nucleotides"_id,
        "item_nucleus"_id, "item_oceans"_id, "item_octopus"_id, "item_olefactory_lobes"_id, "item_olm"_id, "item_oyster"_id, "item_ozone"_id,
        "item_placenta"_id, "item_plasma_membrane"_id, "item_poison_frog"_id, "item_power_legs"_id, "item_primate"_id,
        "item_primordial_soup"_id, "item_pro_swimmer"_id, "item_protein"_id, "item_radial_symmetry"_id, "item_rain_frog2"_id,
        "item_remipedes"_id, "item_rna"_id, "item_salamander"_id, "item_scaled_epidermis"_id, "item_scallop"_id, "item_sea_fleas"_id,
        "item_seed_shrimp"_id, "item_semi_aquatic"_id, "item_sexual_reproduction"_id, "item_shark"_id, "item_shell"_id,
        "item_shovel_feet"_id, "item_slug"_id, "item_snail"_id, "item_snapping_shrimp"_id, "item_solar_system"_id, "item_squid"_id,
        "item_stalked_eyes"_id, "item_strong_joints"_id, "item_sun"_id, "item_surprise_escape"_id, "item_swimming"_id,
        "item_tetropods"_id, "item_thoraic_legs"_id, "item_three_layer_skin"_id, "item_tight_squeeze"_id, "item_tissue"_id,
        "item_toad"_id, "item_tooth_growth"_id, "item_toxic"_id, "item_tucked_tail"_id, "item_vertebrates"_id, "item_virus"_id,
        "item_volcano"_id, "item_warm_blood"_id, "item_womb"_id, "item_worm_egg"_id, "k_advanced_nutrition"_id, "k_agi"_id,
        "k_artificial_intelligence"_id, "k_assisted_reproduction"_id, "k_augmented_human"_id, "k_augmented_reality"_id,
        "k_auto_clinic"_id, "k_bioengineering"_id, "k_biological_modeling"_id, "k_bioprinting"_id, "k_crewed_mars"_id, "k_cyborg"_id,
        "k_daily_launch"_id, "k_designer_babies"_id, "k_disease_eradication"_id, "k_gene_therapy"_id, "k_genetic_modification"_id,
        "k_global_distribution"_id, "k_growing_organs"_id, "k_lab_meat"_id, "k_life_extension"_id, "k_limb_regen"_id, "k_lunar_base"_id,
        "k_neurotech"_id, "k_optimized_human"_id, "k_personal_med"_id, "k_programmable_probiotics"_id, "k_prosthetics"_id,
        "k_reusable_rocket"_id, "k_robot_limb"_id, "k_universal_translator"_id, "k_wearable_computing"_id, "tech_air_pump"_id,
        "tech_assembly_line"_id, "tech_automobile"_id, "tech_barometer"_id, "tech_battery"_id, "tech_bicycle"_id, "tech_cottongin"_id,
        "tech_difference_engine"_id, "tech_eiffel"_id, "tech_electric_grid"_id, "tech_electricity"_id, "tech_enlightenment"_id,
        "tech_garment_industry"_id, "tech_hot_air"_id, "tech_light_blub"_id, "tech_machine_gun"_id, "tech_model_t"_id,
        "tech_pendulum_clock"_id, "tech_rifle"_id, "tech_rubber"_id, "tech_scientific_method"_id, "tech_structured_steel"_id,
        "tech_thermometer"_id, "tech_underground"_id, "tech_uraniborg"_id, "tech_zipper"_id,
    };
    // clang-format on
    return TRACKED.contains(itemType);
}

}   // namespace game
