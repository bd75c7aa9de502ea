/*
 * Holds one row of plain data for each of the four simulations, so that other code can ask for a
 * trait instead of testing which simulation runs. The rows are built together on the first request
 * and kept until the program ends; TraitsOf then only picks one. A member that a row leaves out
 * keeps the default from the header, so an omission is a choice too, and changing a default there
 * changes each row that relies on it.
 */
#include "core/SimulationTraits.h"

#include "core/AnalyticsNames.h"
#include "core/BySimulation.h"
#include "core/ConstantColors.h"
#include "core/SoundId.h"
#include "items/ItemLiterals.h"
#include "text/TextDef.h"

namespace game {

// Designated initializers must follow the order in which the header declares the members. The five
// awayKeys are given by position instead: date, boost, income, paid, heldUp. Swapping two of them
// would still compile, but would read and write the wrong entries of a save. The pictures and
// signs of a boost have no defaults, so a row that left one out would hold a null pointer.
static BySimulation<SimulationTraits> Rows() {
    using namespace Constants;
    using enum Cry::FieldSelector;
    using Names = AnalyticsNames;
    using Absence = SimulationTraits::Bars::Absence;
    // Shared by three rows: the main simulation and the event have no cards of their own and show
    // these. A change here shows in all three.
    const SimulationTraits::Cards GEODES{
        .prestige = &"d_mesozoic"_item,
        .reportedScience = CurrencyType::DINO,
        .reportedBoxes = "geode_",
        .boxes = "d_geodes",
        .taps = "w_fossil_tap",
        .payoutIcon = "sprites/cards/fossils",
        .copiesSign = "<sprite=10>",
        .levelSound = "cardUpgradeDino"_sound,
    };
    // Used by the beyond row alone. Here the prestige card raises speed, and there is an item that
    // counts all science, which the other set leaves null. The copies sign picks its sprite by
    // name, where the other set uses an index.
    const SimulationTraits::Cards STARS{
        .prestige = &"s_prestige_speed"_item,
        .prestigeSpeedsUp = true,
        .allScience = &"stat_cumulative_darkmatter"_item,
        .reportedScience = CurrencyType::SCI,
        .boxes = "s_galactic_nursery",
        .taps = "s_tap_dust",
        .payoutIcon = "sprites/cards/stardust",
        .copiesSign = "<sprite name=copies>",
        .levelSound = "cardUpgrade"_sound,
    };
    // Leaves ownItems null, since its items lie in several parts of the save, and garden at its
    // default, since it has many. hasCards stays false although cards is filled. NOTHING means
    // that its bars pay nothing for time without frames. This row must come before the event's,
    // which copies from it.
    const SimulationTraits MAIN{
        .awayKeys = {"PlayDate", "boostTimeLeft", "pendingIncome", "PlayPaidUntil", "PlayHeldUp"},
        .ranks = &SaveFile::mainRanks,
        .startNode = "tech_singularity"_id,
        .nanobotRecharge = &"store_ad_single"_item,
        .bars = {.name = "lte_generator", .absence = Absence::NOTHING},
        .rank = &"stat_dino_rank"_item,
        .claimedAchievements = &"stat_main_ach"_item,
        .allAchievements = &"stat_main_ach_total"_item,
        .cards = GEODES,
        .color = COLOR_HIGHLIGHT,
        .boost = {.name = "w_boost_msg1",
                  .ready = "sprites/uiNoBake/icon_boost_ready",
                  .boosted = "sprites/uiNoBake/icon_boost_2x",
                  .overdrive = "sprites/uiNoBake/icon_boost_4x",
                  .sign = TextDef::boostOff,
                  .overdriveSign = TextDef::boostMainOverDrive},
        .dataLog = {.table = "logs/main", .title = "w_datalog", .header = "log_header"},
        .screen = "primary",
        .doubleIncome = Names::EVENT_RIDUVI_MAIN_DOUBLEINCOME,
        .timeFlux = Names::EVENT_RIDUVI_MAIN_TIMEFLUX,
        .timeBoost = Names::EVENT_RIDUVI_MAIN_TIME_BOOST,
    };
    // The one row with a start gift and with bars that pay by INCOME. That income is averaged over
    // 500 seconds, against 7200 by default. A rank up takes away a single currency here, while the
    // beyond row lists two.
    const SimulationTraits DINOSAURS{
        .awayKeys = {"DinoDate", "dinoBoostTimeLeft", "dinoPendingIncome", "DinoPaidUntil", "DinoHeldUp"},
        .ownItems = &SaveFile::dinoItems,
        .ranks = &SaveFile::dinoRanks,
        .startNode = "d_archosaur"_id,
        .garden = GameViewID::GARDEN_DINOS,
        .nanobotRecharge = &"store_ad_double"_item,
        .bars = {.name = "d_dino", .absence = Absence::INCOME, .window = 500},
        .hasCards = true,
        .rank = &"stat_dino_rank"_item,
        .lostAtRankUp = {F},
        .startGift = 3.74,
        .stored = &"stat_stored_muta"_item,
        .claimedAchievements = &"stat_dino_ach"_item,
        .allAchievements = &"stat_dino_ach_total"_item,
        .cards = GEODES,
        .color = COLOR_DINO_BRIGHT,
        .boost = {.name = "w_dino_juice",
                  .ready = "sprites/uiNoBake/icon_boost_dino_ready",
                  .boosted = "sprites/uiNoBake/icon_boost_dino_2x",
                  .overdrive = "sprites/uiNoBake/icon_boost_dino_4x",
                  .sign = TextDef::boostOn,
                  .overdriveSign = TextDef::boostDinoOverDrive},
        .dataLog = {.table = "logs/dinosaurs",
                    .title = "w_fieldnotes",
                    .header = "log_header_dinosaurs",
                    .hasFooter = false},
        .screen = "mesozoic_valley",
        .doubleIncome = Names::EVENT_RIDUVI_DINO_DOUBLEINCOME,
        .timeFlux = Names::EVENT_RIDUVI_DINO_TIMEFLUX,
        .timeBoost = Names::EVENT_RIDUVI_DINO_TIME_BOOST,
    };
    // The bars have ranks in place of levels, and as absence is not named, they pay by CYCLES.
    // Prices grow by the item's factor whatever the item says. There is no timeFlux, so it keeps
    // its default, and the smaller chapterSize of 18 replaces 22.
    const SimulationTraits BEYOND{
        .awayKeys = {"BeyondDate", "beyondBoostTimeLeft", "beyondPendingIncome", "BeyondPaidUntil", "BeyondHeldUp"},
        .ownItems = &SaveFile::beyondItems,
        .ranks = &SaveFile::beyondRanks,
        .startNode = "s_sol"_id,
        .garden = GameViewID::SOLAR,
        .nanobotRecharge = &"store_ad_double"_item,
        .allPricesGrow = true,
        .bars = {.name = "s_sentience", .haveRanks = true, .window = 10000},
        .hasCards = true,
        .rank = &"stat_beyond_rank"_item,
        .lostAtRankUp = {A, F},
        .stored = &"stat_stored_dark"_item,
        .claimedAchievements = &"stat_beyond_ach"_item,
        .allAchievements = &"stat_beyond_ach_total"_item,
        .cards = STARS,
        .color = COLOR_BEYOND_BRIGHT,
        .boost = {.name = "s_spacetime",
                  .ready = "sprites/ui/icon_space_time",
                  .boosted = "sprites/uiNoBake/icon_boost_spacetime_2x",
                  .overdrive = "sprites/uiNoBake/icon_boost_spacetime_4x",
                  .sign = TextDef::boostOff,
                  .overdriveSign = TextDef::boostMainOverDrive},
        .dataLog = {.table = "logs/beyond", .title = "w_datalog", .header = "log_header", .chapterSize = 18},
        .screen = "beyond",
        .doubleIncome = Names::EVENT_RIDUVI_BEYOND_DOUBLEINCOME,
        .timeBoost = Names::beyondSpaceTimeBoost,
    };
    // Names no start node, no stored item and no achievements, so code that reads those pointers
    // must expect null for an event. The boost has its own name but takes its pictures and signs
    // from MAIN, as it does the whole data log; a change there reaches events as well.
    const SimulationTraits EVENT{
        .awayKeys = {"EventDate", "eventBoostTimeLeft", "eventPendingIncome", "EventPaidUntil", "EventHeldUp"},
        .ownItems = &SaveFile::eventItems,
        .ranks = &SaveFile::eventRanks,
        .garden = GameViewID::GARDEN_DINOS,
        .nanobotRecharge = &"store_ad_double"_item,
        .allPricesGrow = true,
        .bars = {.name = "lte_generator"},
        .rank = &"stat_dino_rank"_item,
        .cards = GEODES,
        .color = COLOR_IDEAS,
        .boost = {.name = "boost_event_title",
                  .ready = MAIN.boost.ready,
                  .boosted = MAIN.boost.boosted,
                  .overdrive = MAIN.boost.overdrive,
                  .sign = MAIN.boost.sign,
                  .overdriveSign = MAIN.boost.overdriveSign},
        .dataLog = MAIN.dataLog,
        .screen = "limited_event",
        .doubleIncome = Names::EVENT_RIDUVI_LTE_DOUBLEINCOME,
        .timeFlux = Names::EVENT_RIDUVI_LTE_TIMEFLUX,
        .timeBoost = Names::EVENT_RIDUVI_LTE_TIME_BOOST,
    };
    // The rows are copied out, so nothing refers to the local constants afterwards.
    return {.main = MAIN, .dinosaurs = DINOSAURS, .beyond = BEYOND, .event = EVENT};
}

const SimulationTraits& TraitsOf(SimulationOrigin simulation) {
    // Being static, the table is built once, on the first call, and the returned reference stays
    // valid after it.
    static const BySimulation<SimulationTraits> ROWS = Rows();
    return ROWS.Of(simulation);
}

}   // namespace game
