#include "support/NewRun.h"

#include "core/Room.h"
#include "economy/Calculator.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/Lasting.h"
#include "engine/canvas/Pointers.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/sound/Mixer.h"
#include "engine/system/Application.h"
#include "game/rules/Simulation.h"
#include "items/ItemInfo.h"
#include "save/SaveWriter.h"
#include "save/SavedValue.h"

using namespace engine;

namespace game {

void BeginNewRun() {
    StopAllRoutines();
    world().UnloadAll();
    Simulation::End();
    Rooms::Close();
    saveWriter().Finish();
    saveWriter().TakeOutcomes();

    ItemInfo::Clean();
    Calculator::InvalidateGameplayCaches();
    SavedValueBase::ReadAll({});
    upgradeStats() = {};

    world().UnloadAll();   // what the steps above have asked for
    pointers().Reset();
    mixer().Reset();
    application().mayLeave = nullptr;
    LastingBase::ResetAll();
}

}   // namespace game
