/*
 * Brings a panel's model up to date when its data has changed, then forwards questions and steps
 * to it; a step that succeeds ends in OnSelectionChanged. The caret is kept here from one step to
 * the next. The helpers order lists of nodes by a value, such as the sibling index.
 */
#include "ui/navigation/NavigableContainer.h"

using namespace engine;

namespace Tarn::Quill {

// -- Containers with a model

CustomNavModel* CustomNavigableContainer::SyncedModel() {
    // The flag is lowered before SyncData, so that a change raised during it is kept for the next
    // call.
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
    // With wrapping, a lone node can be left and entered again, so the selection may be the same
    // as before.
    OnSelectionChanged();
    return true;
}

bool CustomNavigableContainer::TryNavigateY(int dy, bool bWrap) {
    if (!SyncedModel()) LogError("missing model. not navigable(Y)!");
    if (!model || !model->TryNavY(caret, dy, bWrap, false)) return false;
    OnSelectionChanged();
    return true;
}

// -- The order of nodes

int NavigationUtil::SiblingIndexHelper(const IUINode* input, int defaultValue) {
    const auto* component = dynamic_cast<const Component*>(input);
    return component ? int(component->object().SiblingIndex()) : defaultValue;
}

float NavigationUtil::CalcSiblingIndexSortWeighter(IUINode* input) { return float(SiblingIndexHelper(input, -1)); }

NavNodes NavigationUtil::SortEntries(NavNodes unsorted, const CalcSortValue& sortValuer) {
    if (!sortValuer) return unsorted;
    std::vector<float> values;
    for (const auto& node : unsorted) values.push_back(sortValuer(node.Get()));
    // These exchanges also settle the order of nodes with equal values.
    for (size_t i = 0; i < values.size(); ++i) {
        for (size_t j = i + 1; j < values.size(); ++j) {
            // Equal values can trade places: (2a, 2b, 1) becomes (1, 2b, 2a), as 2a is exchanged
            // with 1. A stable sort would give another order.
            if (values[j] >= values[i]) continue;
            std::swap(values[i], values[j]);
            std::swap(unsorted[i], unsorted[j]);
        }
    }
    return unsorted;
}

}   // namespace Tarn::Quill
