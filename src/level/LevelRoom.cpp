// The player's level: the meter with which a player takes the next level, and the cutscenes of levels.

#include "core/Constants.h"
#include "core/Room.h"
#include "core/TuningSwitches.h"
#include "items/ItemUnlocks.h"
#include "level/LevelCutscenes.h"
#include "level/LevelHud.h"
#include "level/rules/PlayerLevel.h"
#include "save/migration/SaveConversion.h"
#include "tree/cinema/CinemaController.h"
#include "tree/hud/Hud.h"

namespace game {

namespace {

// Levels that nobody celebrates come by themselves.
void Step(double) {
    bool comesUnasked = Constants::SkipCutscenes || SaveConversion::IsUnderWay();
    if (comesUnasked && PlayerLevel::playerCanLevelUp()) PlayerLevel::LevelUp();
}

void AddLevelToHud(Hud& hud) {
    AddLevelHud(*hud.left);
    OnOpenedBySimLevel.Connect(&hud, [](ItemInfo& item) {
        if (!item.lifeTile || TuningSwitches::isPanelRunOn) return;
        cinema().MinorEffect3(engine::Duration::Seconds(0.3));
        DoSimUnlockCutscene(item);
    });
}

const RegisterRoom levelRoom("level", {.simulations = {SimulationOrigin::MainSimulation},
                                       .start = [](Simulation&) { PlayerLevel::ForgetRate(); },
                                       .step = Step,
                                       .everySecond = PlayerLevel::CalculateEstimatedEXPGainPerSec,
                                       .afterReboot = PlayerLevel::ForgetRate,
                                       .addToHud = AddLevelToHud});

// The backend hears of the level in every simulation.
const RegisterRoom reportRoom("level reports", {.everySecond = PlayerLevel::PostIfDue});

}   // namespace

}   // namespace game
