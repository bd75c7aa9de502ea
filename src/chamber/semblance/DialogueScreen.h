#pragma once

#include "core/SoundId.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"

namespace game {

class Typewriter;
struct DialogCollection;

// The colours of a night. Those of the Beyond, unless others are given.
struct StoryNight {
    engine::Color top = engine::Color::Hex(0x0a0818), horizon = engine::Color::Hex(0x27185a);
};

// The starry background of all full-screen stories: a canvas of its own above the game, which takes every tap.
engine::SceneObject& AddStoryScreen(engine::SceneObject& object, const StoryNight& night = {});
// The semblance as these screens show it: the hypercube of the reality engine. Its scale is 0 at first.
engine::SceneObject& AddCubeAI(engine::SceneObject& parent);

// The semblance tells a few lines over the whole screen, a tap for each. An objective may follow, which the player
// accepts. Tests press the screen as "dialogue" and its button as "accept". It destroys itself at the end.
class DialogueScreen : public engine::Component, public engine::PointerClickHandler {
public:
    struct Script {
        std::vector<std::string> lines;   // texts, not terms
        // The objective's heading and its name. Without an objective, the screen closes after the last line.
        std::optional<std::pair<std::string, std::string>> objective{};
        double afterIcon = 1.3, beforeLine = 0.1, afterLine = 0.3, beforeObjective = 1, textDelay = 0.03;   // seconds
        SoundId advanceSfx, acceptSfx;
        StoryNight night{};
    };
    // The lines of this dialog, or of the last if there are fewer.
    static std::vector<std::string> LinesOf(const DialogCollection& story, int dialog);

    bool sceneComplete = false;

    void AcceptBtnClicked();
    void OnPointerClick(engine::PointerEvent&) override { Tap(); }
    void OnFrame() override;

protected:
    engine::RoutineHandle Play(Script script);   // ends with the screen
    virtual void OnFadingOut() {}
    virtual void OnClosed() {}

private:
    void Build();
    void Tap();
    void Pulse();
    engine::Routine Run();
    engine::Routine RollOutText(std::string line);
    engine::Routine NewMission();
    engine::Routine Exit();

    enum class Phase { Busy, Typing, WaitingForTap, WaitingForAccept };
    Phase phase = Phase::Busy;
    Script script;
    engine::SceneObject *icon = nullptr, *subtext = nullptr, *btnAccept = nullptr;
    Typewriter *writerMain = nullptr, *writerMission = nullptr, *writerMissionName = nullptr;
};

}   // namespace game
