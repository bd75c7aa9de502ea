/*
 * Shows a message on a panel over a darkened layer and takes both away again. ShowAlert builds
 * everything anew, and `shade` and `panel` are set and cleared together.
 */
#include "authoring/editor/AlertWindow.h"

using namespace engine;

namespace game::AITreeGen {

void AlertWindow::ShowAlert(const std::string& title, const std::string& message, const std::string& dismissButtonText,
                            Kit::Action cancelCallback) {
    HideAlert();
    pointers().Select(nullptr);
    shade = AddRect(object(), "shade").object();
    shade->Add<Image>().SetColor(Look::NIGHT.WithAlpha(0.75f));
    panel.emplace(*shade, "alert", 480);
    if (!title.empty()) Look::AddTitle(panel->object(), title).object().name = "alert-title";
    if (!message.empty())
        Look::Align(Kit::AddWords(panel->object(), "alert-message", message, Look::TEXT), TextAlign::Center);
    if (!dismissButtonText.empty())
        AddChoice("alert-button-dismiss", dismissButtonText, Look::DISMISS, std::move(cancelCallback));
}

// Needs an alert that is shown, as the button is added to its panel.
UIButtonBase& AlertWindow::AddChoice(std::string name, const std::string& text, const Color& color,
                                     Kit::Action action) {
    UIButtonBase& button = panel->Button(text, color, [this, action = std::move(action)] {
        // Hidden first, so that the action can show an alert of its own without having it closed
        // at once.
        HideAlert();
        if (action) action();
    });
    button.object().name = std::move(name);
    return button;
}

void AlertWindow::HideAlert() {
    // Nothing happens here if no alert is shown, so ShowAlert can call this each time.
    if (shade) Kit::Discard(*shade);
    shade = nullptr;
    panel.reset();
}

}   // namespace game::AITreeGen
