#pragma once

#include "engine/scene/Component.h"
#include "presentation/effects/motion/Billboards.h"

namespace game {

// Points its object's z axis at the camera once all else has moved. In the Beyond, or with `checkForInactiveCamera`,
// the object also follows when another camera takes over.
class BillboardOnUpdate final : public FacesCamera {
public:
    bool checkForInactiveCamera = false;

    void UpdateBillboard();

    void OnEnable() override { UpdateBillboard(); }
    void OnAfterFrame() override { UpdateBillboard(); }
};

// Turns one side of its object away from another object.
class Garden_Face_Object final : public engine::Component {
public:
    enum class FacingVector { Foward, Backward, Up, Down, Left, Right };

    engine::Ref<engine::SceneObject> baseObject, targetObject;
    FacingVector faceMode = FacingVector::Foward;

    void OnFrame() override;
};

}   // namespace game
