#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/motion/Tween.h"

namespace engine {
class ParticleSystem;
}

namespace game {

class UIModelPreview;

// The frame of the two moments that levels bring: the world goes dark and rests, something is shown in the middle, a
// first tap reveals it and a second one leads back. What was won is the player's before it begins.
class LevelSequence : public engine::Component {
public:
    static bool IsRunning() { return bool(instance); }

    void OnStart() override { StartRoutine(Play()); }

protected:
    // An object that covers the screen. Null while another sequence runs, and when cutscenes are skipped.
    static engine::SceneObject* MakeRoom(std::string name);

    virtual void Appear() = 0;   // puts things onto the stage
    virtual engine::Routine Reveal() = 0;
    virtual void Return() {}     // the world is about to be seen again
    virtual void Returned() {}   // the world is seen again

    // The next three add to the stage; `y` is the height above its middle.
    engine::Label& AddLine(float y, float size, const engine::Color& color, const std::string& text);
    engine::SceneObject& AddPlace(std::string name, float y, engine::Vector2 size);
    void Burst(float y, const engine::Color& color);   // rings and sparks

    // -- For sequences in which the semblance brings a level
    void FlySemblanceIn();
    void BurstSemblance();
    static void BurstLevelPoints(int count);
    // Explains them a moment after the world is back, if the player then has this level; without one, at any level.
    static void ExplainLevelsOnce(std::optional<int> level = {});

    static constexpr float MIDDLE = 70;   // the height at which things are shown
    bool isClosing = false;               // no further tap is waited for
    engine::Ref<engine::SceneObject> stage;

private:
    engine::Routine Play();
    engine::Routine Tap(const char* prompt);
    void SpinDown(float from, engine::Duration duration);

    inline static engine::Ref<engine::SceneObject> instance;
    bool wasTapped = false;
    engine::Ref<UIModelPreview> semblance;
    engine::Tween spinning;
};

}   // namespace game
