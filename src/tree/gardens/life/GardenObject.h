#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace game {

class CameraHandlerTarget;
class ItemInfo;

// Something in a garden that stands for an item: an animal, a building, a ship. A tap selects it and shows the item's
// card. It gets its figure when it is first seen, so that what the player doesn't own costs next to nothing.
class GardenObject final : public engine::Component, public engine::PointerUpHandler {
public:
    struct Look {
        std::string model;   // a path; the item's own model if empty
        float size = 1;      // of its longest side
        float yaw = 0;       // of the figure, to the object
    };
    static GardenObject& Add(engine::SceneObject& parent, ItemInfo& item, Look look);

    engine::Ref<ItemInfo> item;
    float newLifeYRotationOffset = 145;   // from where its reveal looks at it; 180 is from the front
    engine::Event<> OnSelectedListeners;

    inline static engine::Ref<GardenObject> selected;
    inline static engine::Lasting<bool> allowSelectGlobal = true;
    void Select();
    static void Deselect() { selected = nullptr; }
    bool IsSelected() const { return selected == this && IsActive(); }

    CameraHandlerTarget& CamHandlerTarget() const;
    engine::SceneObject& Body() const { return object().Child(0); }   // its origin is the middle of the figure
    void GrowIn(engine::Duration delay = {});

    void OnCreate() override;
    void OnPointerUp(engine::PointerEvent& event) override;

private:
    void Dress();

    Look look;
    engine::Tween scaling;
};

}   // namespace game
