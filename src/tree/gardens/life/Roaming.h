#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace game {

struct Terrain;

// An animal that strolls about its home on the ground, and rests between two strolls and while it is looked at.
class Stroller final : public engine::Component {
public:
    std::shared_ptr<const Terrain> terrain;
    engine::Vector2 home{0, 0};
    float reach = 1, speed = 0.4f;

    void OnStart() override { Rest(); }
    void OnFrame() override;

private:
    void Rest();
    void SetPace(float pace) const;

    engine::Vector2 goal{0, 0};
    float restLeft = 0;
};

// A swimmer or a flyer that goes round and round, rising and sinking a little.
class Circler final : public engine::Component {
public:
    engine::Vector3 center{0, 0, 0};
    float radius = 1, speed = 1;   // in units a second
    float angle = 0;               // in radians

    void OnEnable() override { OnFrame(); }
    void OnFrame() override;
};

}   // namespace game
