#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace game {

class NoiseAround;
class RotationAxis;
struct SinMovementLocal;

// The semblance as a narrator: a glowing ball in a wire cage, which swells and spins up whenever the semblance speaks
// and then slows down by itself. The ball is one unit across, the cage 1.7.
class BallTalk final : public engine::Component {
public:
    // The semblance's way of speaking.
    struct Voice {
        engine::Duration wireTime;   // how long the cage swells
        int spinRange;               // the fastest spin that a word gives the cage, either way; 0 leaves the spin alone
        engine::Duration ballFade, wireFade;   // how long new colours take to appear
        bool changesColor = false;             // each word brings new colours
    };
    static const Voice SCREEN, AVATAR, INTRO, BEYOND_INTRO;

    enum class Role {
        Prompted,   // speaks only when told to
        Chatty,     // also speaks by itself, every four seconds, between two worlds
        Prop,       // the ball stands still, a little smaller
    };

    static BallTalk& AddTo(engine::SceneObject& parent, const Voice& voice = SCREEN, Role role = Role::Prompted);

    engine::Ref<engine::SceneObject> ball, wire, glow;
    engine::Ref<RotationAxis> ballRa;
    engine::Ref<NoiseAround> ballNoise;
    engine::Ref<SinMovementLocal> bobber;
    float spin = 10000;   // in degrees a minute

    bool byPassTalkHack = false;   // in the role Chatty, the ball also speaks while a world runs
    bool bColorChange = false;     // in the role Chatty, the ball also changes its colours
    std::vector<engine::Color> colors, colWires;
    engine::Color randomBallColor;   // the colour that was picked last

    void Talk();
    void ballTalk();    // says one word, if a chatty ball may speak now
    void ballLeave();   // the ball says goodbye
    void RandomColor();
    void SetColors(const engine::Color& ballColor, const engine::Color& wireColor);

    void OnStart() override;
    void OnFrame() override;

    // --- Called by nobody today

    void BeyondTalk() { Talk(); }

private:
    void Swell(float ballSize, engine::Duration ballTime, int ballTimes, float wireSize, engine::Duration wireTime,
               int wireTimes);
    void SetBallColor(const engine::Color& color);
    void SetWireColor(const engine::Color& color);

    Voice voice = SCREEN;
    Role role = Role::Prompted;
    engine::Vector3 ballStrScl{1}, wireStrScl{1};
    engine::Color ballColor, wireColor;
    engine::Tween ballPulse, wirePulse, ballFading, wireFading;
};

}   // namespace game
