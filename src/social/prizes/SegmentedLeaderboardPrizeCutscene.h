#pragma once

#include "rewards/boxes/PrizeCutsceneBase.h"
#include "social/rules/boards/PrizeSegments.h"

namespace game {

// Shows the prize of an event's board, which is paid and saved by then: the player's medal, a card for each kind of
// reward, and all of them once more.
class SegmentedLeaderboardPrizeCutscene final : public PrizeCutsceneBase {
public:
    static void Show(const SegLeaderboardRankGroup& prize, int pos);

private:
    void Build(engine::SceneObject& contents) override;
    engine::Routine Perform() override;
    void OnBGClicked(std::optional<engine::Ray> tap) override { isClaimed |= !tap; }   // a key presses the button
    engine::Routine Congratulate();
    engine::Routine ShowCard(PrizeCardData part);
    engine::Routine ShowLeaderboardRewardSummary();

    SegLeaderboardRankGroup curPrize;
    int place = 0;
    bool isClaimed = false;
};

}   // namespace game
