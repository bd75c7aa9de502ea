#pragma once

#include "engine/base/Event.h"
#include "engine/base/Vector.h"
#include "tree/cinema/BallTalk.h"
#include "ui/Turns.h"

namespace engine {
class Image;
class Label;
}   // namespace engine

namespace game {

class Typewriter;
class UIDecisionPanel;

// What the intros of all simulations share. The semblance hangs in the dark at this object's origin and speaks; the
// camera flies in; at the end the player presses a button, and both rush off into the boot. A derived script says
// what is told, and where the boot leads.
//
// The scene's camera stands CAMERA_DISTANCE before this object, looks along z, and has a field of view of 40 degrees.
class IntroScript : public engine::Component {
public:
    static constexpr float CAMERA_DISTANCE = 40;

    // Adds the camera before the object. `sky` is the name of its sky's material.
    static void AddCameraBefore(engine::SceneObject& stage, const char* sky);

    bool skippingEnabled = true, holdToSkip = true;
    engine::Duration timeToSkip = engine::Duration::Seconds(5);

    virtual void StartBoot();   // called when the button was pressed
    virtual void Skip() {}      // called when the player has held the screen and confirmed

    // Derived types that override these call them.
    void OnCreate() override;
    void OnEnable() override { show = showRuns.Take(); }
    void OnFrame() override;
    void OnDisable() override;

protected:
    explicit IntroScript(const BallTalk::Voice& voice = BallTalk::INTRO) : voice(voice) {}

    // The camera jumps forward from where it stands now, its rest. From there it can glide back.
    void DisplaceCamera(float forward);
    void GlideToRest(engine::Duration duration);
    void FlyIn();   // jumps and glides back, as most intros begin

    // A term, or "" for no line. Sizes run from 12 for a sentence to 20 for a word.
    void ShowLine(const std::string& term);
    void TypeLine(const std::string& term, engine::Duration delay = {});
    void SetFontSize(float size);
    void EndTalk();   // ends the skipping, and brings the button

    virtual void Boot() = 0;   // starts one of the cinema's boots
    virtual void SayGoodbye();
    // The camera and the ball set off after `delay`; the ball needs `ballTime` for its way.
    void BootOut(engine::Duration delay, engine::Duration ballTime);

    engine::Ref<BallTalk> ball;
    engine::Ref<engine::SceneObject> ballholder;
    engine::Ref<engine::SceneObject> bones;   // a prop that leaves with the ball, if there is one
    engine::Ref<engine::SceneObject> screen, userButton;
    engine::Ref<engine::Label> Target;
    engine::Ref<Typewriter> writer;
    engine::Ref<engine::Image> vignette;   // over the whole screen; transparent, unless a script colours it
    engine::Event<> OnScreenDown, OnScreenUp, OnScreenClick;
    engine::Lock::Hold show;

private:
    void BuildScreen();
    void AskToSkip();

    BallTalk::Voice voice;
    engine::Ref<engine::SceneObject> eye, partZoom;
    engine::Vector3 camStr{0};
    engine::Tween flying;

    engine::Ref<engine::Image> skipFillbar;
    engine::Ref<UIDecisionPanel> skipPanel;
    float skipFill = 0;
    bool holding = false;
};

// Stars that stream past a camera, ever more of them.
engine::SceneObject& AddStreaks(engine::SceneObject& eye);

}   // namespace game
