#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace game {

class ItemInfo;
class UIButtonBase;

// The card of a reveal: the name of what is new, what kind of news it is, and one button, which comes a little later.
class UINewLifeController final : public engine::Component {
public:
    inline static engine::Ref<UINewLifeController> newLifeInstance;   // the card on the screen
    static UINewLifeController& Show(const ItemInfo& item);

    void Init(const std::string& nameText, const std::string& msgText);
    void EnableInput();
    bool TryClickOK();   // false while the button isn't there
    void Exit();
    bool isComplete = false;   // the player has confirmed it

    void OnCreate() override;

private:
    engine::Ref<engine::Label> name, msg;
    engine::Ref<UIButtonBase> btnConfirm;
};

}   // namespace game
