#pragma once

#include "engine/base/OrderedMap.h"
#include "items/ItemRows.h"

namespace game {

enum class GameViewID : int;

// What the game knows about items by their ids alone: the items that every simulation has, and the tables of
// content/tables. Everything is read once, at the first question.
class ItemDefs {
public:
    using IdSet = std::set<std::string, std::less<>>;
    using IdLinks = engine::OrderedMap<std::string, std::string>;

    // --- Items that stand in no tree

    static const ItemRows& GetMainDefs();   // items of the main simulation
    static const ItemRows& GetTagDefs();    // ids that effects act on, though they stand for no item
    static const ItemRows& GetMetaDefs();   // items that belong to the player, in every simulation
    static const ItemRows& GetDinoAchievementDefs();
    static const ItemRows& GetBeyondAchievementDefs();

    // Whether an item belongs to the player, not to a simulation: resets spare it, and the save keeps it apart.
    static bool IsMetaVar(const ItemDefinition& item);

    // --- Where an item is shown, and as what

    static GameViewID GetItemView(const ItemDefinition& item);
    static std::optional<GameViewID> TryGetMappedGardenView(std::string_view id);
    static const std::string& GetModelURL(std::string_view id);      // "model/node_temp" for an item without its own
    static const std::string* TryGetModelURL(std::string_view id);   // null for an item without its own model

    // The title of an upgrade of the reality engine: a term of the texts, and its number in the series.
    struct AscensionTitleInfo {
        std::string prefixString, suffixString;
    };
    static const AscensionTitleInfo* FindAscensionTitle(std::string_view id);
    static const std::string* FindAscensionExplanation(std::string_view id);   // also a term of the texts
    static const IdLinks& LinkedItemTitleTerms();   // items that are named by the term of something else

    // --- Items that the game treats alike

    static const IdSet& newStoreItems();          // marked as new until they are bought
    static const IdSet& LogitItemIDs();           // open when their entry in the logit store is bought
    static const IdSet& RealityEngineItemIDs();   // open in the reality engine
    static const IdSet& SpecialBorderItemIDs();   // the future shards
    static const IdSet& SingularityGlitchIDs();   // belong to the quest of the singularity
    static const IdSet& PreRebootGlitches();      // the glitches that the oldest saves know
    static const IdSet& NeverPlacedIDs();         // the future as older saves know it
    static bool IsGrantOnlyProfileIcon(std::string_view id);

    // What a reboot writes down of each garden: primordial, ocean, land, ancient, modern and future.
    static constexpr std::array LastRebootGardenLevelStats = {
        "stat_last_reboot_garden_levels_primordial", "stat_last_reboot_garden_levels_ocean",
        "stat_last_reboot_garden_levels_land",       "stat_last_reboot_garden_levels_ancient",
        "stat_last_reboot_garden_levels_modern",     "stat_last_reboot_garden_levels_future"};
    static constexpr std::array LastRebootGardenIncomeStats = {
        "stat_last_reboot_garden_income_primordial", "stat_last_reboot_garden_income_ocean",
        "stat_last_reboot_garden_income_land",       "stat_last_reboot_garden_income_ancient",
        "stat_last_reboot_garden_income_modern",     "stat_last_reboot_garden_income_future"};

    // --- Items that lead to another one

    static const IdLinks& LinkedGlitchNodes();       // an item and the glitch that stands for it
    static const IdLinks& LinkedModulesToGlitch();   // an upgrade of the reality engine and the glitch it brings
    static const IdLinks& FactoryStatIDs();          // an item and the statistic that remembers the most of it
    static const IdLinks& LinkedStoreEffects();      // a store entry and the item whose effect it tells
    // Items that stay hidden until all their requirements are open, each with the wonder that it belongs to, or ""
    static const IdLinks& LinkedLogitStoreReqs();

    // The ids that stand in each table, for whoever checks that there are such items.
    static std::vector<std::pair<std::string, std::vector<std::string>>> IdsInTables();

    // The ids of items that stand for the player's way through the simulations.
    static constexpr const char *STAT_DINO_RANK = "stat_dino_rank", *STAT_DINO_PRESTIGE = "stat_dino_prestige",
                                *STAT_BEYOND_RANK = "stat_beyond_rank",
                                *STAT_TOTAL_PLAYER_LEVEL = "stat_total_player_level", *STAT_ASCEND = "stat_ascend",
                                *STAT_FUTURE_CLICK_PROGRESS = "stat_future_click_progress",
                                *STAT_DURIRES_UNLOCKED = "stat_doobers_unlocked",
                                *PRIMARY_LOCK_LEVEL = "primary_lock_level", *A_ASCENSION = "a_ascension",
                                *A_NANO = "a_nano", *ITEM_ERROR = "item_error", *TECH_MARS_ROVER = "tech_mars_rover";

    // An id for a synthetic item, such as "RankDisplay_u1_n638..."; no two are alike.
    static std::string CreateUniqueifiedId(std::string_view baseName);
};

}   // namespace game
