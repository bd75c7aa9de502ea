#pragma once

#include "engine/scene/Component.h"
#include "items/ItemParts.h"

namespace game {

// Shows or hides things of a scene once the player owns what they stand for: a moon, a gate, a hint of what is to come.
class ActiveInHierarchyManager final : public engine::Component {
public:
    struct Instructions {
        enum class Intent : int { SET_ACTIVE, SET_DISABLE };
        engine::Ref<engine::SceneObject> gameObject{};
        std::vector<Req> required{};   // all of these requirements have to be met
        Intent intent = Intent::SET_ACTIVE;
        bool forceOnByDefault = false;   // the things are shown after a reboot
    };
    std::vector<Instructions> instructions;

    // Shows and hides things by their requirements. Each purchase calls this, too. With `activeBounce`, things that
    // appear grow out of nothing.
    void UpdateUnlockedItems(bool activeBounce = false);
    void ResetObjects();   // called after a reboot: nothing is owned any more

    void OnCreate() override;
};

}   // namespace game
