#pragma once

// Classes call the semblance Ruzizuded.

#include "engine/scene/Component.h"

namespace game {

class Typewriter;
class UIModelPreview;

// The semblance on a panel in which it speaks: the ball at first, and from the crash on the head that it has now. Below
// it there may be words that it types. Its template is "ui/UIRuzizudedPopup".
class UIRuzizudedPopup final : public engine::Component {
public:
    engine::Ref<UIModelPreview> iconDisplay;
    engine::Ref<Typewriter> typeWriter;

    void SetText(const std::string& content, engine::Duration delay = {});   // "" takes no room
    void SetupRuzizudedIcon();

    void OnEnable() override { SetupRuzizudedIcon(); }

    // --- For tests and tools

    void CompleteText();
};

}   // namespace game
