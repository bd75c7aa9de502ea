/*
 * Moves a selection through nested lists and grids in answer to steps along X or Y. A list of
 * groups offers a step to its active group; if that refuses, the list moves its own place and
 * enters the next group from the near edge. The caret travels along: a group writes where it
 * landed, and a grid that is entered reads from it the column or row across the step. Places are
 * indices, not nodes, so they are clamped again after the contents change.
 */
#include "ui/navigation/NavModel.h"

using namespace engine;

namespace Tarn::Quill {

// The place of a node in a list; -1 for a node that isn't there.
static int IndexOf(const NavNodes& items, const IUINode* node) {
    auto found = std::ranges::find(items, node, &Ref<IUINode>::Get);
    return node && found != items.end() ? int(found - items.begin()) : -1;
}

// -- Steps along one axis

bool BaseNavLinear::EnsureActiveItem() {
    // Turns -1, the state before the first use, into 0. An empty list also ends at 0, so the
    // result, not the index, tells whether there is an item.
    activeIndex = std::clamp(activeIndex, 0, std::max(Count() - 1, 0));
    return Count() > 0;
}

bool BaseNavLinear::TryNavAxis(int& caretIndex, int delta, bool bWrap, bool bEnter) {
    int count = Count();
    if (!EnsureActiveItem()) return false;
    int next = !bEnter ? activeIndex + delta : delta > 0 ? 0 : count - 1;
    if ((next < 0 || next >= count) && !bWrap) return false;
    // The remainder of a negative number is negative in C++, hence the added count: with 5 items,
    // -1 gives -1 + 5 = 4, and 5 gives 0.
    caretIndex = activeIndex = (next % count + count) % count;
    return true;
}

bool BaseNavLinear::TryNavX(NavCaret& caret, int dx, bool bWrap, bool bEnter) {
    return bNavX && TryNavAxis(caret.ix, dx, bWrap, bEnter);
}

bool BaseNavLinear::TryNavY(NavCaret& caret, int dy, bool bWrap, bool bEnter) {
    return !bNavX && TryNavAxis(caret.iy, dy, bWrap, bEnter);
}

IUINode* LeafNavLinear::Selection() {
    return activeIndex >= 0 && activeIndex < Count() ? items[size_t(activeIndex)].Get() : nullptr;
}

void LeafNavLinear::ReplaceItems(NavNodes withItems) {
    items = std::move(withItems);
    EnsureActiveItem();
}

bool LeafNavLinear::TrySelect(const IUINode* node) {
    int index = IndexOf(items, node);
    if (index >= 0) activeIndex = index;
    return index >= 0;
}

// -- Grids

bool LeafNavGrid::IsValid(int ix, int iy) const {
    // Without the test against the row's width, (3, 0) in a grid of 3 columns would pass for (0,
    // 1).
    return ix >= 0 && iy >= 0 && ix < rowCellCount && ix + iy * rowCellCount < int(items.size());
}

// If no node stands at the current place, the last node is selected.
bool LeafNavGrid::EnsureActiveItem() {
    if (!IsValid(lx, ly)) {
        int last = std::max(int(items.size()) - 1, 0);
        lx = last % rowCellCount;
        ly = last / rowCellCount;
    }
    return hasSelection = !items.empty();
}

bool LeafNavGrid::TryEnter(NavCaret& caret, int tx, int ty) {
    lx = std::max(tx, 0);
    ly = std::max(ty, 0);
    // Entering from below can aim at a gap in the last row: with 3 columns and 7 nodes, column 2
    // gives (2, 2), which becomes the last node, (0, 2).
    if (!EnsureActiveItem()) return false;
    caret = {lx, ly};
    return true;
}

bool LeafNavGrid::TryStep(NavCaret& caret, int dx, int dy, bool bWrap) {
    if (!EnsureActiveItem()) return false;
    int x = lx + dx, y = ly + dy;
    if (bWrap) {
        x = (x + rowCellCount) % rowCellCount;
        y = (y + CalcYCount()) % CalcYCount();
    }
    // Checked before TryEnter, which would turn a step off the edge into a jump to the last node.
    // A wrapped step can fail too: with 3 columns and 7 nodes, up from (1, 0) leads to the gap (1,
    // 2).
    return IsValid(x, y) && TryEnter(caret, x, y);
}

bool LeafNavGrid::TryNavX(NavCaret& caret, int dx, bool bWrap, bool bEnter) {
    return bEnter ? TryEnter(caret, dx > 0 ? 0 : rowCellCount - 1, caret.iy) : TryStep(caret, dx, 0, bWrap);
}

bool LeafNavGrid::TryNavY(NavCaret& caret, int dy, bool bWrap, bool bEnter) {
    return bEnter ? TryEnter(caret, caret.ix, dy > 0 ? 0 : CalcYCount() - 1) : TryStep(caret, 0, dy, bWrap);
}

IUINode* LeafNavGrid::Selection() { return hasSelection ? items[size_t(lx + ly * rowCellCount)].Get() : nullptr; }

void LeafNavGrid::ReplaceItems(NavNodes withItems) {
    items = std::move(withItems);
    EnsureActiveItem();
}

bool LeafNavGrid::TrySelect(const IUINode* node) {
    int index = IndexOf(items, node);
    if (index >= 0) LoadEntry({index % rowCellCount, index / rowCellCount});
    return index >= 0;
}

void LeafNavGrid::LoadEntry(const NavCaret& caret) {
    if (!IsValid(caret.ix, caret.iy)) return LogInfo("out of bounds: ({}, {})", caret.ix, caret.iy);
    lx = caret.ix;
    ly = caret.iy;
    hasSelection = true;
}

// -- Lists of groups

bool GroupNavLinear::TryNavX(NavCaret& caret, int dx, bool bWrap, bool bEnter) {
    if (dx == 0) LogError("TryNavX: dx == 0!!");
    return dx != 0 && TryNav(true, caret, dx, bWrap, bEnter);
}

bool GroupNavLinear::TryNavY(NavCaret& caret, int dy, bool bWrap, bool bEnter) {
    if (dy == 0) LogError("TryNavY: dy == 0!!");
    return dy != 0 && TryNav(false, caret, dy, bWrap, bEnter);
}

// Pass 0 asks the active group, as a step within it unless this list itself is being entered;
// later passes enter the group to which TryNavAxis has moved. A step across the list's axis is
// offered to the active group alone.
bool GroupNavLinear::TryNav(bool isX, NavCaret& caret, int delta, bool bWrap, bool bEnter) {
    if (!EnsureActiveItem()) return false;
    int before = activeIndex, &caretIndex = isX ? caret.ix : caret.iy;
    if (bEnter) TryNavAxis(caretIndex, delta, false, true);
    // With wrapping the search may come round to the group with which it began, and enter that group from its other
    // side.
    for (int pass = 0; pass <= Count(); ++pass) {
        INavGroup& group = *groups[size_t(activeIndex)];
        bool enters = bEnter || pass > 0;
        if (isX ? group.TryNavX(caret, delta, false, enters) : group.TryNavY(caret, delta, false, enters)) return true;
        if (isX != bNavX || !TryNavAxis(caretIndex, delta, bWrap, false)) break;
    }
    activeIndex = before;
    return false;
}

IUINode* GroupNavLinear::Selection() { return EnsureActiveItem() ? groups[size_t(activeIndex)]->Selection() : nullptr; }

void GroupNavLinear::ReplaceItems(NavNodes) {
    LogError("GroupNavLinear::ReplaceItems not able to accept IUINode list!");
}

bool GroupNavLinear::TrySelect(const IUINode* node) {
    EnsureActiveItem();
    for (int i = 0; i < Count(); ++i) {
        // The search starts at the active group, so a node that stands in several groups is found
        // there first.
        int index = (activeIndex + i) % Count();
        if (!groups[size_t(index)]->TrySelect(node)) continue;
        activeIndex = index;
        return true;
    }
    return false;
}

void GroupNavLinear::TrySelectFirst() {
    if (EnsureActiveItem()) groups[size_t(activeIndex)]->TrySelectFirst();
}

// -- The model

std::shared_ptr<INavGroup> CustomNavModel::AddLinearGroup(bool bX, NavNodes addItems) {
    bNav2D |= bX;
    return groups.emplace_back(std::make_shared<LeafNavLinear>(bX, std::move(addItems)));
}

std::shared_ptr<INavGroup> CustomNavModel::AddGridGroup(int xc, NavNodes addItems) {
    if (xc <= 1) return AddLinearGroup(USE_Y_AXIS, std::move(addItems));
    bNav2D = true;
    return groups.emplace_back(std::make_shared<LeafNavGrid>(xc, std::move(addItems)));
}

void CustomNavModel::LoadGroups(std::vector<std::shared_ptr<INavGroup>> newGroups) {
    // Held before the groups are exchanged, to be found again by identity. If it is gone, the old
    // index stays, clamped to the new count.
    std::shared_ptr<INavGroup> active = EnsureActiveItem() ? groups[size_t(activeIndex)] : nullptr;
    groups = std::move(newGroups);
    if (auto found = std::ranges::find(groups, active); found != groups.end())
        activeIndex = int(found - groups.begin());
    EnsureActiveItem();
}

void ReplaceKeepingSelection(INavGroup& group, NavNodes nodes) {
    // Must be read before ReplaceItems, after which the same place may hold another node. If the
    // old node is gone, the place that ReplaceItems left stands.
    Ref<IUINode> selected = group.Selection();
    group.ReplaceItems(std::move(nodes));
    group.TrySelect(selected.Get());
}

}   // namespace Tarn::Quill
