#pragma once

#include "engine/scene/Component.h"

namespace game {

class ItemInfo;
class UIDecisionPanel;

// The panel about one progress bar: its description, its traits, the cards or the research of an event that act on it,
// and what they do together.
class ProgBarDetailUI final : public engine::Component {
public:
    static void ShowPopup(ItemInfo& itemInfo, bool bGamepadTriggered = false);
    static void TryCloseView();

    inline static engine::Ref<ProgBarDetailUI> Current;

    void Refresh();   // called after a card has gone up a level
    void OnCreate() override;

private:
    engine::Ref<ItemInfo> info;
    engine::Ref<engine::SceneObject> cardContainer, effectContainer;
};

}   // namespace game
