#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"
#include "ui/navigation/IUINode.h"

namespace game {

class ItemInfo;
class TileFace;

// A lens in a tree for something that isn't bought in the tree: the first tap selects it, the next ones use it.
class ItemLens : public engine::Component, public IUINode, public engine::PointerClickHandler {
public:
    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override { return IsActive(); }
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnFixedStep() override;
    void OnFrame() override;

protected:
    // How the ring around a selected lens swells: by so much, and so fast.
    struct Pulse {
        float amount, speed;
        bool beginsAtTap = true;   // each tap begins the pulse anew
    };
    void Show(ItemInfo& item, float radius, const engine::Color& glass, const Pulse& pulseWhenSelected);
    virtual void OnTap(bool wasSelected) = 0;

private:
    bool IsSelected() const;

    engine::Ref<ItemInfo> info;
    engine::Ref<TileFace> face;
    engine::Ref<engine::SceneObject> highlight;
    Pulse pulse{};
    double delta = 0;   // seconds for which the ring has pulsed
};

}   // namespace game
