/*
 * Measures and places the children of a rectangle, one axis at a time: 0 is the width, 1 the
 * height. Measure() reports the least, preferred and flexible size of a group, and Arrange() then
 * divides the room that the group was given among its members. Vertical distances count down from
 * the upper edge until PlaceMember() turns them into positions. A grid derives its rows from its
 * width, so the width must be settled before the height is measured. Setters only mark the layout
 * as outdated.
 */
#include "engine/canvas/Layout.h"

namespace engine {

// -- Single objects

LayoutElement& LayoutElement::SetMin(Vector2 size) {
    // std::exchange stores the new value and returns the old one, so setting the same size again
    // causes no new layout.
    if (std::exchange(min, size) != size) MarkLayout();
    return *this;
}

LayoutElement& LayoutElement::SetPreferred(Vector2 size) {
    if (std::exchange(preferred, size) != size) MarkLayout();
    return *this;
}

LayoutElement& LayoutElement::SetFlexible(Vector2 shares) {
    if (std::exchange(flexible, shares) != shares) MarkLayout();
    return *this;
}

LayoutElement& LayoutElement::SetIgnored(bool value) {
    if (std::exchange(ignored, value) != value) MarkLayout();
    return *this;
}

void LayoutElement::CopyLookTo(SceneObject& copy) const {
    copy.Add<LayoutElement>().SetMin(min).SetPreferred(preferred).SetFlexible(flexible).SetIgnored(ignored);
}

void SizeFitter::SetFits(bool width, bool height) {
    fits = {width, height};
    MarkLayout();
}

// -- Groups

void LayoutGroup::SetPadding(const Margins& value) {
    if (std::exchange(padding, value) != value) MarkLayout();
}

void LayoutGroup::SetSpacing(Vector2 value) {
    if (std::exchange(spacing, value) != value) MarkLayout();
}

void LayoutGroup::SetAlignment(Vector2 value) {
    if (std::exchange(alignment, value) != value) MarkLayout();
}

// Size() has to be asked before `isHeld` changes; otherwise pending changes would be arranged
// under the new rule. The members of this moment are the ones that keep their places, and letting
// go empties the list and arranges everybody anew.
void LayoutGroup::HoldPlaces(bool isHeldNow) {
    if (isHeld == isHeldNow) return;
    rect().Size();   // lays out what has changed until now
    isHeld = isHeldNow;
    held.clear();
    if (isHeld) std::ranges::copy(Members(), std::back_inserter(held));
    MarkLayout();
}

void LayoutGroup::ArrangeOrHold(int axis) const {
    if (!isHeld) return Arrange(axis);
    constexpr float OUT_OF_SIGHT = -1e5f;
    for (CanvasRect* member : Members()) {
        // Held members are only flagged as driven; their anchors, position and size stay
        // untouched. Newcomers get their preferred size, but far to the left or above.
        if (std::ranges::count(held, member, &Ref<CanvasRect>::Get) > 0) member->isDriven[axis] = true;
        else PlaceMember(*member, axis, OUT_OF_SIGHT, WantedBy(*member, axis).preferred);
    }
}

void LayoutGroup::CopyGroupTo(LayoutGroup& copy) const {
    copy.SetPadding(padding);
    copy.SetSpacing(spacing);
    copy.SetAlignment(alignment);
}

// Keeps the order of the children. The list is a fresh one, so callers may reorder it without
// touching the scene.
std::vector<CanvasRect*> LayoutGroup::Members() const {
    std::vector<CanvasRect*> members;
    for (CanvasRect* child : rect().Children()) {
        const LayoutElement* element = child->GetParts().element;
        if (!element || !element->IsIgnored()) members.push_back(child);
    }
    return members;
}

float LayoutGroup::Room(int axis) const { return rect().size[axis] - padding.Size()[axis]; }

// Alignment shares out the free room; y is turned round because 1 means the top there. With a left
// padding of 10, a room of 180, contents of 100 and an alignment of 0.5, they start at 10 + 40 =
// 50. Contents that are too large make `free` negative and, if centred, stick out equally on both
// sides.
float LayoutGroup::StartOf(int axis, float contents) const {
    float free = Room(axis) - contents;
    return axis == 0 ? padding.left + free * alignment.x : padding.top + free * (1 - alignment.y);
}

// Both anchors go to the same edge, left or upper, so that `sizeDelta` is the size itself. The
// position is that of the pivot: start 10, size 40 and pivot 0.5 give 30 across, and -30 down
// because y points up.
void LayoutGroup::PlaceMember(CanvasRect& member, int axis, float start, float size) {
    float pivot = member.pivot[axis];
    member.anchorMin[axis] = member.anchorMax[axis] = axis == 0 ? 0 : 1;
    member.sizeDelta[axis] = size;
    member.anchoredPosition[axis] = axis == 0 ? start + size * pivot : -start - size * (1 - pivot);
    member.isDriven[axis] = true;
}

// -- Stacks

void StackLayout::SetSizes(Sizes width, Sizes height) {
    sizes = {width, height};
    MarkLayout();
}

void StackLayout::SetReversed(bool value) {
    if (std::exchange(reversed, value) != value) MarkLayout();
}

void StackLayout::CopyStackTo(StackLayout& copy) const {
    CopyGroupTo(copy);
    copy.SetSizes(sizes[0], sizes[1]);
    copy.SetReversed(reversed);
}

// With Own, least and preferred size are equal and nothing is flexible, so such a member neither
// shrinks nor grows. Stretched gives each member at least one share of the rest, and larger shares
// remain.
LayoutSize StackLayout::SizeOf(const CanvasRect& member, int axis) const {
    if (sizes[axis] == Sizes::Own) {
        float size = OwnSize(member, axis);
        return {size, size, 0};
    }
    LayoutSize size = WantedBy(member, axis);
    if (sizes[axis] == Sizes::Stretched) size.flexible = std::max(size.flexible, 1.0f);
    return size;
}

// Along the stack the sizes add up, across it the largest counts. Gaps lie only between members:
// three with a spacing of 5 add 10.
LayoutSize StackLayout::Measure(int axis) const {
    LayoutSize sum;
    std::vector<CanvasRect*> members = Members();
    for (const CanvasRect* member : members) {
        LayoutSize size = SizeOf(*member, axis);
        axis == direction ? sum.Add(size) : sum.Cover(size);
    }
    float extra = padding.Size()[axis];
    if (axis == direction && !members.empty()) extra += spacing[axis] * float(members.size() - 1);
    sum.min += extra;
    sum.preferred += extra;
    return sum;
}

void StackLayout::Arrange(int axis) const {
    std::vector<CanvasRect*> members = Members();
    if (members.empty()) return;
    // Across the stack members don't compete, so each is sized and aligned by itself. Flexible
    // ones fill the room but never go below their least size; the others stay between least and
    // preferred.
    if (axis != direction) {
        float room = Room(axis);
        for (CanvasRect* member : members) {
            LayoutSize size = SizeOf(*member, axis);
            float given = sizes[axis] == Sizes::Own ? size.preferred
                          : size.flexible > 0       ? std::max(room, size.min)
                                                    : std::clamp(room, size.min, size.preferred);
            PlaceMember(*member, axis, StartOf(axis, given), given);
        }
        return;
    }

    LayoutSize sum;
    for (const CanvasRect* member : members) sum.Add(SizeOf(*member, axis));
    float gaps = spacing[axis] * float(members.size() - 1), room = Room(axis) - gaps;
    // In too little room, members shrink from their preferred size down to their least; in too much, the flexible ones
    // share what is left over.
    float need = sum.preferred - sum.min, free = std::max(room - sum.preferred, 0.0f);
    // Two members with least 20 and preferred 60 in a room of 80: `part` is (80 - 40) / 80 = 0.5,
    // and each gets 40. In a room of 160, 40 are left over, and if one member is flexible it gets
    // them all and becomes 100 wide. Below the sum of the least sizes `part` stays 0, and the
    // contents overflow.
    float part = need > 0 ? std::clamp((room - sum.min) / need, 0.0f, 1.0f) : 1;
    float share = sum.flexible > 0 ? free / sum.flexible : 0;
    float contents = sum.min + need * part + share * sum.flexible + gaps;

    float start = StartOf(axis, contents);
    // Reversing after the sums is fine, as they don't depend on the order.
    if (reversed) std::ranges::reverse(members);
    for (CanvasRect* member : members) {
        LayoutSize size = SizeOf(*member, axis);
        float given = size.min + (size.preferred - size.min) * part + share * size.flexible;
        PlaceMember(*member, axis, start, given);
        start += given + spacing[axis];
    }
}

// -- Piles

LayoutSize PileLayout::Measure(int axis) const {
    LayoutSize largest;
    for (const CanvasRect* member : Members()) largest.Cover(WantedBy(*member, axis));
    return {largest.min + padding.Size()[axis], largest.preferred + padding.Size()[axis], largest.flexible};
}

// The contents are as large as the room, so the alignment has no influence and members start right
// at the padding.
void PileLayout::Arrange(int axis) const {
    for (CanvasRect* member : Members()) PlaceMember(*member, axis, StartOf(axis, Room(axis)), Room(axis));
}

// -- Grids

void GridLayout::SetCellSize(Vector2 size) {
    if (std::exchange(cellSize, size) != size) MarkLayout();
}

void GridLayout::SetColumns(int value) {
    if (std::exchange(columns, value) != value) MarkLayout();
}

void GridLayout::CopyLookTo(SceneObject& copy) const {
    GridLayout& grid = copy.Add<GridLayout>();
    CopyGroupTo(grid);
    grid.SetCellSize(cellSize);
    grid.SetColumns(columns);
}

// The last column needs no gap after it, hence the extra spacing: cells of 100 with gaps of 10 in
// a width of 320 give 330 / 110 = 3. The result is at least 1, so callers can divide by it.
int GridLayout::ColumnsFor(float width) const {
    if (columns > 0) return columns;
    // A tiny tolerance: three cells fit where there is room for three cells.
    return std::max(int((width + spacing.x + 0.001f) / std::max(cellSize.x + spacing.x, 1.0f)), 1);
}

static float Span(int cells, float cell, float spacing) {
    return float(cells) * cell + float(std::max(cells - 1, 0)) * spacing;
}

// With fixed columns the least and preferred widths are equal. Otherwise a grid can shrink to one
// column and prefers all its cells in a single row.
LayoutSize GridLayout::Measure(int axis) const {
    int count = int(Members().size());
    float extra = padding.Size()[axis];
    if (axis == 0) {
        float least = Span(std::max(columns, 1), cellSize.x, spacing.x) + extra;
        float most = Span(columns > 0 ? columns : count, cellSize.x, spacing.x) + extra;
        return {least, most, 0};
    }
    // Rows are rounded up: 7 members at 3 per row give (7 + 2) / 3 = 3.
    int perRow = ColumnsFor(Room(0));
    float height = Span((count + perRow - 1) / perRow, cellSize.y, spacing.y) + extra;
    return {height, height, 0};
}

// The block of cells is aligned as a whole, so a last row that is only partly filled begins at the
// same left edge as the others. With 3 per row, member 4 lands in column 1 of row 1, counted from
// 0.
void GridLayout::Arrange(int axis) const {
    std::vector<CanvasRect*> members = Members();
    int count = int(members.size()), perRow = ColumnsFor(Room(0));
    int cells = axis == 0 ? std::min(perRow, count) : (count + perRow - 1) / perRow;
    float start = StartOf(axis, Span(cells, cellSize[axis], spacing[axis]));
    for (int i = 0; i < count; ++i) {
        int cell = axis == 0 ? i % perRow : i / perRow;
        PlaceMember(*members[size_t(i)], axis, start + float(cell) * (cellSize[axis] + spacing[axis]), cellSize[axis]);
    }
}

}   // namespace engine
