#pragma once

#include "core/SoundId.h"
#include "presentation/audio/SfxHandle.h"
#include "tree/cinema/IntroScript.h"

namespace game {

// The first thing that a new player meets: a voice in the dark asks for help with an experiment.
class GameIntroScript final : public IntroScript {
public:
    static void AddViewTo(engine::SceneObject& world);

    bool usesTypeWriter = true;   // until the remote configuration says otherwise
    bool textAccelEnabled = true;

    void KickItOff();
    void StartBoot() override;

    // The line is typed faster while the player holds the screen.
    void OnHold();
    void OnRelease();

    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

    // --- For tests and tools

    static void ReloadScene();

private:
    struct Line {
        const char* term;
        SoundId voice;
        float size;
        double seconds;   // the time to read the line
        bool needsSecondTap;
    };

    void Boot() override;
    void SayGoodbye() override { ShowLine("w_thankyou"); }

    engine::Routine Talk();
    engine::Routine Read(Line line);
    void DisplayText(const std::string& term);
    void PlayNextVoice(SoundId sound, float volume = 1);

    engine::Ref<engine::SceneObject> continuePrompt;
    engine::RoutineHandle talking;
    SfxHandle lastVoiceoverHandle;
    bool wasTapped = false, isHeld = false;
};

}   // namespace game
