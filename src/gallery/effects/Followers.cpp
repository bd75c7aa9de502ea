/*
 * Lets objects follow others: the starting offset is measured once and then kept each frame while
 * the target is active.
 */
#include "gallery/effects/Followers.h"

#include "engine/base/Log.h"
#include "engine/motion/Turns.h"

namespace game {

void PlaceAtObjectLate::OnStart() {
    if (!target) engine::LogError("PlaceAtObjectLate: null target! (do you want to drag the camera in?)");
}

void TransformFollowTarget::OnStart() {
    if (targetObj) offset = targetObj->WorldPosition() - object().WorldPosition();
}

void TransformFollowTarget::OnFrame() {
    if (!targetObj) return;
    bool isFollowing = targetObj->IsActiveInScene();
    // The comparison calls SetEnabled only when the state has to change, not on each frame.
    if (sinMove && sinMove->IsEnabled() == isFollowing) sinMove->SetEnabled(!isFollowing);
    if (!isFollowing) return;
    if (matchRotation) object().SetWorldRotation(engine::LookRotation(targetObj->WorldRotation() * engine::Z_AXIS));
    // With the target at 5 and this object at 3, the offset is 2, so a target at 9 puts it at 7.
    object().SetWorldPosition(targetObj->WorldPosition() - (matchRotation ? glm::vec3(0) : offset));
}

}   // namespace game
