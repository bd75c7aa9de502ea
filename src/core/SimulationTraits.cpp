#include "core/SimulationTraits.h"

namespace game {

const SimulationTraits& TraitsOf(SimulationOrigin simulation) {
    static const SimulationTraits MAIN{
        .awayKeys = {"PlayDate", "boostTimeLeft", "pendingIncome", "PlayPaidUntil"},
    };
    static const SimulationTraits DINOSAURS{
        .awayKeys = {"DinoDate", "dinoBoostTimeLeft", "dinoPendingIncome", "DinoPaidUntil"},
        .ownItems = &SaveFile::dinoItems,
    };
    static const SimulationTraits BEYOND{
        .awayKeys = {"BeyondDate", "beyondBoostTimeLeft", "beyondPendingIncome", "BeyondPaidUntil"},
        .ownItems = &SaveFile::beyondItems,
    };
    static const SimulationTraits EVENT{
        .awayKeys = {"EventDate", "eventBoostTimeLeft", "eventPendingIncome", "EventPaidUntil"},
        .ownItems = &SaveFile::eventItems,
    };
    switch (simulation) {
        case SimulationOrigin::Dinosaurs: return DINOSAURS;
        case SimulationOrigin::Beyond: return BEYOND;
        case SimulationOrigin::Event: return EVENT;
        default: return MAIN;
    }
}

}   // namespace game
