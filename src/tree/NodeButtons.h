#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "engine/render/Renderer.h"

namespace game {

// The buy button of a node that is more than a tile. It breathes while its item can be paid, and is small and grey while
// it can't.
class BuyBtnView final : public engine::Component {
public:
    engine::Ref<engine::SpriteRenderer> icon, upgradeIcon, bg, gamepadWidget;   // all but the first may be missing
    bool canAfford = false;   // the node says so

    void ShowUpgradeIcon();
    void HideUpgradeIcon();

    void OnCreate() override;
    void OnFrame() override { UpdateView(); }

private:
    void UpdateView();

    glm::vec3 buyOptionStrScl{1};   // its size at rest
    float delta = 0;                // seconds that it has been breathing
};

// How a node answers to a finger: it yields, and springs back when it is let go.
class BtnTile : public engine::Component, public engine::PointerExitHandler {
public:
    engine::Ref<engine::SceneObject> bounceTr;   // what moves; its own object if there is none

    void Init();
    void ButtonDown();
    virtual void ButtonClicked();
    void ButtonExit();

    void OnPointerExit(engine::PointerEvent&) override { ButtonExit(); }

private:
    engine::Tween& Scale(float size, engine::Duration duration);

    glm::vec3 srtScale{1};
    engine::Tween moving;
};

}   // namespace game
