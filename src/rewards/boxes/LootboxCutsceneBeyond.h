#pragma once

#include "rewards/boxes/PrizeCutsceneBase.h"
#include "rewards/rules/PrizeQueue.h"

namespace game {

class LootboxStarUI;
class Stars;

// A box of the Beyond is a star. The player taps it through its birth or its death, learns which real star it was, and
// then sees the contents of the box in front of the star.
class LootboxCutsceneBeyond final : public PrizeCutsceneBase {
public:
    static constexpr engine::Duration CollectSummaryDelay = engine::Duration::Seconds(1.5);

    PrizeQueue::Prize prize;
    Stars* star = nullptr;

private:
    void Build(engine::SceneObject& contents) override;
    engine::Routine Perform() override;
    void OnBGClicked(std::optional<engine::Ray> ray) override;
    void OnPressedSkip() override;

    bool ShouldShowCollectButton() const;
    void StarBornCamEffects();

    engine::Ref<LootboxStarUI> starUI;
};

}   // namespace game
