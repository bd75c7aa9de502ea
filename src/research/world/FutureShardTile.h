#pragma once

#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
}

namespace game {

class ItemInfo;
class Node_FX_Ref;

// Stands on the tile of a future's gate. Until that is bought, a shard takes the place of its icon, and sparkles once
// the player could have it.
class FutureShardTile final : public engine::Component {
public:
    static void DressTiles();
    static Node_FX_Ref* GetTransferSource(const ItemInfo& item);   // null for an item that isn't a future shard

    void OnEnable() override { Refresh(); }
    void OnFixedStep() override { Refresh(); }

private:
    void Refresh();

    engine::Ref<Node_FX_Ref> effect;
    engine::Ref<engine::ParticleSystem> readiness;
};

}   // namespace game
