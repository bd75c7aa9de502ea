#pragma once

#include "chamber/semblance/DialogueScreen.h"

namespace game {

// The semblance opens an event with a few words and its subject, and closes it after the last badge.
class TransitionUIEventIntro final : public DialogueScreen {
public:
    enum class EventStoryChapter { INTRO, OUTRO };
    static engine::RoutineHandle Load(EventStoryChapter chapter);
    // Tells the opening words of a new run; at the next visit again if the game ended before the last of them.
    static void TellIntro();

private:
    void OnFadingOut() override;
    void OnClosed() override;

    EventStoryChapter chapter = EventStoryChapter::INTRO;
};

// Covers the way to the next challenge level: behind the screen the scene is loaded anew, the level counts up, and the
// score for the last level is shown. Its button is pressed by "accept".
class TransitionUIEnhanceEvent final : public engine::Component {
public:
    static void Load(const std::string& sceneName);

private:
    engine::Routine Run(std::string sceneName);
    engine::Routine ShowLevel(engine::SceneObject& night);

    bool isAccepted = false;
};

}   // namespace game
