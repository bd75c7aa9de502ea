#pragma once

#include "engine/canvas/Button.h"

namespace game {

// Added to a button that offers an ad. The button can be used only while an ad is ready, and rests for two seconds
// after a press. It doesn't start the ad itself.
class UIZezAdButton final : public engine::Component, public engine::PointerClickHandler {
public:
    void OnEnable() override;
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    engine::Routine KeepUpToDate();
    void UpdateView();

    engine::Tween resting;
};

}   // namespace game
