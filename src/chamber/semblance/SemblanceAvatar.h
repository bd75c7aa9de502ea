#pragma once

// Classes call the semblance Ruzizuded.

#include "core/SoundId.h"
#include "engine/motion/Tween.h"
#include "presentation/audio/SfxHandle.h"

namespace game {

class BallTalk;
class SemblanceWords;

// The semblance as a character of cutscenes: a ball in a wire cage that comes, goes, and speaks lines which the player
// taps through. Its words stand on a canvas of their own, so that the player can read and tap them while all other
// input is held, and also while a head stands in for the ball.
class RuzizudedAvatar final : public engine::Component {
public:
    static constexpr engine::Duration NO_LIMIT = engine::Duration::Seconds(1e9);

    // The ball is one unit across.
    static RuzizudedAvatar& AddTo(engine::SceneObject& parent, bool hideOnAwake = true);
    engine::Ref<engine::SceneObject> body;
    engine::Ref<BallTalk> ball;

    void Appear();
    void Disappear();

    // Shows a line. A tap completes a line that is still being written, and ends a line that is complete.
    engine::Routine Talk(std::string text, engine::Duration dur, bool requireSecondClick, bool hideWhenDone);
    engine::Routine TalkThrough(std::vector<std::string> lines, bool lastOneStays = true);
    engine::Routine WaitForTap();
    engine::Routine WaitForOK(std::string answer = "w_ok");            // shows a button below the line
    void DisplayText(std::string text, engine::Duration delay = {});   // "" takes the line away

    void PlayNextVoice(SoundId clipId, float volume = 1, float pitch = 1, float delay = 0);
    void FadeOutVoice(float overDuration) { lastVoiceoverHandle.FadeOut(overDuration); }

    void OnDestroy() override;

private:
    SemblanceWords& Words();

    engine::Ref<SemblanceWords> words;
    SfxHandle lastVoiceoverHandle;
    engine::Tween scaling;
};

}   // namespace game
