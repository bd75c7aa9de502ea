#pragma once

#include "engine/scene/Component.h"
#include "items/ItemInfo.h"
#include "tree/GameViewID.h"

namespace game {

class UIButtonBase;

// The buttons that lead from one view to another. On the tree, its own button leads to what could be bought next.
class ViewportNavUI final : public engine::Component {
public:
    void OnCreate() override;

private:
    struct Place {
        GameViewID view;
        engine::Ref<UIButtonBase> button;
    };
    void GoTo(GameViewID view);
    void OnViewChange(GameViewID view);

    std::vector<Place> places;
    engine::Ref<ItemInfo> lastPurchase;
};

}   // namespace game
