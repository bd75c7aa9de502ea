#pragma once

#include "engine/base/Lasting.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

// The settings: a panel from the right, the template "ui/CanvasPause". Each of them takes effect at once, and the next
// start finds it as it was left.
class UIPauseMenu final : public UIBasePanel {
public:
    static void ClosePauseMenu() {
        if (lastInstance) lastInstance->ClosePanel();
    }
    // The next one that opens shows its end first.
    inline static engine::Lasting<bool> scrollToBottomOnOpen = false;

    void OnCreate() override;
    void OnStart() override;

    // --- For tests and tools

    static bool IsPauseMenuOpen() { return lastInstance && !lastInstance->IsClosing(); }
    void SetCommunityTabActve();

private:
    inline static engine::Ref<UIPauseMenu> lastInstance;
};

// Adds the button that opens them to a row of the HUD.
class UIOptionsButton final : public engine::Component {
public:
    void OnCreate() override;
};

}   // namespace game
