#pragma once

#include "engine/canvas/Image.h"

namespace game {

// An icon that scans: once in a cycle a streak of light runs over it, and two faint copies drift out and back. A new
// level turns it round once. All of it runs on real time.
class PredictionMatrixIconAnimator final : public engine::Component {
public:
    static PredictionMatrixIconAnimator& AddTo(engine::SceneObject& parent, const engine::Sprite* sprite, float size);

    engine::Ref<engine::Image> sourceImage;

    void SetScanning(bool shouldScan);
    void PlayResearchLevelUp();   // does nothing while the icon still turns

    static float CycleTime();
    static float CyclePhase();     // from 0 to 1
    static float EchoStrength();   // from 0 to 1 and back

    void OnEnable() override { Reset(); }
    void OnFrame() override;

private:
    void Reset();
    void ShowStreak(float way);
    void ShowEchoes(float strength);

    std::array<engine::Ref<engine::Image>, 2> futureEchoes;
    engine::Ref<engine::Image> scanStreak;
    float size = 0;
    bool isScanning = true;
    engine::Tween turning;
};

}   // namespace game
