#pragma once

#include "ui/panels/UIBasePanel.h"
#include "ui/panels/UIDecisionPanelParams.h"

namespace engine {
class Label;
}

namespace game {

class UIButtonBase;

// The one panel for everything that the game tells, asks or offers the player.
class UIDecisionPanel : public UIBasePanel {
public:
    engine::Ref<engine::SceneObject> content;   // texts, picture and the caller's own objects
    engine::Ref<engine::Label> headerText, subheaderText, bodyText, footerText;
    engine::Ref<engine::Image> image, bodyBG;
    engine::Ref<engine::SceneObject> horizontalButtonContainer, verticalButtonContainer;
    engine::Ref<UIButtonBase> closeButton;
    std::vector<engine::Ref<UIButtonBase>> buttons;   // in the order of the request
    engine::Ref<UIButtonBase> decliningButton;        // the button that says no, if there is one

    void Init(const UIDecisionPanelParams& param);   // called once, right after the panel was made
    // Raised when a button has got its look and its action. A room adds what belongs to an offer of its own, such as an
    // ad.
    inline static engine::Event<UIDecisionPanel&, UIButtonBase&, const UIDecisionPanelButtonParams&> OnButtonAdded;

    // Plays a sequence with the panel still open, closes it, and calls back when it is gone.
    void CloseAfter(std::optional<engine::Routine> animation, std::function<void()> onClosed);
    void ClosePanel() override;

    int GetOKButtonIndex() const { return OKOptionIndex; }   // among the buttons; none if there is no such button
    engine::Control* MainControl() const override;

    void OnStart() override;
    void OnDestroy() override;

private:
    void Leave() override;
    void ShowTexts(const UIDecisionPanelParams& param);
    void ShowPicture(const UIDecisionPanelParams& param);
    void Arrange(const UIDecisionPanelParams& param);
    void AddButton(const UIDecisionPanelParams& param, const UIDecisionPanelButtonParams& request);
    void AddObject(const UIDecisionPanelObjectParams& request);
    void ApplyLightMode();
    void DisableAllButtons();
    static engine::Routine CloseAfterCR(engine::Ref<UIDecisionPanel> panel, std::optional<engine::Routine> animation);

    int OKOptionIndex = 0;
    bool actionInProgress = false;
    std::function<void()> afterClose;
};

// Makes the panel for a request, in the middle of a layer or all over it.
UIDecisionPanel& MakeDecisionPanel(engine::SceneObject& layer, const UIDecisionPanelParams& param);
UIDecisionPanel& MakeFullScreenPanel(engine::SceneObject& layer, const UIDecisionPanelParams& param);

}   // namespace game
