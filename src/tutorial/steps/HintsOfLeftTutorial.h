#pragma once

#include "tutorial/steps/Tutorial.h"

namespace game {

// A tutorial that was cut short doesn't start again, but its hints lead on without it: those of the first step that
// isn't done, until the player has reached the goal.
class HintsOfLeftTutorial final : public engine::Component {
public:
    static void AddTo(Tutorial& tutorial, std::function<bool()> isReached);

    void OnFrame() override;

private:
    TutorialStep* FindStep() const;

    Tutorial* tutorial = nullptr;   // on the same object
    std::function<bool()> isReached;
    const TutorialStep* step = nullptr;
    std::list<OwnedHint> hints;
};

}   // namespace game
