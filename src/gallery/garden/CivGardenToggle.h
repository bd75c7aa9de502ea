#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Template.h"

namespace engine {
class SceneObject;
}   // namespace engine

namespace game {

// Replaces two old gardens by a new one.
class CivGardenToggle final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> oldGardenMan, oldGardenMiddle;
    engine::Template newGardenPrefab;

    void Init() const;
};

}   // namespace game
