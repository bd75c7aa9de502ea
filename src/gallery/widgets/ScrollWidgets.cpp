#include "gallery/widgets/ScrollWidgets.h"

using namespace engine;

namespace game {

void ScrollArrows::OnFrame() {
    float above = scroll->Content().AnchoredPosition().y;
    upArrow->SetActive(above > 1);
    downArrow->SetActive(scroll->Content().Height() - scroll->View().Height() - above > 1);
}

void ExpandBodyThenScroll::OnAfterFrame() {
    if (!scrollRect || !bodyLayout) return;
    const CanvasRect& content = scrollRect->Content();
    // Without a row, the margins take no room either.
    bool hasRows = std::ranges::any_of(content.object().Children(), [](const auto& row) { return row->IsActive(); });
    float height = hasRows ? content.PreferredHeight() : 0, body = std::min(height, maxBodyHeight);
    bool overflows = height > maxBodyHeight;
    bool isSame = body == bodyLayout->Preferred().y && overflows == scrollRect->vertical;
    // Otherwise a body that takes what room is left would grow past its greatest height.
    bodyLayout->SetMin({bodyLayout->Min().x, 0}).SetFlexible({bodyLayout->Flexible().x, 0}).SetPreferredHeight(body);
    if (isSame) return;
    scrollRect->vertical = true;   // otherwise the player couldn't scroll the text to its top
    scrollRect->SetNormalizedPosition({0, 1});
    scrollRect->vertical = overflows;
}

Rect RectTransformExtensions::WorldRect(const CanvasRect& rect) {
    Vector2 size = rect.SizeDelta();   // not turned with the object
    for (const SceneObject* on = &rect.object(); on; on = on->Parent()) size *= Vector2(on->Scale());
    return Rect::Around(Vector2(rect.object().WorldPosition()), size);
}

bool RectTransformExtensions::Overlaps(const CanvasRect& a, const CanvasRect& b, bool allowInverse) {
    auto area = [&](const CanvasRect& rect) {
        Rect world = WorldRect(rect);
        return allowInverse ? Rect{glm::min(world.min, world.max), glm::max(world.min, world.max)} : world;
    };
    return area(a).Overlaps(area(b));
}

}   // namespace game
