#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace game {

// The seconds that a reveal takes. They are short, since the player waits for each card.
struct RevealTiming {
    float brighten = 0.1f, burst = 0.1f, fade = 0.1f, fadeDelay = 0;
};

// The cover of a locked card. When the card is revealed, its padlock brightens and shakes, then bursts while the cover
// fades.
class UnlockRevealCover final : public engine::Component {
public:
    static UnlockRevealCover& Add(engine::SceneObject& card);

    engine::Ref<engine::Label> requirementText;
    engine::Event<> onBurstStart, onBurstFinished;

    // `skipRequested` answers true once for each tap. A skip ends the routine; the burst then goes on by itself.
    engine::Routine Play(RevealTiming timing, std::function<bool()> skipRequested);
    bool IsBursting() const { return burst.IsRunning(); }
    void Restore();   // back to the state after Add; raises no event

private:
    void ShowShake(float t);
    void StartBurst(RevealTiming timing);

    engine::Ref<engine::Image> padlock;
    engine::Tween burst;
};

}   // namespace game
