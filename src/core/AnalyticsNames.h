/*
 * Gathers fixed strings for reporting: load results, start markers, offers, and where a currency
 * comes from or goes. The struct has no state or functions; callers take a constant and pass its
 * text on. As static constexpr members the constants need no definition elsewhere, so many source
 * files can include this header. Constant and text often differ, and the text is what gets passed
 * on: renaming a constant is harmless to reports, while editing its text starts a new name in
 * them. Compare them as string views, since == on two pointers compares addresses.
 */
#pragma once

namespace game {

// The names that callers hand to Analytics as actions, offers and markers.
struct AnalyticsNames {
    // The possible ends of a load.
    static constexpr const char* LOAD_EVENT = "load_complete";
    // These three texts have no prefix to say what ended, so other names in this struct should not
    // reuse them.
    static constexpr const char* UNLOADED = "unloaded";
    static constexpr const char* PAUSED = "paused";
    static constexpr const char* QUIT = "quit";

    // Markers of the start, and milestones.
    static constexpr const char* EVENT_APP_BOOT = "app_boot";
    static constexpr const char* EVENT_FIRST_TOUCH = "first_touch";
    // The text is "preload", so a search for "load_start" in reported names finds nothing.
    static constexpr const char* EVENT_LOAD_START = "preload";
    static constexpr const char* EVENT_POLICY_DISPLAY = "policy_display";
    static constexpr const char* EVENT_AD_CONSENT_DISPLAY = "ad_consent_display";
    static constexpr const char* EVENT_AD_CONSENT_COMPLETE = "ad_consent_complete";
    static constexpr const char* EVENT_INTRO_START = "intro_start";
    static constexpr const char* EVENT_INTRO_FINISH = "intro_finish";
    static constexpr const char* EVENT_ENTROPY_POPUP = "entropy_popup";
    static constexpr const char* EVENT_FIRST_TREE_OPEN = "first_tree_open";
    // The number is part of the name, so a fourth step would need a constant of its own.
    static constexpr const char* EVENT_DINO_LOOTBOX_1 = "dino_lootbox_1";
    static constexpr const char* EVENT_DINO_LOOTBOX_2 = "dino_lootbox_2";
    static constexpr const char* EVENT_DINO_LOOTBOX_3 = "dino_lootbox_3";

    // Offers.
    static constexpr const char* OFFER_SHOOTING_STAR = "offer_shooting_star";
    // A premium offer's text is the plain offer's with "_premium" added. Both are written out, so
    // a change to one has to be made in the other by hand. Free lootbox, mystery card and
    // synthesizer have no such twin.
    static constexpr const char* OFFER_SHOOTING_STAR_PREMIUM = "offer_shooting_star_premium";
    static constexpr const char* OFFER_RECHARGE = "offer_recharge";
    static constexpr const char* OFFER_RECHARGE_PREMIUM = "offer_recharge_premium";
    static constexpr const char* OFFER_FREE_LOOTBOX = "offer_free_lootbox";
    static constexpr const char* OFFER_MYSTERY_CARD = "offer_mystery_card";
    static constexpr const char* OFFER_IDLE_SPEED = "offer_idle_speed";
    static constexpr const char* OFFER_IDLE_SPEED_PREMIUM = "offer_idle_speed_premium";
    static constexpr const char* OFFER_MAIN_BURST = "offer_main_burst";
    static constexpr const char* OFFER_MAIN_BURST_PREMIUM = "offer_main_burst_premium";
    static constexpr const char* OFFER_DINO_BURST = "offer_dino_burst";
    static constexpr const char* OFFER_DINO_BURST_PREMIUM = "offer_dino_burst_premium";
    // The text ends in "2x" where the constant says DOUBLE. Its "offer_" prefix keeps it apart
    // from the plain "cube_synthesizer" below.
    static constexpr const char* OFFER_CUBE_SYNTHESIZER_DOUBLE = "offer_cube_synthesizer_2x";

    // The sources of Varadodiz.
    static constexpr const char* CUBE_SYNTHESIZER = "cube_synthesizer";
    // From here to the end of this group, the text drops the constant's CUBE_ prefix: CUBE_NEWS is
    // just "news".
    static constexpr const char* CUBE_DAILY_REWARD = "daily_reward";
    // MAIN in the constant is "primary" in the text.
    static constexpr const char* CUBE_MISSION_MAIN = "mission_primary";
    static constexpr const char* CUBE_MISSION_EVENT = "mission_event";
    static constexpr const char* CUBE_MISSION_BEYOND = "mission_beyond";
    // DINO in the constant is "meso" in the text, unlike the dinosaur spending names below, which
    // keep "dino".
    static constexpr const char* CUBE_MISSION_DINO = "mission_meso";
    static constexpr const char* CUBE_NEWS = "news";
    static constexpr const char* CUBE_ACH = "achievement";
    static constexpr const char* CUBE_TIERUP = "leaderboard_tier";

    // The things that Varadodiz are spent on in the main simulation.
    static constexpr const char* EVENT_RIDUVI_MAIN_DOUBLEINCOME = "event_riduvi_main_doubleincome";
    // In this group and the next, each text is its constant's name in lower case. Word breaks are
    // uneven, as in "timeflux" beside "time_boost", so copy a text and don't rebuild it from
    // memory.
    static constexpr const char* EVENT_RIDUVI_MAIN_BOOST = "event_riduvi_main_boost";
    static constexpr const char* EVENT_RIDUVI_MAIN_TREEBOOST = "event_riduvi_main_treeboost";
    static constexpr const char* EVENT_RIDUVI_MAIN_SHOOTINGSTAR = "event_riduvi_main_shootingstar";
    static constexpr const char* EVENT_RIDUVI_MAIN_TIMEFLUX = "event_riduvi_main_timeflux";
    static constexpr const char* EVENT_RIDUVI_MAIN_TIME_BOOST = "event_riduvi_main_time_boost";
    // Tree and garden report under separate names, so a total for this purchase has to add both.
    static constexpr const char* EVENT_RIDUVI_MAIN_QUANTUM_CHARGE_TREE = "event_riduvi_main_quantum_charge_tree";
    static constexpr const char* EVENT_RIDUVI_MAIN_QUANTUM_CHARGE_GARDEN = "event_riduvi_main_quantum_charge_garden";
    static constexpr const char* EVENT_RIDUVI_MAIN_ENTROPYBURST = "event_riduvi_main_entropyburst";
    static constexpr const char* EVENT_RIDUVI_MAIN_IDEABURST = "event_riduvi_main_ideaburst";

    // The things that Varadodiz are spent on with the dinosaurs.
    static constexpr const char* EVENT_RIDUVI_DINO_DOUBLEINCOME = "event_riduvi_dino_doubleincome";
    // Several endings recur from the main group, such as "boost" and "timeflux"; the "main" or
    // "dino" in the middle alone tells them apart.
    static constexpr const char* EVENT_RIDUVI_DINO_BOOST = "event_riduvi_dino_boost";
    static constexpr const char* EVENT_RIDUVI_DINO_GOLDENDINO = "event_riduvi_dino_goldendino";
    static constexpr const char* EVENT_RIDUVI_DINO_SUPERCHARGE = "event_riduvi_dino_supercharge";
    static constexpr const char* EVENT_RIDUVI_DINO_TIMEFLUX = "event_riduvi_dino_timeflux";
    static constexpr const char* EVENT_RIDUVI_DINO_CARDSTORE = "event_riduvi_dino_cardstore";
    static constexpr const char* EVENT_RIDUVI_DINO_STONEGEODE = "event_riduvi_dino_stonegeode";
    static constexpr const char* EVENT_RIDUVI_DINO_GOLDGEODE = "event_riduvi_dino_goldgeode";
    static constexpr const char* EVENT_RIDUVI_DINO_DIAMONDGEODE = "event_riduvi_dino_diamondgeode";
    // The numbers in these three names are fixed text. Nothing here ties them to the game's data,
    // so they don't follow a change there.
    static constexpr const char* EVENT_RIDUVI_DINO_MUTA1000 = "event_riduvi_dino_muta1000";
    static constexpr const char* EVENT_RIDUVI_DINO_MUTA6500 = "event_riduvi_dino_muta6500";
    static constexpr const char* EVENT_RIDUVI_DINO_MUTA75000 = "event_riduvi_dino_muta75000";
    static constexpr const char* EVENT_RIDUVI_DINO_TIME_BOOST = "event_riduvi_dino_time_boost";
    static constexpr const char* EVENT_RIDUVI_DINO_QUANTUM_CHARGE_TREE = "event_riduvi_dino_quantum_charge_tree";
    static constexpr const char* EVENT_RIDUVI_DINO_QUANTUM_CHARGE_GARDEN = "event_riduvi_dino_quantum_charge_garden";

    // The things that Varadodiz are spent on in events and in the Beyond.
    static constexpr const char* EVENT_RIDUVI_LTE_TIMEFLUX = "lte_timeflux";
    // The five event names start with "lte_", although their constants begin with EVENT_RIDUVI_. A
    // filter on "event_riduvi_" misses them.
    static constexpr const char* EVENT_RIDUVI_LTE_DOUBLEINCOME = "lte_doubleincome";
    static constexpr const char* EVENT_RIDUVI_LTE_TIME_BOOST = "lte_time_boost";
    static constexpr const char* EVENT_RIDUVI_LTE_QUANTUM_CHARGE_TREE = "lte_quantum_charge_tree";
    static constexpr const char* EVENT_RIDUVI_LTE_QUANTUM_CHARGE_GARDEN = "lte_quantum_charge_garden";
    // These two return to the full lower-case prefix, unlike the other Beyond names that follow.
    static constexpr const char* EVENT_RIDUVI_BEYOND_DISPATCHSKIP = "event_riduvi_beyond_dispatchskip";
    static constexpr const char* EVENT_RIDUVI_BEYOND_DOUBLEINCOME = "event_riduvi_beyond_doubleincome";
    // From here on the texts begin with "Beyond_" and have capitals, so a case-sensitive search
    // for "beyond" skips them.
    static constexpr const char* beyondPurchaseRedStarLootbox = "Beyond_Red_Star";
    static constexpr const char* beyondPurchaseMidStarLootbox = "Beyond_Mid_Star";
    static constexpr const char* beyondPurchaseGiantStarLootbox = "Beyond_Giant_Star";
    // The text shortens DarkMatter to "Dark", and its number is again fixed text.
    static constexpr const char* beyondPurchaseDarkMatter750 = "Beyond_Dark_750";
    static constexpr const char* beyondPurchaseDarkMatter4000 = "Beyond_Dark_4000";
    static constexpr const char* beyondPurchaseDarkMatter25000 = "Beyond_Dark_25000";
    // Golden becomes "Gold" in the text, and tree and garden are again counted apart.
    static constexpr const char* beyondGoldenAsteroidTree = "Beyond_Gold_Asteroid_Tree";
    static constexpr const char* beyondGoldenAsteroidGarden = "Beyond_Gold_Asteroid_Garden";
    static constexpr const char* beyondSpaceTimeBoost = "Beyond_SpaceTime_Boost";
    static constexpr const char* beyondResearchBoost = "Beyond_Research_Boost";
    // The text adds "_Boost", which the constant's name lacks.
    static constexpr const char* beyondSuperCharge = "Beyond_SuperCharge_Boost";
};

}   // namespace game
