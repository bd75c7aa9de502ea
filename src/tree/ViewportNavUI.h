#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "items/ItemInfo.h"
#include "tree/GameViewID.h"

namespace game {

class UIToggleButton;

// The buttons that lead from one view to another. On the tree, its own button leads to what could be bought next.
class ViewportNavUI final : public engine::Component {
public:
    void OnCreate() override;
    void OnFixedStep() override;

private:
    void GoTo(GameViewID view);
    void Refresh();
    void Invite(bool isInviting);

    std::vector<engine::Ref<UIToggleButton>> buttons;   // one for each place, in their order
    engine::Ref<ItemInfo> lastPurchase;
    double untilLook = 0;
    bool isInviting = false;
    engine::Tween breathing;
};

}   // namespace game
