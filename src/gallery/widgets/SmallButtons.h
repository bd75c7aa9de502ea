#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Pointers.h"
#include "ui/kit/PointerCallback.h"
#include "ui/kit/UIButtonBase.h"

// Buttons that can do less than UIButtonBase. Each stands on an object that takes the pointer.
namespace game {

// Shrinks its object while the player holds it, and lets it swell once at a click.
class UIButtonBounce : public engine::Component,
                       public engine::PointerClickHandler,
                       public engine::PointerDownHandler,
                       public engine::PointerUpHandler {
public:
    void OnStart() override { srtScale = object().Scale(); }
    void OnPointerClick(engine::PointerEvent&) override { ButtonClicked(); }
    void OnPointerDown(engine::PointerEvent&) override { SettleAt(held); }
    void OnPointerUp(engine::PointerEvent&) override { SettleAt(1); }
    virtual void ButtonClicked();

protected:
    void SettleAt(float share);

    float held = 0.9f, swollen = 1.15f;   // the sizes of a held and of a clicked object, as parts of its own size
    engine::Duration swelling = engine::Duration::Seconds(0.15);
    engine::Vector3 srtScale{1, 1, 1};

private:
    engine::Tween scaling;
};

// A heavier button, which shrinks and swells more, and comes back sooner, also when the pointer leaves it.
class EarthBounce final : public UIButtonBounce, public engine::PointerExitHandler {
public:
    explicit EarthBounce(float bounceScale = 6) {
        held = 1 - 0.03f * bounceScale;
        swollen = 1 + 0.04f * bounceScale;
        swelling = engine::Duration::Seconds(0.07);
    }

    // Sets the size at rest, for an object that is still on its way to it.
    void SetStartScale(const engine::Vector3& scale) {
        srtScale = scale;
        presetScale = true;
    }
    void OnStart() override {
        if (!presetScale) UIButtonBounce::OnStart();
    }
    void OnPointerExit(engine::PointerEvent&) override { SettleAt(1); }

private:
    bool presetScale = false;
};

// A button whose face sinks onto its base at a press, and which acts as face and base come back. It needs an
// engine::Button beside it.
class UIAnimatedButton final : public engine::Component {
public:
    engine::Ref<engine::CanvasRect> top, bot;
    std::function<void()> onButtonDown;

    void OnStart() override;
    void ButtonDown();

private:
    void ButtonAnimateBack();
    void ShowDepth(float share) const;

    engine::Tween moving;
};

// A button that acts as the pointer goes down, and shows one of two pictures. It needs an engine::Button beside it.
class BaseSimpleButton : public engine::Component, public engine::PointerDownHandler {
public:
    bool booleanVar = false;
    engine::Ref<engine::Image> icon;
    const engine::Sprite *txtOn = nullptr, *txtOff = nullptr;
    bool sfx = false;

    void OnStart() override { SetGraphic(); }
    void OnPointerDown(engine::PointerEvent&) override {
        if (Get<engine::Button>()) ButtonPress();
    }
    virtual void ButtonPress();
    virtual void SetGraphic() {}
};

class ZoomInOutButton final : public BaseSimpleButton {
public:
    void ButtonPress() override;
    void SetGraphic() override;
};

class UIExitGameButton final : public BaseButtonWorldSpace {
public:
    bool bShowPopup = false;   // the button asks the player first

    void OnCreate() override;
};

class CloseGameObjectOnClick final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<engine::SceneObject> go;

    void OnPointerClick(engine::PointerEvent&) override {
        if (go) go->Destroy();
    }
};

// Lets the player choose how a device's screen turns. Each tap goes on to the next choice.
class ChangeAutoRotation final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Label> title;
    const engine::Sprite *spriteLandscape = nullptr, *spritePortrait = nullptr, *spriteAuto = nullptr;

    void OnStart() override;
    void OnPointerClick(engine::PointerEvent& event) override {
        if (event.IsPrimary()) NextRotation();
    }
    void NextRotation();
    void UpdateView();
};

// Selects the ideas in the evolution tree, whose card then tells of them.
class BrainSelectToolTip final : public engine::Component, public engine::PointerClickHandler {
public:
    void OnPointerClick(engine::PointerEvent& event) override;
};

// A button that shows a mask while it is disabled.
class UIZezButton : public UIButtonBase {
public:
    engine::Ref<engine::SceneObject> disabledMask;

    void OnFrame() override;
};

// Shows the notation of large numbers by an example; a click goes on to the next one.
class UINumTypeDisplay final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Label> text, title;
    const engine::Sprite *spriteNormal = nullptr, *spriteScience = nullptr, *spriteCustom = nullptr;

    void OnStart() override { UpdateView(); }
    void OnPointerClick(engine::PointerEvent& event) override {
        if (event.IsPrimary()) NextDisplayType();
    }
    void NextDisplayType();
    void UpdateView();
};

}   // namespace game
