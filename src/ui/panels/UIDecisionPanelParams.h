#pragma once

#include "engine/base/Color.h"
#include "engine/pictures/Sprite.h"
#include "engine/scene/Template.h"
#include "ui/kit/SharedAnimations.h"

namespace game {

// The kind of ad that a button offers. Either kind stands in for the other.
enum class AdType { REWARD, INTERSTITIAL, NONE };

// One button of a question.
struct UIDecisionPanelButtonParams {
    engine::Color color = engine::CLEAR;       // says what the button is for: Look::MAIN, DISMISS, BAD, ...
    engine::Color textColor = engine::CLEAR;   // clear for a colour that can be read on the button
    std::optional<std::string> text{};
    std::function<void()> onButtonDown{};   // if empty, the button closes the panel
    bool closePanelOnButtonDown = false;    // closes the panel, too, when there is an action
    bool placeInRow = false;                // the button stands beside the others, instead of below them
    bool disableOnButtonDown = false;       // no button of the panel reacts after this one
    int height = 60;
    AdType adType = AdType::NONE;   // a button with an ad can be used only while an ad is ready
    bool pushInButton = false;
    float timeBetweenClicks = 0.1f;
    bool takesDoubleClickAsOne = false;
    engine::Template overrideButton{};   // a template that makes a UIButtonBase of another look
    // Called with the button at every fixed step, and at once: prices and timers change while the panel is open.
    std::function<void(engine::SceneObject&)> updateButtonCallback{};
};

// A button beside the others that closes the panel and acts. Its colour says what it does.
UIDecisionPanelButtonParams AnswerButton(const engine::Color& color, std::string text,
                                         std::function<void()> action = {});
// A grey button beside the others that only closes the panel.
UIDecisionPanelButtonParams DismissButton(std::string text = "w_no");

// An object of the caller's own among the texts of a question.
struct UIDecisionPanelObjectParams {
    engine::Ref<engine::SceneObject> obj{};
    engine::Template made{};   // a template to make the object from, instead of an object
    int siblingOrder = -1;     // the object's place among the contents; -1 is the last
    std::function<void(engine::SceneObject&)> onInstantiated{};
};

// A message or question for the player. Any room fills one of these and hands it to UIManager::ShowDecisionPanel:
//
//     ui().ShowDecisionPanel({.headerText = "w_exit_header",
//                             .bodyText = "w_exit_body",
//                             .buttonParams = {DismissButton("w_no"), AnswerButton(Look::BAD, "w_yes", Quit)}});
//
// Texts are terms; what is no term stands as it is. A missing text takes no room.
struct UIDecisionPanelParams {
    std::optional<std::string> headerText{}, subheaderText{}, bodyText{}, footerText{};

    const engine::Sprite* sprite = nullptr;
    std::string spriteURL{};   // used when there is no sprite
    engine::Color spriteColor = engine::WHITE;
    int spriteHeight = 0;   // 0: the panel's usual height

    std::vector<UIDecisionPanelButtonParams> buttonParams{};
    std::vector<UIDecisionPanelObjectParams> objParams{};
    int OKOptionIndex = 0;   // the button that Enter and controllers press; -1 if there is none

    // --- The game while the panel is open

    bool pause = true;                // the game stands still while the panel is open
    bool preserveTimeScale = false;   // the panel neither stops time nor starts it again

    // --- Ways out beside the buttons

    bool showCloseButton = false;
    bool dismissOnBackgroundTouch = false;
    std::function<void()> onDismiss{};   // called when the panel begins to close, by any way
    std::function<void()> onCancel{};    // called when the player presses the close button

    // --- Look

    bool vPadding = true, hPadding = true;
    int layoutSpacing = 15;
    int bodyFlexibleHeight = 0, bodyFlexibleWidth = 0;
    float bodyTextPreferredHeight = -1, bodyTextPreferredWidth = -1;
    engine::Color colorPanelBackground = engine::CLEAR, colorBodyBackground = engine::CLEAR;
    bool lightMode = false;
    bool hideBodyBG = false;
    float enableButtonDelay = 0.3f;
    ScreenEdge startPoint = ScreenEdge::Bottom, endPoint = ScreenEdge::Bottom;

    bool showRuzizudedPopup = false;   // the semblance stands above the texts, and the game goes on

    // Called with the panel at every fixed step, and at once.
    std::function<void(engine::SceneObject&)> updateTextCallback{};
};

}   // namespace game
