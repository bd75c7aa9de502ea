#pragma once

#include "core/SoundId.h"
#include "tree/cinema/IntroScript.h"

namespace engine {
class ParticleSystem;
}   // namespace engine

namespace game {

// The semblance shows how a star is born, swells and dies. Runs alone in the scene "Cut_Beyond_intro".
class BeyondIntroScript final : public IntroScript {
public:
    BeyondIntroScript() : IntroScript(BallTalk::BEYOND_INTRO) {}

    bool tapToSkip = false;   // ten taps skip the story

    void Skip() override;

    void OnCreate() override;
    void OnStart() override { StartRoutine(Tell()); }

private:
    void Boot() override;
    void SayGoodbye() override { TypeLine("w_excellent"); }
    void CountTap();

    engine::Routine Tell();
    engine::Routine At(double seconds);   // waits until the story has run for so long
    void Say(const char* term, SoundId voice, engine::Duration voiceDelay = {});
    void Darken(bool isDark);
    engine::Routine ShowFlame();
    engine::Routine ShowStar();
    void PaintStar(const engine::Color& surface, const engine::Color& glow);

    engine::ParticleSystem *spark = nullptr, *flame = nullptr, *flame2 = nullptr, *smoke = nullptr, *embers = nullptr;
    engine::SceneObject *sun = nullptr, *sunSphere = nullptr, *sunFG = nullptr, *sunBG = nullptr;
    double began = 0;
    int numOfClicks = 0;
};

}   // namespace game
