#pragma once

#include "engine/scene/Component.h"

namespace game {

class ItemInfo;
struct LTEData;

// The picture of the highest badge that the player has won in this run. Before the first badge, the picture is that
// badge's shadow, with a lock.
engine::SceneObject& AddBadgeOfRank(engine::SceneObject& parent, const LTEData& event);
const ItemInfo* BadgeOfRank(const LTEData& event);   // null for a player without a badge

// "3 / 61": the kinds of badges that the player has, of all that there are.
engine::SceneObject& AddBadgeCount(engine::SceneObject& parent);

// A button that says how much the player's badges add to an event that they play again. It is hidden while badges add
// nothing, opens the details, and is pressed by "rerun boost". With `inProgress`, badges count as they were when the
// run began.
class LTE_Rerun_UI final : public engine::Component {
public:
    static LTE_Rerun_UI& AddTo(engine::SceneObject& parent, bool inProgress);

    void updateFieldValue();
    void ShowUI();

    void OnEnable() override { updateFieldValue(); }

    // --- For tests and tools

    void DisableBoost() const { object().SetActive(false); }

    // --- Called by nobody today

    void clearFieldValue() const;   // shows "-" until the next update

private:
    bool inProgress = true;
    engine::SceneObject* button = nullptr;
};

}   // namespace game
