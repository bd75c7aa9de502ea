#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace game {

// The chamber's nanobots, as children of this object. Once launched, each fetches its target, sets it down at a point
// of the sphere, and flies home.
class ChamberFleet final : public engine::Component {
public:
    enum class NanoBotPathState : int { Idle, GoingTo, PickingUp, TransportingTo, Leaving, DroppingOff, Finished };
    struct NanobotPath {
        engine::Ref<engine::SceneObject> nanobot, targetPos;
        NanoBotPathState pathState = NanoBotPathState::Idle;
        bool pendingNewPath = false;   // the bot has ended one leg, and may begin the next
        engine::Vector3 originalPosition{0};
    };

    // Adds `count` nanobots above the sphere, and a shard for each below it.
    static ChamberFleet& AddTo(engine::SceneObject& parent, int count);
    std::vector<NanobotPath> nanobotPaths;
    engine::Ref<engine::SceneObject> nullNodeTransform;   // holds the shards that nobody carries

    void AssignNanobotToPath(size_t index);

    void OnFrame() override;

    // --- For tests and tools

    void PrimeAllNanobots();   // from then on each bot goes from leg to leg by itself
    bool IsNanobotsFinished() const;

private:
    void Fly(size_t index, const engine::Vector3& place, double longest);
    void Hover(size_t index);
};

}   // namespace game
