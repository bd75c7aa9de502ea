#pragma once

#include "items/ItemInfo.h"
#include "stores/rules/StoreList.h"

namespace game {

// The goods in a store of the dinosaurs, the Beyond or an event. The item that was registered last stands on top.
class SideList final : public StoreList {
public:
    using Filter = bool (*)(const ItemInfo&);
    explicit SideList(Filter filter, bool hidesOwned = false) : filter(filter), hidesOwned(hidesOwned) {}

    static SideList& Bars();
    // Research, generators and goals exist in events only.
    static SideList& Research();   // sells trophies, too
    static SideList& Generators();
    static SideList& Goals();

    // Sorts by what the last cycle of each bar paid in slot A, the least first.
    void Sort();

    bool HidesOwned() const override { return hidesOwned; }

private:
    bool Sells(const ItemInfo& item) const override;
    void OnListed() override;

    Filter filter;
    bool hidesOwned;
};

}   // namespace game
