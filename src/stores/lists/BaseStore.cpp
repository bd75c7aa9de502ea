#include "stores/lists/BaseStore.h"

#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "economy/PurchaseOrder.h"
#include "stores/rules/StoreRules.h"

using namespace engine;
using namespace Tarn::Quill;

namespace game {

static bool IsShown(const Ref<UIItem>& row) { return row && row->object().IsActive(); }

UIItem& BaseStore::AddRow(ItemInfo& item) {
    UIItem& row = *upgradeTemplate.Make(*upgradeContainer).Get<UIItem>();
    allItems.push_back(row);
    row.Init(this, item);
    RaiseDataDesyncFlag();
    return row;
}

UIItem* BaseStore::GetItem(std::string_view type) const {
    for (const auto& row : allItems) {
        if (row && row->itemInfo && row->itemInfo->type == type) return row.Get();
    }
    return nullptr;
}

int BaseStore::GetActiveItems() const { return int(std::ranges::count_if(allItems, IsShown)); }

void BaseStore::Refresh() {
    UpdateCanAffordUI();
    RaiseDataDesyncFlag();
}

void BaseStore::UpdateCanAffordUI() {
    for (const auto& row : allItems) {
        if (row) row->UpdateView();
    }
}

PurchaseOrder BaseStore::GetStorePurchaseOrder() const { return Calculator::purchaseOrder(); }

int BaseStore::GetCount() {
    PurchaseOrder order = GetStorePurchaseOrder();
    return int(std::ranges::count_if(allItems, [&](const Ref<UIItem>& row) {
        if (!row || !row->itemInfo || !IsOnOffer(*row->itemInfo, row->hideIfOwned)) return false;
        const ItemInfo& item = *row->itemInfo;
        // A card needs copies as well, which only its row knows of.
        bool isCard = item.nodeType == NodeType::MANAGER && RunningTraits().hasCards;
        if (isCard && !row->canAfford) return false;
        return Calculator::CanPlayerAffordItem(item, CountToBuy(item, order));
    }));
}

// -- What can be paid

void BaseStore::UpdateCanAfford() {
    if (!IsActive()) return;
    if (continueCanAffordTimeslicesInUpdate) passEnd = updateCanAffordLoop.GetNextIndex();
    passWork = 0;
    RunSlice(-1);
}

void BaseStore::TryUpdateCanAfford_FromUpdate() {
    if (passEnd) RunSlice(*passEnd);
}

void BaseStore::RunSlice(int stopIndex) {
    auto visit = [this](int index) {
        const Ref<UIItem>& row = allItems[size_t(index)];
        if (!IsShown(row)) return;
        row->UpdateCanAfford();
        row->SyncButtonVisualState();
    };
    int count = int(allItems.size());
    auto [visited, finished] = updateCanAffordLoop.For(count, visit, stopIndex);
    passWork += visited;
    if (!finished) return;
    passEnd.reset();
    if (passWork != count)
        LogError("completed iteration; num={}; store={}; stop={}, endedAt: {}, count={}, totalWork={}, store={}",
                 visited, object().name, stopIndex, updateCanAffordLoop.GetNextIndex(), count, passWork, object().name);
}

// -- Controllers

NavNodes BaseStore::GetNavFilteredItems() {
    NavNodes rows;
    for (const auto& row : allItems) {
        if (row && row->IsActive()) rows.push_back(row);
    }
    return NavigationUtil::SortEntries(std::move(rows));
}

void BaseStore::SyncData() {
    if (navModelGroup) return ReplaceKeepingSelection(*navModelGroup, GetNavFilteredItems());
    model = std::make_unique<CustomNavModel>(CustomNavModel::USE_Y_AXIS);
    navModelGroup = model->AddLinearGroup(CustomNavModel::USE_Y_AXIS, GetNavFilteredItems());
}

void BaseStore::OnSelectionChanged() { focusItem = dynamic_cast<UIItem*>(Selection()); }

}   // namespace game
