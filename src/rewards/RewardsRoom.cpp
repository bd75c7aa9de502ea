// Gifts: from the calendar, codes and the service, and on top of purchases. The room also shows whatever the player is
// given.

#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Room.h"
#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "rewards/calendar/CalendarButton.h"
#include "rewards/calendar/SharkSigns.h"
#include "rewards/codes/RedeemUI.h"
#include "rewards/gifts/GiftButtons.h"
#include "rewards/gifts/GrantShow.h"
#include "rewards/gifts/OneOffGiftShow.h"
#include "rewards/rules/DailyRewards.h"
#include "rewards/rules/OneOffGifts.h"
#include "tree/hud/Hud.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

void Open(const Mortal&) {
    if (PlayerPrefsUtil::GetInt(RedeemCodes::PROMO_PREFERENCE) == 1) Constants::PROMO_OVERRIDE = true;
}

void StartRewards(Simulation& simulation) {
    DailyRewards::instance().Load();
    if (GameScene::IsMainSim()) Calculator::OnItemBought.Connect(&simulation, GiveOneOffGift);
}

void AddRewardsToScene(SceneObject& world) {
    world.Add<GrantShow>();
    RedeemCodes::OnOutcome.Connect(&world, RedeemCode::ShowOutcome);
    OnOneOffGift.Connect(&world, ShowOneOffGift);
}

void AddToHud(Hud& hud) {
    if (!GameScene::IsMainSim()) return;
    AddCalendarButton(*hud.tools);
    AddGiftButtons(*hud.views);
}

void TreeIsBuilt() {
    if (GameScene::IsMainSim()) AddSharkSigns();
}

void AddToSettings(SceneObject& list) {
    Look::AddButton(list, "w_redeem_code", Look::DISMISS, RedeemCode::OpenRedeemUI);
}

const RegisterRoom rewardsRoom("rewards", {.open = Open,
                                           .start = StartRewards,
                                           .addToScene = AddRewardsToScene,
                                           .addToHud = AddToHud,
                                           .treeIsBuilt = TreeIsBuilt,
                                           .addToSettings = AddToSettings});

}   // namespace

}   // namespace game
