#pragma once

#include "engine/canvas/Label.h"
#include "stores/rows/BuyButton.h"
#include "ui/kit/QuillFillBar.h"

namespace game {

// The synthesizer on the first page of the shop: how full it is, when the next Varadodiz comes, and the way to empty
// it. Its button is pressed by "synthesizer".
class FreeRiduviStore final : public engine::Component {
public:
    static FreeRiduviStore& Add(engine::SceneObject& parent);

    void ClaimRiduvi();
    static void LockedPopup();
    void UpdateTimer();

    void OnEnable() override { UpdateTimer(); }
    void OnFrame() override;

private:
    void ShowLight();
    void BounceTimer();

    engine::Image *frame = nullptr, *fillCube = nullptr;
    Quill::UI::QuillFillBar* bar = nullptr;
    engine::Label *generatorText = nullptr, *currentChargeText = nullptr, *untilnextChargeText = nullptr;
    BuyButton claimButton;
    engine::Tween bouncing;
    std::tuple<int, int, int> shown;   // what waits, the capacity and the seconds to the next charge
};

}   // namespace game
