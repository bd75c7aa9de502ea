#pragma once

#include "engine/scene/Component.h"

namespace game {

class GardenObject;

// Keeps the line free between the camera and the inhabitant of a garden that the camera looks at: others shrink away
// while they are in that line.
class ClearSight final : public engine::Component {
public:
    void OnAfterFrame() override;

private:
    struct Other {
        engine::Ref<GardenObject> object;
        float size = 1;   // 0 while the other is out of sight
    };
    void LookAt(GardenObject* chosen);
    bool IsInTheWay(const GardenObject& other) const;

    engine::Ref<GardenObject> life;
    std::vector<Other> others;   // empty once all others are back
};

}   // namespace game
