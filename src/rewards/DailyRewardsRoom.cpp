// Prizes that come from outside the play: the calendar, gifts, codes, and what floats across the tree. It also shows
// whatever the player is given.

#include "ads/prizes/FlyingPrizeView.h"
#include "core/Constants.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Room.h"
#include "events/rules/EventRun.h"
#include "rewards/calendar/CalendarButton.h"
#include "rewards/calendar/FloaterRewardSpawner.h"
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
    world.AddChild("Floater").Add<Floater_Reward_Spawner>([](Floater_Reward_Spawner& spawner) {
        spawner.flying = FlyingPrizeView::OfTheTree();
        if (GameScene::IsEventScene()) spawner.isRunning = [] { return EventRun::Playing() && !EventRun::IsOver(); };
    });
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
