#pragma once

#include "engine/scene/SceneObject.h"

namespace game {

// Two effects of a figure that is a player's avatar: one while the player plays, one for the player's card. At most one
// is shown.
class IconEffect final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> activeEffectHolder, profileEffectHolder;

    void SetActiveEffect(bool active) { Show(activeEffectHolder, profileEffectHolder, active); }
    void SetProfileEffect(bool active) { Show(profileEffectHolder, activeEffectHolder, active); }

private:
    static void Show(const engine::Ref<engine::SceneObject>& effect, const engine::Ref<engine::SceneObject>& other,
                     bool active) {
        if (active && other) other->SetActive(false);
        if (effect) effect->SetActive(active);
    }
};

}   // namespace game
