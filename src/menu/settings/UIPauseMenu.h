#pragma once

#include "engine/base/Lasting.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

// The settings: a panel from the right, the template "ui/CanvasPause". Each setting takes effect at once, and the next
// start finds it as it was left.
class UIPauseMenu final : public UIBasePanel {
public:
    // Does nothing while the panel is on its way in.
    static void ClosePauseMenu() {
        if (lastInstance && lastInstance->ButtonsReact()) lastInstance->ClosePanel();
    }
    // The next panel that opens is scrolled to its end.
    inline static engine::Lasting<bool> scrollToBottomOnOpen = false;

    void OnCreate() override;
    void OnStart() override;
    void ClosePanel() override;
    void LoadAnim();   // brings the panel back from where the player has dragged it

    // --- For tests and tools

    static bool IsPauseMenuOpen() { return lastInstance && !lastInstance->IsClosing(); }
    void SetCommunityTabActve();

private:
    inline static engine::Ref<UIPauseMenu> lastInstance;
};

// Adds the button that opens the settings to a row of the HUD.
class UIOptionsButton final : public engine::Component {
public:
    void OnCreate() override;
};

}   // namespace game
