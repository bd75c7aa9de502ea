#include "hunts/calendar/CalendarGates.h"

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "hunts/rules/Hunt.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"

using namespace engine;

namespace game {

static void GrantPiDay() {
    if (Achievement::IsMarked("achievement_pi_day"_id)) return;
    Achievement::Mark("achievement_pi_day"_id);
    LogInfo("Granted Pi Day Achievement");
}

void Calendar_Hide::OnEnable() {
    if (!dates) dates = config.window.Around(clocks().Utc());
    bool isShown = dates->Contains(config.useUTC ? clocks().Utc() : clocks().Local()) &&
                   (!config.dontShowFTUE || DidPassFirstTetrapod());
    if (!isShown) object().SetActive(false);
    else if (config.grantPieDay) waitToGrantPiDay = CallLater(*this, 25_s, GrantPiDay).InRealTime();
}

}   // namespace game
