#pragma once

#include "ui/navigation/IUINode.h"

// The way in which a controller steps through a panel: groups, one after the other, each a list or a grid of nodes. A
// step moves within the active group, and at its edge into the next group that takes the step.
namespace Tarn::Quill {

using game::IUINode;
using NavNodes = std::vector<engine::Ref<IUINode>>;

// The column and the row that a step carries from one group into the next.
struct NavCaret {
    int ix = 0, iy = 0;
};

class INavGroup {
public:
    virtual ~INavGroup() = default;

    // With `bEnter` the step comes from outside, and lands on the group's edge. A step that fails changes nothing.
    virtual bool TryNavX(NavCaret& caret, int dx, bool bWrap, bool bEnter) = 0;
    virtual bool TryNavY(NavCaret& caret, int dy, bool bWrap, bool bEnter) = 0;

    virtual IUINode* Selection() = 0;                    // null while there is nothing to select
    virtual void ReplaceItems(NavNodes withItems) = 0;   // the place of the selection stays, as far as it can
    virtual bool TrySelect(const IUINode* node) = 0;
    virtual void TrySelectFirst() = 0;   // keeps a selection that there is already
};

// The common part of lists of nodes and lists of groups: an active place that moves along one axis.
class BaseNavLinear : public INavGroup {
public:
    bool TryNavX(NavCaret& caret, int dx, bool bWrap, bool bEnter) override;
    bool TryNavY(NavCaret& caret, int dy, bool bWrap, bool bEnter) override;
    void TrySelectFirst() override { EnsureActiveItem(); }

protected:
    explicit BaseNavLinear(bool bX) : bNavX(bX) {}

    virtual int Count() const = 0;
    bool EnsureActiveItem();   // false without items
    bool TryNavAxis(int& caretIndex, int delta, bool bWrap, bool bEnter);

    int activeIndex = -1;   // -1 before anything was selected
    bool bNavX;
};

class LeafNavLinear final : public BaseNavLinear {
public:
    LeafNavLinear(bool bX, NavNodes setItems) : BaseNavLinear(bX), items(std::move(setItems)) {}

    IUINode* Selection() override;
    void ReplaceItems(NavNodes withItems) override;
    bool TrySelect(const IUINode* node) override;

private:
    int Count() const override { return int(items.size()); }

    NavNodes items;
};

// Nodes row by row; the last row may have fewer.
class LeafNavGrid final : public INavGroup {
public:
    LeafNavGrid(int xc, NavNodes setItems) : rowCellCount(std::max(xc, 1)), items(std::move(setItems)) {}

    bool TryNavX(NavCaret& caret, int dx, bool bWrap, bool bEnter) override;
    bool TryNavY(NavCaret& caret, int dy, bool bWrap, bool bEnter) override;

    IUINode* Selection() override;
    void ReplaceItems(NavNodes withItems) override;
    bool TrySelect(const IUINode* node) override;
    void TrySelectFirst() override { EnsureActiveItem(); }
    void LoadEntry(const NavCaret& caret);   // selects the caret's place, if there is a node

private:
    int CalcYCount() const { return (int(items.size()) + rowCellCount - 1) / rowCellCount; }
    bool IsValid(int ix, int iy) const;
    bool EnsureActiveItem();
    bool TryEnter(NavCaret& caret, int tx, int ty);
    bool TryStep(NavCaret& caret, int dx, int dy, bool bWrap);

    int rowCellCount;
    NavNodes items;
    int lx = 0, ly = 0;
    bool hasSelection = false;
};

// A list of groups. Groups that a step can't enter are passed over; only the list wraps, never a group in it.
class GroupNavLinear : public BaseNavLinear {
public:
    explicit GroupNavLinear(bool bX) : BaseNavLinear(bX) {}

    bool TryNavX(NavCaret& caret, int dx, bool bWrap, bool bEnter) override;
    bool TryNavY(NavCaret& caret, int dy, bool bWrap, bool bEnter) override;

    IUINode* Selection() override;
    void ReplaceItems(NavNodes withItems) override;   // logs an error: a list of groups has no nodes of its own
    bool TrySelect(const IUINode* node) override;
    void TrySelectFirst() override;

protected:
    int Count() const override { return int(groups.size()); }

    std::vector<std::shared_ptr<INavGroup>> groups;

private:
    bool TryNav(bool isX, NavCaret& caret, int delta, bool bWrap, bool bEnter);
};

// All groups of one panel. The panel keeps the groups that it has added, to give them other nodes later.
class CustomNavModel final : public GroupNavLinear {
public:
    static constexpr bool USE_X_AXIS = true, USE_Y_AXIS = false;

    using GroupNavLinear::GroupNavLinear;

    bool IsNavigation2D() const { return bNav2D; }
    void Set2D(bool bSet2D) { bNav2D = bSet2D; }

    std::shared_ptr<INavGroup> AddLinearGroup(bool bX, NavNodes addItems);
    std::shared_ptr<INavGroup> AddGridGroup(int xc, NavNodes addItems);   // one column makes a list
    // The active group stays active if it is among the new ones.
    void LoadGroups(std::vector<std::shared_ptr<INavGroup>> newGroups);

private:
    bool bNav2D = false;
};

// Gives a group other nodes; the selection stays on its node if that node is among them.
void ReplaceKeepingSelection(INavGroup& group, NavNodes nodes);

}   // namespace Tarn::Quill
