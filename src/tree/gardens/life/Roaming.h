#pragma once

#include "engine/base/Vector.h"
#include "engine/motion/Path.h"
#include "engine/scene/Component.h"

namespace game {

class GardenObject;
struct Terrain;

// An animal that strolls about its home on the ground. It rests between two strolls, and while the player looks at it.
// Where it would walk into another one, it turns back.
class Stroller final : public engine::Component {
public:
    std::shared_ptr<const Terrain> terrain;
    engine::Vector2 home{0, 0};
    float reach = 1, speed = 0.4f;

    void OnEnable() override { awake.push_back(this); }
    void OnDisable() override { std::erase(awake, this); }
    void OnStart() override { Rest(); }
    void OnFrame() override;

private:
    engine::Vector2 Place() const { return {object().Position().x, object().Position().z}; }
    bool WalksIntoAnother(engine::Vector2 next) const;
    void Rest();

    inline static std::vector<Stroller*> awake;   // those that can be seen

    engine::Vector2 goal{0, 0};
    float restLeft = 0;
    float girth = 0;   // the radius of the room that its figure takes
    bool isWalking = false;
};

// Leads the garden objects below this one along a path in its own space, one behind the other.
class GardenPath final : public engine::Component {
public:
    engine::Path pathCreator;
    float loopDuration = 5;   // how many seconds the whole path takes
    engine::PathEnd endOfPathInstruction = engine::PathEnd::Loop;
    float startingProgress = 0, minSpacing = 0.05f, maxSpacing = 0.1f;   // as parts of the path
    bool lockZRotation = true;                                           // followers neither climb nor bank
    bool updateInactiveFollowers = true, reverseFollowerOrder = false;

    void Init();
    void SetStartPositions();

    void OnEnable() override { Advance(0); }
    void OnFrame() override;

    // --- For tests and tools

    void TestStartPositions();   // sets new starting places, and puts the followers there, turned as the path climbs
    void DropToGround();         // drops the path's points to the ground, for laying out a garden by hand

private:
    void Advance(float progress);
    void Place(GardenObject& follower, bool isLevel) const;

    std::vector<engine::Ref<GardenObject>> followers;
    bool initialized = false;
};

}   // namespace game
