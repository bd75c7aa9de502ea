#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Label;
struct Sprite;
}   // namespace engine

namespace game {

class ItemInfo;
class UIButtonBase;

// The card of a reveal: the name of what is new, what kind of news it is, and one button, which comes a little later.
// "ui/UINewLife" lies over a garden; "ui/UINewLifeNoGarden" brings its own dark, and a picture.
class UINewLifeController final : public engine::Component {
public:
    inline static engine::Ref<UINewLifeController> newLifeInstance;   // the card on the screen
    static UINewLifeController& Create(std::string_view path = "ui/UINewLife");
    static UINewLifeController& Show(const ItemInfo& item);

    void Init(const std::string& nameText, const std::string& msgText);
    void Init(ItemInfo& setInfo, const std::string& overrideName = "");
    // Sets the card's words. Call it before the card fades in.
    void Begin(const std::string& nameText, const std::string& msgText, engine::Duration delay);
    // One extinction of an event. Its card shows running years in place of a name.
    struct Stage {
        std::string stageId;
        float lastMillionYearsAgo = 0, currentMillionYearsAgo = 0;
    };
    void InitExtinct(const std::string& nameText, const std::string& msgText, const Stage& stage);
    void SetBottomText(float millionYearsAgo);
    void SetCustomBottomText() { SetBottomText(0); }
    void SetImage(const engine::Sprite* sprite);   // only for a card that has room for a picture
    void SetInfo(ItemInfo& item);
    void SetConfirmText(const std::string& text);   // for sad news, which the usual word on the button doesn't suit

    void EnableInput();
    void EnableInputAfterTime(float delay);   // in real seconds; the HUD then returns to the state that it has now
    bool TryClickOK();                        // false while the button isn't there
    void Exit();
    bool isComplete = false;                         // the player has confirmed the card
    inline static engine::Event<ItemInfo&> OnGone;   // raised when the card of this item has faded; a story may follow

    // Makes a label large, and readable over whatever the garden shows behind it.
    static engine::Label& Emphasise(engine::Label& label, float size, const engine::Color& color);

    bool hasOwnBackdrop = false;
    engine::Ref<engine::Label> name, msg;

    void OnCreate() override;
    void OnFixedStep() override;

    // --- For tests and tools

    void InitGlitch(const std::string& nameText, const std::string& msgText);

private:
    engine::Tween FadeTo(float to);

    engine::Tween fading;
    engine::Ref<engine::Image> icon;
    engine::Ref<UIButtonBase> btnConfirm;
    engine::Ref<ItemInfo> info;
    std::string glitchText;
};

}   // namespace game
