#include "economy/ShootingStarController.h"

#include "core/PlayerPrefsUtil.h"
#include "engine/base/Clocks.h"

namespace game {

// The economy also earns while a panel is open. But nobody can click or catch a star then.
void ShootingStarController::Step(double seconds) {
    if (engine::clocks().TimeScale() == 0) return;
    if (timeleft > 0 && (*timeleft -= seconds) <= 0) TurnOffShootingStarBoost();
    if ((*untilNextStar -= seconds) > 0) return;
    untilNextStar = BETWEEN_STARS;
    OnStarDue.Raise();
}

void ShootingStarController::Reset() {
    TurnOffShootingStarBoost();
    untilNextStar = FIRST_STAR;
}

bool ShootingStarController::UseFreeStar() {
    constexpr const char* WAS_OFFERED = "FreeShootingStar";
    if (PlayerPrefsUtil::GetInt(WAS_OFFERED) == 1) return false;
    PlayerPrefsUtil::SetInt(WAS_OFFERED, 1);
    return true;
}

void ShootingStarController::GiveReward() {
    StartClickingBoost();
    OnCaught.Raise();
}

void ShootingStarController::StartClickingBoost() {
    timeleft = BOOST_SECONDS;
    isClickBoosted = true;
}

void ShootingStarController::TurnOffShootingStarBoost() {
    timeleft = 0;
    isClickBoosted = false;
}

}   // namespace game
