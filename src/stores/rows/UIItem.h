#pragma once

#include "engine/scene/Component.h"
#include "ui/navigation/IUINode.h"

namespace game {

class BaseStore;
class ItemInfo;
enum class PurchaseOrder : int;

// The base of every row and card of a store. The store makes the row, binds it to an item and tells it when to refresh
// which part; a derived row overrides what it shows. What a row may ask about its item is in stores/rules/StoreRules.h.
class UIItem : public engine::Component, public IUINode {
public:
    engine::Ref<ItemInfo> itemInfo;
    engine::Ref<BaseStore> store;
    bool canAfford = false;   // the bank pays for as many as a press would buy
    bool CanOnlyAffordAfterReboot = false;
    bool hideIfOwned = false;
    bool inMissionTab = false;   // in that tab a locked item is dimmed, not hidden
    double movedAt = 0;          // the real time when the list has put the row where it stands

    // A list binds a row to another item when the row has scrolled out of view. Derived types call this Init first.
    virtual void Init(BaseStore* setStore, ItemInfo& setItemInfo);
    void Unbind();   // the item forgets this row

    virtual void UpdateView() {}   // renews texts and pictures after a change
    virtual void UpdateCanAfford() {}
    virtual void UpdateCanAffordOnReboot() {}
    virtual void SyncButtonVisualState() {}   // shows what UpdateCanAfford found
    virtual void Reset() {}                   // called when the item's simulation begins anew

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return 0; }

    // --- Called by nobody today

    int GetBuyRound() const;   // how many make the owned amount round
};

}   // namespace game
