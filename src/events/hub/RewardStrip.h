#pragma once

#include "engine/canvas/Label.h"
#include "events/rules/PossibleRewards.h"

namespace game {

class DividedBar;

// What an event pays, as a row of boxes. While the saved progress belongs to the event, a bar also shows how far the
// player is. A box is pressed by "reward " and its place, from 1.
class LTE_Possible_Reward_UI final : public engine::Component {
public:
    static LTE_Possible_Reward_UI& AddTo(engine::SceneObject& column, const LTEData& event, bool inProgress);

    void UpdateRewardUI();

    void OnEnable() override { UpdateRewardUI(); }
    void OnFixedStep() override;

private:
    void AddBox(const PossibleRewards::Reward& reward, size_t place);

    const LTEData* event = nullptr;
    bool inProgress = false;
    engine::SceneObject* boxes = nullptr;
    engine::Label *heading = nullptr, *missionProgressText = nullptr;
    DividedBar* bar = nullptr;
    std::optional<std::pair<std::vector<PossibleRewards::Reward>, int>> shown;   // rewards, and groups collected
    double untilLook = 0;
};

}   // namespace game
