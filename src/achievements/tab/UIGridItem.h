#pragma once

#include "engine/canvas/Pointers.h"
#include "ui/navigation/IUINode.h"

namespace engine {
class Image;
class Label;
}   // namespace engine

namespace game {

class ItemInfo;

// The tile of an achievement or a badge: a lock, a dim picture that waits to be claimed, or the picture in its colours.
// It is pressed by the name "tile " and its item's id.
class UIGridItem final : public engine::Component, public engine::PointerClickHandler, public IUINode {
public:
    static UIGridItem& Add(engine::SceneObject& parent, ItemInfo& item);

    engine::Ref<ItemInfo> itemInfo;

    void Init(ItemInfo& item);   // shows another item from now on
    void RenderView();           // does nothing while the item is as it was
    // Tells about the item, and claims it if the prize waits. A lock stays silent.
    void ButtonClick();
    void ShowClaim(bool isLoud = true);   // the picture drops into its place

    // A claimed badge was pressed: whoever shows badges opens it.
    inline static engine::Event<ItemInfo&> OnBadgePressed;

    void OnPointerClick(engine::PointerEvent& event) override;
    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override { return object().IsActive(); }

private:
    void ShowCorner(const std::string& text);

    engine::Ref<engine::Image> face, icon;
    engine::Ref<engine::Label> corner;   // what a claim pays, or a badge's rank; made when it is first needed
    std::optional<double> shownOwned;
};

}   // namespace game
