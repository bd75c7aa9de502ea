#pragma once

#include "engine/scene/Component.h"

namespace game {

class UIDecisionPanel;

// A component of a menu entry whose first use is rewarded. It shows a badge with the amount until then.
class UIRewardHandler final : public engine::Component {
public:
    // `websiteName` is its entry in the record of claims.
    static UIRewardHandler& AddTo(engine::SceneObject& entry, std::string websiteName, int numReward);

    bool rewardRedeemed() const;
    void GiveReward();                               // once for each save
    void SpawnRewardOnView(UIDecisionPanel& view);   // adds the reward's badge to the panel's second button

    void RefreshBadge() { menuAwardHolder->SetActive(!rewardRedeemed()); }   // another entry may have paid the reward

    void OnEnable() override { RefreshBadge(); }

private:
    std::string websiteName;
    int numReward = 0;
    engine::Ref<engine::SceneObject> menuAwardHolder, rewardInstance;
};

}   // namespace game
