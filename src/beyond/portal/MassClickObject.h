#pragma once

#include "simulations/hub/TappedNode.h"

namespace engine {
class ParticleSystem;
}

namespace game {

class NodeRing;

// The black hole on the main tree. It grows through six stages under the player's taps, opens wide for the last thirty,
// and then swallows the picture. It is pressed by "black hole".
class MassClickObject final : public TappedNode {
public:
    static constexpr int STAGES = 6;

    // `isBeyondClicker` = false makes a rock, which takes the same taps.
    static MassClickObject& AddTo(engine::SceneObject& tree, bool isBeyondClicker = true);

    int Stage() const;   // from 1; one past the last for the final taps, and one more once the black hole has cracked

    void Tap(const engine::Vector3& where) override;
    void SkipTheRock();   // opens the Beyond at once
    bool IsCracking() const { return cracking.IsRunning(); }

    void Refresh() override;
    void OnFrame() override;

private:
    void Build();
    void ShowStage(int stage);
    void ShowRock(int stage);
    void DropGrains(const engine::Vector3& where);
    void Glitch() const;
    engine::Routine CrackCR();

    engine::SceneObject* hole = nullptr;
    engine::ParticleSystem* infall = nullptr;
    NodeRing* bar = nullptr;
    bool isBeyondClicker = true;
    int shownStage = 0;
    engine::Tween growing;
    engine::RoutineHandle cracking;
};

// Adds the black hole, and the door that later takes its place.
void AddBlackHole(engine::SceneObject& tree);

}   // namespace game
