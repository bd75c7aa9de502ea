#include "save/DeleteSave.h"

#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Scene.h"
#include "game/TimeManager.h"
#include "game/TimeStamp.h"
#include "game/TimerManager.h"
#include "items/ItemInfo.h"
#include "save/SaveSystem.h"
#include "ui/Look.h"

namespace game {

using namespace engine::literals;

bool DeleteSave::DeleteWithCubes() {
    const Cry bank = Calculator::bank();
    Calculator::RestoreBank({});
    if (Delete()) return true;
    Calculator::RestoreBank(bank);
    return false;
}

bool DeleteSave::Delete() {
    double premium = Calculator::bank().c;
    // The files come first: when they can't be written, nothing has happened yet.
    if (!SaveSystem::DeleteSave(premium)) {
        engine::LogError("[Save] The save was not deleted: its files can't be written");
        return false;
    }
    PlayerPrefsUtil::DeleteAll();
    PlayerPrefsUtil::SetString("SaveDeleteTime", WriteTimeStamp(engine::clocks().Utc()));
    PlayerPrefsUtil::Save();

    Calculator::InvalidateGameplayCaches();
    Calculator::RestoreBank(Cry::MakeC(premium));
    Calculator::prestige = Calculator::prestigeCurGame = Calculator::statTotal = Calculator::statTotalIdeas = 0;
    TimeManager::instance().LoadFrom({});
    engine::clocks().SetTimeScale(0);
    engine::world().Load("DeleteSave");
    return true;
}

void DeleteSaveController::OnStart() {
    ItemInfo::Clean();
    engine::clocks().SetTimeScale(1);
    engine::CallLater(*this, 2_s, [] { engine::world().Load("Loader"); });
}

namespace {
const engine::RegisterScene scene("DeleteSave", [](engine::Scene& scene) {
    engine::SceneObject& object = scene.Add("DeleteSaveController");
    object.Add<DeleteSaveController>();
    object.Add<engine::Canvas>();
    engine::RectOf(Look::AddTitle(object, "w_starting_over").object()).PlaceAt(engine::CENTER, {}, {600, 40});
});
}   // namespace

}   // namespace game
