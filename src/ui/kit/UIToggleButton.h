#pragma once

#include "engine/canvas/Image.h"
#include "ui/kit/UIButtonBase.h"

namespace game {

// One of several buttons that stand side by side, of which one is the current: a tab, or a place in a menu. The owner
// of the buttons says which is the current; a press alone changes nothing.
class UIToggleButton final : public UIButtonBase {
public:
    engine::Ref<engine::Image> face;
    engine::Ref<engine::Graphic> sign;   // an icon or a name
    engine::ImageStyle rest;             // the look while the button isn't the current one

    void SetActiveMenuItem(bool active);

    // --- For tests and tools

    bool IsToggled() const { return isToggled; }

private:
    bool isToggled = false;
};

}   // namespace game
