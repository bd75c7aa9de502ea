#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Pointers.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "ui/navigation/GamepadNavExperiment.h"

namespace game {

// What all cutscenes of prizes share. The game fades to black, a small stage with its own camera and light takes its
// place, and afterwards the game comes back. Meanwhile the HUD is away, nothing is earned, and keys and controllers
// stay off the world; all of that is given back however the cutscene ends. A derived class builds what stands on the
// stage, and says what happens there:
//
//     PrizeCutsceneBase::MakeScreen().Add<BadgeCutscene>().Begin();
class PrizeCutsceneBase : public engine::Component, public engine::PointerClickHandler {
public:
    inline static engine::Ref<PrizeCutsceneBase> currentPrizeCutscene;

    // The object for a cutscene to be added to. It covers the screen below all panels, and is pressed by "prize".
    static engine::SceneObject& MakeScreen();
    // Within a rank-up the screen is black before and after the cutscene, and the HUD is left alone.
    engine::RoutineHandle Begin(bool isRankingUp = false);

    // Waits for a tap anywhere or a key, with a line that asks for it.
    engine::Routine Tap(std::string prompt = "cards_tap_to_go_on");
    void ShowMask();   // darkens the stage behind the prizes

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnFrame() override;

    engine::SceneObject* prizeContainer = nullptr;
    // The camera stands on a rig at the stage's origin, and looks along z.
    engine::Camera* cam = nullptr;
    bool isSkipping = false;

    // --- Called by nobody today

    void HideMask();

protected:
    virtual void Build(engine::SceneObject& contents) = 0;   // called while the screen is black
    virtual engine::Routine Perform() = 0;                   // the cutscene ends when this routine does
    // A tap or a key that Tap() isn't waiting for; a tap has a ray.
    virtual void OnBGClicked(std::optional<engine::Ray>) {}
    virtual void OnPressedSkip() { isSkipping = true; }
    virtual void OnReturn() {}   // the game is back behind the black screen, but for its HUD

    engine::Duration unveiling = engine::Duration::Seconds(0.25);   // how long the stage takes to come out of the black

    engine::SceneObject& Rig() const { return *cam->object().Parent()->Parent(); }
    void CamEffects();                          // the picture tears, and its colours part for a second
    void ShowSkipButton(bool isShown);          // the button is pressed by "skip"
    void ShowPrompt(const std::string& term);   // "" hides the prompt

private:
    class Stage;
    engine::Routine Run(bool isRankingUp);
    void Press(std::optional<engine::Ray> ray);

    engine::Image* mask = nullptr;
    engine::SceneObject *skipButton = nullptr, *prompt = nullptr;
    bool isWaitingForTap = false;
    engine::Tween masking;
};

// A soft light, or a wheel of rays, of this width, facing along z. Its colour is the renderer's "_Color".
engine::SceneObject& AddHalo(engine::SceneObject& parent, const engine::Color& color, float width,
                             const char* material = "halo");
void SetHaloColor(engine::SceneObject& halo, const engine::Color& color);
engine::ParticleSystem& AddParticles(engine::SceneObject& parent, const char* name, const engine::ParticleStyle& style);

}   // namespace game
