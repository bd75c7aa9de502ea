#include "gallery/effects/Followers.h"

namespace game {

void TransformFollowTarget::OnStart() {
    if (targetObj) offset = targetObj->WorldPosition() - object().WorldPosition();
}

void TransformFollowTarget::OnFrame() {
    if (!targetObj) return;
    bool isFollowing = targetObj->IsActiveInScene();
    if (sinMove && sinMove->IsEnabled() == isFollowing) sinMove->SetEnabled(!isFollowing);
    if (!isFollowing) return;
    if (matchRotation) object().SetWorldRotation(targetObj->WorldRotation());
    object().SetWorldPosition(targetObj->WorldPosition() - (matchRotation ? glm::vec3(0) : offset));
}

}   // namespace game
