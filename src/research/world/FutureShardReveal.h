#pragma once

#include "engine/scene/Component.h"

namespace game {

// What the player sees of a shard that they have just bought: the camera dives into its tile, comes out of it in the
// reality engine, and watches it grow there. Then the panel of the matrix opens; the first shard asks to be activated.
//
// However it ends, the player has hands, HUD and camera back, and the holder is theirs or waits to be claimed.
class FutureShardReveal final : public engine::Component {
public:
    bool IsRunning() const { return running.IsRunning(); }

    void OnCreate() override;

    // --- For tests and tools

    void StopHolderUnlockSequence() { running.Stop(); }

private:
    static engine::Routine RevealNewHolder(int index);

    engine::RoutineHandle running;
};

}   // namespace game
