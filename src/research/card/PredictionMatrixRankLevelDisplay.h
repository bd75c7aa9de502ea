#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace game {

// A unit's tier as a badge, and beside it its level out of the most. Each swells when it rises.
class PredictionMatrixRankLevelDisplay final : public engine::Component {
public:
    static constexpr engine::Duration PULSE = engine::Duration::Seconds(0.34), RING = engine::Duration::Seconds(0.8);
    static constexpr float PULSE_PEAK = 0.55f;
    static constexpr engine::Duration RankUpAnimationDuration = PULSE * PULSE_PEAK + RING;

    static PredictionMatrixRankLevelDisplay& AddTo(engine::SceneObject& parent);

    engine::Ref<engine::Label> rankText, levelText;
    engine::Ref<engine::Image> currentLevelProgressFill;
    bool showRefineIcon = true;

    void SetValues(int rank, int level, int maximumLevel);
    void SetCurrentLevelProgress(float progress) { currentLevelProgressFill->SetFillAmount(progress); }

    void OnDisable() override;

private:
    void PulseLevel();
    void PulseRank();

    engine::Ref<engine::Image> rankBadge, rankUpRing;
    engine::Ref<engine::SceneObject> levelHolder;
    std::optional<std::pair<int, int>> displayed;   // rank and level
    engine::Tween levelSwell, levelFlash, rankSwell, rankFlash, ringGrowth;
};

}   // namespace game
