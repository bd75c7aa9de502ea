#pragma once

#include "core/BigNumber.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/motion/Tween.h"

namespace game {

// The simulation's level on a panel: how near the next level is, and how long that will take.
class UIPlayerLevel final : public engine::Component {
public:
    static void AddTo(engine::SceneObject& column);

    static std::string EtaText(BigNumber seconds);
    static void ShowComplexityPopup();   // explains what experience is
    static void ShowTutorialPopup();     // tells what the first level has brought

    void OnEnable() override;

private:
    void Build();
    void Refresh();
    void UpdateInternalTimespan();
    void DecrementTimespan();

    engine::Ref<engine::Label> levelText, progressText, earnText, etaText;
    engine::Ref<engine::Image> entropyProgressFill;
    engine::Ref<engine::SceneObject> etaInfoButton;
    engine::Tween filling;
    BigNumber secondsLeft;   // counted down between two estimates, so that it doesn't jump
    bool hasRate = false;
};

}   // namespace game
