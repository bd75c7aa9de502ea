#include "tutorial/steps/HintsOfLeftTutorial.h"

#include "tree/views/GameViewTechTree.h"

namespace game {

void HintsOfLeftTutorial::AddTo(Tutorial& tutorial, std::function<bool()> isReached) {
    tutorial.object().Add<HintsOfLeftTutorial>([&](HintsOfLeftTutorial& hints) {
        hints.tutorial = &tutorial;
        hints.isReached = std::move(isReached);
    });
}

TutorialStep* HintsOfLeftTutorial::FindStep() const {
    if (tutorial->thisTutorialActive || !tutorial->script.start.HasStarted() || isReached()) return nullptr;
    for (TutorialStep& each : tutorial->Steps())
        if (!each.shownObjects.empty() && !each.IsTutorialStepComplete(GameViewTechTree::CurrentInfo())) return &each;
    return nullptr;
}

void HintsOfLeftTutorial::OnFrame() {
    const TutorialStep* next = FindStep();
    if (std::exchange(step, next) == next) return;
    hints.clear();
    if (!next) return;
    for (const HintRow& row : next->shownObjects) hints.emplace_back(row).Show();
}

}   // namespace game
