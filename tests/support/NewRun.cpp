/*
 * Ends what is still active first, that is routines, scenes, the simulation, the rooms and the
 * save writer, and only then clears the items, caches, saved values and input state which that
 * activity could still touch.
 */
#include "support/NewRun.h"

#include "core/Room.h"
#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/Lasting.h"
#include "engine/canvas/Pointers.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/sound/Mixer.h"
#include "engine/system/Application.h"
#include "items/ItemInfo.h"
#include "presentation/audio/SoundPack.h"
#include "save/SaveWriter.h"
#include "save/SavedValue.h"
#include "text/Localization.h"
#include "tree/views/WorldTouchHandler.h"

using namespace engine;

namespace game {

void BeginNewRun() {
    StopAllRoutines();
    world().UnloadAll();
    Simulation::End();
    Rooms::Close();
    saveWriter().Finish();
    // The outcomes are taken and dropped, so that the next run doesn't meet those of this one.
    saveWriter().TakeOutcomes();

    ItemInfo::Clean();
    Calculator::InvalidateGameplayCaches();
    SavedValueBase::ReadAll({});
    upgradeStats() = {};
    Sound_Pack_Manager::instance().GetCurrentSoundPack();
    if (localization().Code() != "en") localization().Reset();
    localization().SetHands("");

    world().UnloadAll();   // scenes that the steps above have loaded
    pointers().Reset();
    WorldTouchHandler::Reset();
    mixer().Reset();
    application().mayLeave = nullptr;
    LastingBase::ResetAll();
}

}   // namespace game
