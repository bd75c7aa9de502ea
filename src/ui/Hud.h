#pragma once

#include "ui/DashboardUI.h"
#include "ui/HudBase.h"

namespace game {

class BankGroupUI;

// The HUD of scenes with a tree. What other rooms put over the world has its place here:
//
//     upper left     banks                upper right   corner: settings and news
//     lower left     views: where to go   right         side: the card of what is selected
//
// In portrait the side lies at the bottom.
class Hud final : public HudBase {
public:
    engine::Ref<BankGroupUI> Banks;
    engine::Ref<engine::SceneObject> corner, views, side;

    void Init() override;
};

// Puts a HUD into a layer. Its panel shows the tabs that somebody has registered panels for; it is gone if there are
// none.
Hud& BuildHud(engine::SceneObject& layer, std::span<const DashboardUI::Tab> tabs = DashboardUI::MainTabs());

}   // namespace game
