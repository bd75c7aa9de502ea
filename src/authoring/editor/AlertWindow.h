#pragma once

#include "authoring/editor/ToolKit.h"

namespace game::AITreeGen {

// A message over the whole editor, which can't be used meanwhile. A new one replaces the one that is shown.
class AlertWindow final : public engine::Component {
public:
    // An empty text is left out. Without a text for the button, only the program can close the window.
    void ShowAlert(const std::string& title, const std::string& message, const std::string& dismissButtonText,
                   Kit::Action cancelCallback = {});
    // A further button, on the right. The window hides before the action.
    UIButtonBase& AddChoice(std::string name, const std::string& text, const engine::Color& color, Kit::Action action);
    void HideAlert();
    bool IsShown() const { return bool(panel); }

private:
    engine::Ref<engine::SceneObject> shade;
    std::optional<Panel> panel;
};

}   // namespace game::AITreeGen
