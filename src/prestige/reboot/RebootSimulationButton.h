#pragma once

#include "prestige/rules/RebootAdvice.h"
#include "ui/kit/Look.h"

namespace game {

// The way into a reboot, in the reality engine: a bar that counts the fills until there are enough, then a button whose
// colour says whether the reboot is recommended.
class RebootSimulationButton final : public engine::Component {
public:
    static void AddTo(engine::SceneObject& column);

    void Refresh();
    void OnPressed();

    void OnFrame() override;

private:
    void Build();
    void SetButtonAppearance(RebootAdvice::Look look);

    engine::Ref<UIButtonBase> button;
    engine::Ref<engine::Label> btnTitle, note;
    engine::Ref<engine::Image> fillBar, semblenceSuggestion, upgradeArrow;
    std::optional<RebootAdvice::Look> shownLook;
    engine::Tween flashing;
};

}   // namespace game
