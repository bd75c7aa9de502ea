#pragma once

#include "core/ConstantColors.h"
#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "engine/render/Renderer.h"

namespace game {

// The buy button of a node that is more than a tile. The button breathes while the player can pay for the item, and is
// otherwise small and grey.
class BuyBtnView final : public engine::Component {
public:
    engine::Ref<engine::SpriteRenderer> icon, upgradeIcon, bg, gamepadWidget;   // all but the first may be missing
    bool canAfford = false;                                                     // the node sets this

    void ShowUpgradeIcon();
    void HideUpgradeIcon();

    void OnCreate() override;
    void OnFrame() override { UpdateView(); }
    void OnDisable() override { delta = 0; }

private:
    void UpdateView();

    glm::vec3 buyOptionStrScl{1};   // the size of the text at rest
    double delta = 0;               // for how many seconds the button has been breathing
};

// How a node answers to a finger: the node yields, and springs back when the finger lets go.
class BtnTile : public engine::Component, public engine::PointerUpHandler, public engine::PointerExitHandler {
public:
    engine::Ref<engine::SceneObject> bounceTr;   // what moves; null for the node's own object

    void Init();
    void ButtonDown();
    virtual void ButtonClicked();
    void ButtonExit();

    void OnPointerUp(engine::PointerEvent&) override { ButtonExit(); }   // comes before the click, if there is one
    void OnPointerExit(engine::PointerEvent&) override { ButtonExit(); }
    void OnDisable() override;

private:
    engine::Tween& Scale(float size, engine::Duration duration);

    glm::vec3 srtScale{1};
    engine::Tween moving;
};

// Starts a progress bar by hand, and shows how the bar is doing.
class BarStartBtn final : public engine::Component, public engine::PointerClickHandler {
public:
    enum class State { NotOwned, ActiveButton, Running, ManagerOwned };   // with a manager, the bar starts by itself
    std::function<void()> onGenerateButtonPressed;

    void Show(State newState);
    void SetColor(const engine::Color& newColor);

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnCreate() override;

private:
    void Draw();

    State state = State::NotOwned;
    engine::Color color = Constants::COLOR_BAR_ACTIVE;
    engine::SpriteRenderer* arrow = nullptr;
};

}   // namespace game
