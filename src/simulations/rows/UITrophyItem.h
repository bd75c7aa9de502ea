#pragma once

#include "stores/rows/BuyButton.h"
#include "stores/rows/UIItem.h"

namespace engine {
class Image;
}

namespace game {

// The row of a trophy that the player hasn't bought yet: its name, what it does, and its price. Tools press the row's
// parts by "buy " or "map " and the id of the item; the template is "ui/UIStoreTrophyItem".
class UITrophyItem final : public UIItem {
public:
    static constexpr float HEIGHT = 84;

    void Build();   // for templates: adds the row's parts to its object
    void Init(BaseStore* setStore, ItemInfo& setItemInfo) override;
    void UpdateView() override;
    void UpdateCanAfford() override;
    void OnCreate() override;

    void buyItem(bool bPlaySound);
    void CenterOnTrophy();

private:
    void UpdateName();

    BuyButton btnBuy;
    engine::Image* lens = nullptr;
    engine::Label* trophyName = nullptr;
};

}   // namespace game
