#pragma once

#include "ui/kit/AchievementGates.h"
#include "ui/kit/ShowGate.h"

namespace game::Gates {

inline Gate HideOnAchievementThenHideAfterPrestige(std::string key) { return HideOnAchievement(std::move(key)); }

}   // namespace game::Gates

namespace game {

// Shows its target a while after this component is enabled, to a player who has never had a cell.
class DisableThenReEnable final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> targetEnableObject;
    engine::Duration delay = engine::Duration::Seconds(7);

    void OnEnable() override;
    void OnDisable() override { waiting.Cancel(); }

private:
    engine::Tween waiting;
};

}   // namespace game
