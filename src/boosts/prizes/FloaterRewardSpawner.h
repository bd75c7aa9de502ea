#pragma once

#include "core/Singleton.h"
#include "engine/scene/Template.h"

namespace game {

// Now and then sends a prize across the tree: from beyond one side of the picture through its middle, and out again.
// The spawner only moves and removes the prize; what a tap brings is the prize's own affair.
class Floater_Reward_Spawner final : public Singleton<Floater_Reward_Spawner> {
public:
    engine::Template flying;                       // the prize; without a template nothing flies
    double minTimeSpawn = 40, maxTimeSpawn = 80;   // seconds in the tree's view
    float zDepth = -1;                             // just in front of the tiles
    bool align = false;                            // the prize turns its right side to where it flies
    bool slerping = false;                         // the prize keeps turning away from the middle
    std::function<bool()> isRunning;               // while it answers false, everything stands still

    engine::Ref<engine::SceneObject> reward;   // the prize that flies now

    void SpawnReward();
    void DestroyReward();

    void OnStart() override { DrawWait(); }
    void OnFrame() override;

private:
    void DrawWait();
    void Fly(float seconds);

    double timeLeft = 0;
    engine::Vector3 rewardHeading{0}, target{0};
    float speed = 0;
};

}   // namespace game
