#include "chamber/semblance/SemblanceSpeech.h"

#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

UIDecisionPanelButtonParams SemblanceButton(std::string text, const Color& color, std::function<void()> action) {
    return {.color = color,
            .text = std::move(text),
            .onButtonDown = std::move(action),
            .closePanelOnButtonDown = true,
            .height = 70};
}

UIDecisionPanelParams SemblanceSays(std::string body, std::string button) {
    return {.bodyText = std::move(body),
            .buttonParams = {SemblanceButton(std::move(button), Look::MAIN)},
            .pause = false,
            .showRuzizudedPopup = true};
}

Routine ShowAndWait(UIDecisionPanelParams request) {
    Ref<UIDecisionPanel> panel = ui().ShowDecisionPanel(request);
    co_await Until{[panel] { return !panel || panel->IsClosing(); }};
}

}   // namespace game
