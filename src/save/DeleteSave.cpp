#include "save/DeleteSave.h"

#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Scene.h"
#include "items/ItemInfo.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"

namespace game {

using namespace engine::literals;

// The next simulation reads everything from the new save, so nothing in the live game has to be reset.
static bool StartOverWith(double varadodiz) {
    // The files come first: when they can't be written, nothing has happened yet.
    if (!SaveRestore::KeepReplacedSave() || !SaveSystem::DeleteSave(varadodiz)) {
        engine::LogError("[Save] The save was not deleted: its files can't be written");
        return false;
    }
    PlayerPrefsUtil::DeleteAll();
    SaveRestore::NoteOtherGame();
    PlayerPrefsUtil::Save();
    DeleteSave::OnDeleted.Raise();
    engine::world().Active().Keep(engine::clocks().StandStill());
    engine::world().Load("DeleteSave");
    return true;
}

bool DeleteSave::DeleteWithCubes() { return StartOverWith(0); }
bool DeleteSave::Delete() { return StartOverWith(Calculator::bank().c); }

void DeleteSaveController::OnStart() {
    ItemInfo::Clean();
    engine::CallLater(*this, 2_s, [] { engine::world().Load("Loader"); });
}

}   // namespace game
