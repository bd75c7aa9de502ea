#pragma once

#include "core/GameViewID.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "items/ItemInfo.h"

namespace game {

class PulseOutline;
class UIToggleButton;

// The buttons that lead from one view to another, and tell where there is something new. On the tree, the tree's button
// leads to what could be bought next.
class ViewportNavUI final : public engine::Component {
public:
    // The earth, the tree and the gardens that can be entered, in the order of their buttons.
    std::vector<GameViewID> OpenPlaces() const;
    void GoTo(GameViewID view);

    void OnCreate() override;
    void OnFixedStep() override;

private:
    void Refresh();

    struct Way {
        engine::Ref<UIToggleButton> button;
        engine::Ref<PulseOutline> outline{};
        bool isInviting = false;
        engine::Tween breathing{};
    };
    std::vector<Way> ways;   // one way to each place, in the order of the buttons
    engine::Ref<ItemInfo> lastPurchase;
    bool showEntropy = false;   // the engine's button has led to the suggestion for metabits last
    double untilLook = 0;
};

}   // namespace game
