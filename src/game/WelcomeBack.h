#pragma once

#include "engine/scene/Component.h"

namespace game {

class UIBasePanel;
struct UIDecisionPanelButtonParams;

// Tells the player what came in while they were away. One stands in each simulation's scene.
class WelcomeBack final : public engine::Component {
public:
    // Tools may add buttons for so many seconds of absence.
    inline static engine::Event<std::vector<UIDecisionPanelButtonParams>&, double> OnOffer;

    void OnFrame() override;

private:
    bool IsWaitingForAnAd();
    void ShowIncome();

    engine::Ref<UIBasePanel> open;
    double shownSeconds = 0;   // the length of the absences that the panel tells of
    engine::Ref<engine::SceneObject> offlineProductionIndicator;
    double waited = 0;
};

}   // namespace game
