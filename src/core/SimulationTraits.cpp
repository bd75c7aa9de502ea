#include "core/SimulationTraits.h"

#include "core/AnalyticsNames.h"
#include "core/ConstantColors.h"
#include "items/ItemLiterals.h"
#include "text/TextDef.h"

namespace game {

const SimulationTraits& TraitsOf(SimulationOrigin simulation) {
    using namespace Constants;
    using enum Cry::FieldSelector;
    using Names = AnalyticsNames;
    static const SimulationTraits MAIN{
        .awayKeys = {"PlayDate", "boostTimeLeft", "pendingIncome", "PlayPaidUntil"},
        .ranks = &SaveFile::mainRanks,
        .startNode = "tech_singularity"_id,
        .rank = &"stat_dino_rank"_item,
        .claimedAchievements = &"stat_main_ach"_item,
        .allAchievements = &"stat_main_ach_total"_item,
        .color = COLOR_HIGHLIGHT,
        .boost = {.name = "w_boost_msg1",
                  .ready = "sprites/uiNoBake/icon_boost_ready",
                  .boosted = "sprites/uiNoBake/icon_boost_2x",
                  .overdrive = "sprites/uiNoBake/icon_boost_4x",
                  .sign = TextDef::boostOff,
                  .overdriveSign = TextDef::boostMainOverDrive},
        .dataLog = {"logs/main", "w_datalog", "log_header"},
        .screen = "primary",
        .doubleIncome = Names::EVENT_RIDUVI_MAIN_DOUBLEINCOME,
        .timeFlux = Names::EVENT_RIDUVI_MAIN_TIMEFLUX,
        .timeBoost = Names::EVENT_RIDUVI_MAIN_TIME_BOOST,
    };
    static const SimulationTraits DINOSAURS{
        .awayKeys = {"DinoDate", "dinoBoostTimeLeft", "dinoPendingIncome", "DinoPaidUntil"},
        .ownItems = &SaveFile::dinoItems,
        .ranks = &SaveFile::dinoRanks,
        .startNode = "d_archosaur"_id,
        .garden = GameViewID::GARDEN_DINOS,
        .hasCards = true,
        .rank = &"stat_dino_rank"_item,
        .lostAtRankUp = {F},
        .startGift = 3.74,
        .stored = &"stat_stored_muta"_item,
        .claimedAchievements = &"stat_dino_ach"_item,
        .allAchievements = &"stat_dino_ach_total"_item,
        .color = COLOR_DINO_BRIGHT,
        .boost = {.name = "w_dino_juice",
                  .ready = "sprites/uiNoBake/icon_boost_dino_ready",
                  .boosted = "sprites/uiNoBake/icon_boost_dino_2x",
                  .overdrive = "sprites/uiNoBake/icon_boost_dino_4x",
                  .sign = TextDef::boostOn,
                  .overdriveSign = TextDef::boostDinoOverDrive},
        .dataLog = {"logs/dinosaurs", "w_fieldnotes", "log_header_dinosaurs"},
        .screen = "mesozoic_valley",
        .doubleIncome = Names::EVENT_RIDUVI_DINO_DOUBLEINCOME,
        .timeFlux = Names::EVENT_RIDUVI_DINO_TIMEFLUX,
        .timeBoost = Names::EVENT_RIDUVI_DINO_TIME_BOOST,
    };
    static const SimulationTraits BEYOND{
        .awayKeys = {"BeyondDate", "beyondBoostTimeLeft", "beyondPendingIncome", "BeyondPaidUntil"},
        .ownItems = &SaveFile::beyondItems,
        .ranks = &SaveFile::beyondRanks,
        .startNode = "s_sol"_id,
        .garden = GameViewID::SOLAR,
        .hasCards = true,
        .rank = &"stat_beyond_rank"_item,
        .lostAtRankUp = {A, F},
        .stored = &"stat_stored_dark"_item,
        .claimedAchievements = &"stat_beyond_ach"_item,
        .allAchievements = &"stat_beyond_ach_total"_item,
        .color = COLOR_BEYOND_BRIGHT,
        .boost = {.name = "s_spacetime",
                  .ready = "sprites/ui/icon_space_time",
                  .boosted = "sprites/uiNoBake/icon_boost_spacetime_2x",
                  .overdrive = "sprites/uiNoBake/icon_boost_spacetime_4x",
                  .sign = TextDef::boostOff,
                  .overdriveSign = TextDef::boostMainOverDrive},
        .dataLog = {"logs/beyond", "w_datalog", "log_header"},
        .screen = "beyond",
        .doubleIncome = Names::EVENT_RIDUVI_BEYOND_DOUBLEINCOME,
        .timeBoost = Names::beyondSpaceTimeBoost,
    };
    static const SimulationTraits EVENT{
        .awayKeys = {"EventDate", "eventBoostTimeLeft", "eventPendingIncome", "EventPaidUntil"},
        .ownItems = &SaveFile::eventItems,
        .ranks = &SaveFile::eventRanks,
        .garden = GameViewID::GARDEN_DINOS,
        .rank = &"stat_dino_rank"_item,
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
    switch (simulation) {
        case SimulationOrigin::Dinosaurs: return DINOSAURS;
        case SimulationOrigin::Beyond: return BEYOND;
        case SimulationOrigin::Event: return EVENT;
        default: return MAIN;
    }
}

}   // namespace game
