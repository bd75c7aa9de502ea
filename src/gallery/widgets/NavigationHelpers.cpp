/*
 * Moves the selection through a list as if it lay in a grid, by turning the index into column and
 * row and back.
 */
#include "gallery/widgets/NavigationHelpers.h"

#include "ui/navigation/rules/GamepadNavUtil.h"

using namespace engine;

namespace Tarn::Quill {

bool NavigationHelperMixin::TryNavigateX(int dx, bool bWrap) {
    if (!AllowNavigation()) return false;
    // A single column has no sideways step; the move then counts as done only if wrapping was
    // asked for.
    return Is2DNavigation() ? TryStep(dx, 0, bWrap) : bWrap;
}

bool NavigationHelperMixin::TryNavigateY(int dy, bool bWrap) { return AllowNavigation() && TryStep(0, dy, bWrap); }

bool NavigationHelperMixin::TryStep(int dx, int dy, bool bWrap) {
    NavNodes items = GetItems(true);
    int count = int(items.size()), width = std::max(GetCellsPerRow(), 1);
    int rows = std::max(count / width, 1);   // counts only full rows
    auto selected = std::ranges::find(items, Selection(), &Ref<IUINode>::Get);
    int index = selected == items.end() ? 0 : int(selected - items.begin());

    int x = index % width, y = index / width;
    int &moved = dx != 0 ? x : y, limit = dx != 0 ? width : rows;
    // One of the two is 0, so the sum is the step.
    moved += dx + dy;
    if (moved < 0 || moved >= limit) {
        if (!bWrap) return false;
        // The limit is added because % keeps a negative sign: in a width of 4, -1 becomes 3 and 4
        // becomes 0.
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

void HideIfGamepadUIDisabled::OnAfterFrame() { object().SetActive(Gamepad::GamepadNavUtil::IsGamepadActive()); }

}   // namespace Tarn::Quill
