#include "ui/navigation/NavigableContainer.h"

using namespace engine;

namespace Tarn::Quill {

// -- With a model

CustomNavModel* CustomNavigableContainer::SyncedModel() {
    if (std::exchange(bDataChanged, false)) {
        SyncData();
        if (model) model->TrySelectFirst();
    }
    return model.get();
}

IUINode* CustomNavigableContainer::Selection() { return SyncedModel() ? model->Selection() : nullptr; }

void CustomNavigableContainer::SetSelection(IUINode*) { LogError("customnavcontainer::set selection!"); }

bool CustomNavigableContainer::Is2DNavigation() { return SyncedModel() && model->IsNavigation2D(); }

bool CustomNavigableContainer::TryNavigateX(int dx, bool bWrap) {
    if (!SyncedModel()) LogError("missing model. not navigable(X)!");
    if (!model || !model->TryNavX(caret, dx, bWrap, false)) return false;
    OnSelectionChanged();
    return true;
}

bool CustomNavigableContainer::TryNavigateY(int dy, bool bWrap) {
    if (!SyncedModel()) LogError("missing model. not navigable(Y)!");
    if (!model || !model->TryNavY(caret, dy, bWrap, false)) return false;
    OnSelectionChanged();
    return true;
}

// -- Order

float NavigationUtil::CalcSiblingIndexSortWeighter(IUINode* input) {
    auto* component = dynamic_cast<Component*>(input);
    return component ? float(component->object().SiblingIndex()) : -1;
}

NavNodes NavigationUtil::SortEntries(NavNodes unsorted, const CalcSortValue& sortValuer) {
    if (sortValuer) std::ranges::stable_sort(unsorted, {}, [&](auto& node) { return sortValuer(node.Get()); });
    return unsorted;
}

// -- Without a model

bool NavigationHelperMixin::TryNavigateX(int dx, bool bWrap) {
    if (!AllowNavigation()) return false;
    return Is2DNavigation() ? TryStep(dx, 0, bWrap) : bWrap;
}

bool NavigationHelperMixin::TryNavigateY(int dy, bool bWrap) { return AllowNavigation() && TryStep(0, dy, bWrap); }

bool NavigationHelperMixin::TryStep(int dx, int dy, bool bWrap) {
    NavNodes items = GetItems(true);
    int count = int(items.size()), width = std::max(GetCellsPerRow(), 1);
    int rows = std::max(count / width, 1);   // only whole ones
    auto selected = std::ranges::find(items, Selection(), &Ref<IUINode>::Get);
    int index = selected == items.end() ? 0 : int(selected - items.begin());

    int x = index % width, y = index / width;
    int &moved = dx != 0 ? x : y, limit = dx != 0 ? width : rows;
    moved += dx + dy;
    if (moved < 0 || moved >= limit) {
        if (!bWrap) return false;
        moved = (moved + limit) % limit;
    }
    index = x + y * width;
    if (index < 0 || index >= count) {
        LogError("FAILED OUT OF BOUNDS!");
        return false;
    }
    SetSelection(items[size_t(index)].Get());
    return true;
}

}   // namespace Tarn::Quill
