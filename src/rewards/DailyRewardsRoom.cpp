// Prizes that come from outside the play: the calendar, gifts and codes. The room also shows whatever the player is
// given.

#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Room.h"
#include "rewards/calendar/CalendarButton.h"
#include "rewards/codes/RedeemUI.h"
#include "rewards/gifts/GiftButtons.h"
#include "rewards/gifts/GrantShow.h"
#include "rewards/rules/DailyRewards.h"
#include "tree/hud/Hud.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

void Open(const Mortal&) {
    if (PlayerPrefsUtil::GetInt(RedeemCodes::PROMO_PREFERENCE) == 1) Constants::PROMO_OVERRIDE = true;
}

void AddRewardsToScene(SceneObject& world) {
    world.Add<GrantShow>();
    RedeemCodes::OnOutcome.Connect(&world, RedeemCode::ShowOutcome);
}

void AddToHud(Hud& hud) {
    if (!GameScene::IsMainSim()) return;
    AddCalendarButton(*hud.tools);
    AddGiftButtons(*hud.views);
}

void AddToSettings(SceneObject& list) {
    Look::AddButton(list, "w_redeem_code", Look::DISMISS, RedeemCode::OpenRedeemUI);
}

const RegisterRoom dailyRewardsRoom("daily rewards", {.open = Open,
                                                      .start = [](Simulation&) { DailyRewards::instance().Load(); },
                                                      .addToScene = AddRewardsToScene,
                                                      .addToHud = AddToHud,
                                                      .addToSettings = AddToSettings});

}   // namespace

}   // namespace game
