#pragma once

#include "engine/scene/Component.h"

namespace game {

class UIBasePanel;

// Tells the player what came in while they were away. One stands in each simulation's scene.
class WelcomeBack final : public engine::Component {
public:
    void OnFrame() override;

private:
    void ShowIncome();
    void BuyDouble();

    engine::Ref<UIBasePanel> open;
};

}   // namespace game
