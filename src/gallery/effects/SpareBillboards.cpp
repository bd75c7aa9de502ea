/*
 * Turns objects towards the camera or away from another object, working out the whole turn afresh
 * on each call.
 */
#include "gallery/effects/SpareBillboards.h"

#include "core/GameScene.h"
#include "engine/motion/Turns.h"

using namespace engine;

namespace game {

void BillboardOnUpdate::UpdateBillboard() { LookAt(Eye(checkForInactiveCamera || GameScene::IsBeyond())); }

void Garden_Face_Object::OnFrame() {
    if (!baseObject || !targetObject) return;
    // Points from the target to the base. With the base at (3, 0, 0) and the target at the origin,
    // Left aims the x axis at -x, so the object's left side faces +x, away from the target.
    Vector3 away = baseObject->WorldPosition() - targetObject->WorldPosition();
    switch (faceMode) {
        case FacingVector::Foward: return baseObject->SetWorldRotation(LookRotation(away));
        case FacingVector::Backward: return baseObject->SetWorldRotation(LookRotation(-away));
        case FacingVector::Up: return baseObject->SetWorldRotation(TurnBetween(Y_AXIS, away));
        case FacingVector::Down: return baseObject->SetWorldRotation(TurnBetween(Y_AXIS, -away));
        case FacingVector::Left: return baseObject->SetWorldRotation(TurnBetween(X_AXIS, -away));
        case FacingVector::Right: return baseObject->SetWorldRotation(TurnBetween(X_AXIS, away));
    }
}

}   // namespace game
