#include "stores/rows/UIItem.h"

#include "economy/PurchaseOrder.h"
#include "engine/base/ClassName.h"
#include "stores/lists/BaseStore.h"

namespace game {

void UIItem::Init(BaseStore* setStore, ItemInfo& setItemInfo) {
    Unbind();
    store = setStore;
    itemInfo = setItemInfo;
    setItemInfo.uiView = this;
    setItemInfo.triggerable_ui = this;
}

void UIItem::Unbind() {
    if (itemInfo && itemInfo->uiView == this) {
        itemInfo->uiView = nullptr;
        itemInfo->triggerable_ui = nullptr;
    }
    itemInfo = nullptr;
}

int UIItem::GetBuyRound() const { return itemInfo ? CountToBuy(*itemInfo, PurchaseOrder::Next) : 1; }

bool UIItem::TryTriggerItem(int verb, bool byGamepad) {
    engine::LogError("TODO: implement {}::TryTriggerItem({}, {})!", engine::ClassName(typeid(*this)), verb,
                     byGamepad ? "True" : "False");
    return false;
}

}   // namespace game
