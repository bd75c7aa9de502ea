#pragma once

#include "engine/scene/Component.h"

namespace game {

// For testers: a button on the HUD that shows what is new and asks what they think. It comes with the first mammal, and
// then opens once by itself. In production there is none.
class FeedbackManager final : public engine::Component {
public:
    static constexpr const char* MODAL_SHOWN = "FeedbackModalShown";

    static FeedbackManager& AddTo(engine::SceneObject& hudRow);
    void ShowFeedbackModal();   // once the notes have arrived or failed

    void OnStart() override;

private:
    engine::Routine CheckForMammals();

    engine::Ref<engine::SceneObject> feedbackButton;
    bool isFetching = false;   // the notes are on their way, and further presses open nothing more
};

}   // namespace game
