/*
 * Pays a menu entry's one-time reward and shows its amount on badges, one on the entry and one on
 * the panel that the entry opens. The record of claims remembers the payment under the website's
 * name.
 */
#include "social/community/UIRewardHandler.h"

#include "rewards/rules/ClaimRecord.h"
#include "text/CurrencyTexts.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

static SceneObject& AddBadge(SceneObject& row, int amount) {
    Label& badge = Look::AddName(row, fmt::format("+{}{}", amount, riduviText));
    badge.object().name = "reward";
    return badge.object();
}

UIRewardHandler& UIRewardHandler::AddTo(SceneObject& entry, std::string websiteName, int numReward) {
    return entry.Add<UIRewardHandler>([&](UIRewardHandler& handler) {
        handler.websiteName = std::move(websiteName);
        handler.numReward = numReward;
        handler.menuAwardHolder = AddBadge(entry.Child(0), numReward);
    });
}

// An amount of zero or less and a name that can't be recorded count as redeemed, so they get no
// badge and no payment.
bool UIRewardHandler::rewardRedeemed() const {
    return numReward <= 0 || !ClaimRecord::CanRecord(websiteName) || ClaimRecord::IsVisitClaimed(websiteName);
}

void UIRewardHandler::GiveReward() {
    if (rewardRedeemed()) return;
    ClaimRecord::GiveReward(websiteName, numReward);
    menuAwardHolder->SetActive(false);
    if (rewardInstance) rewardInstance->Destroy();
}

void UIRewardHandler::SpawnRewardOnView(UIDecisionPanel& view) {
    // Index 1 is the accepting button, since Invitation puts the refusal first.
    if (!rewardRedeemed() && view.buttons.size() > 1)
        rewardInstance = AddBadge(*view.buttons[1]->object().FindChild("Top"), numReward);
}

}   // namespace game
