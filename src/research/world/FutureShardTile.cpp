/*
 * Puts a shard's picture and sparkles on the tile of a matrix gate and keeps both in step with the
 * item. DressTiles builds them on gates that have a LifeTile and present themselves as shards.
 * From then on Refresh, run on enable and on fixed steps, decides from the item, the tile's face
 * and a running transfer what is visible. GetTransferSource hands out the picture, so that a
 * caller can run the transfer on it.
 */
#include "research/world/FutureShardTile.h"

#include "engine/render/Particles.h"
#include "engine/scene/Template.h"
#include "items/ItemInfo.h"
#include "presentation/effects/light/RimSparks.h"
#include "prestige/engine/EngineLook.h"
#include "research/rules/FutureNodePresentation.h"
#include "research/rules/PredictionMatrix.h"
#include "research/world/PredictionPicture.h"
#include "tree/nodes/LifeTile.h"

using namespace engine;

namespace game {

namespace {

constexpr const char* ParticlePath = "particle/FutureShardReadiness";
constexpr Color WAITING{0.1715023f, 0.5210986f, 0.7735849f, 1};

const RegisterTemplate sparkles(ParticlePath, [](SceneObject& parent) -> SceneObject& {
    SceneObject& object = parent.AddChild("Future Shard Readiness");
    object.Add<ParticleSystem>([](ParticleSystem& sparks) {
        static_cast<ParticleStyle&>(sparks) = RimSparks(Look::IDEAS, 0.8f);
        sparks.rate = 12;
        sparks.order = 5;
    });
    return object;
});

}   // namespace

void FutureShardTile::DressTiles() {
    for (const auto& holder : PredictionMatrix::HolderDefinitions()) {
        const ItemInfo& gate = ItemInfo::FindItem(holder.SectionItemId);
        auto* tile = dynamic_cast<LifeTile*>(gate.lifeTile.Get());
        // The cast gives null for a gate without a tile as well as for a tile of another type.
        if (!tile || !FutureNodePresentation(gate).IsShard()) continue;
        tile->hidesIcon = true;
        tile->object().Add<FutureShardTile>([&](FutureShardTile& shard) {
            SceneObject& lens = tile->Face().object();
            shard.effect = Node_FX_Ref::AddTo(lens, FutureNodePresentation(gate).Icon(), TileRadius(gate) * 1.25f,
                                              tile->Face().order + 1);
            shard.effect->Initialize(gate);
            shard.readiness = Template::Find(ParticlePath).MakeHidden(lens).Get<ParticleSystem>();
        });
    }
}

Node_FX_Ref* FutureShardTile::GetTransferSource(const ItemInfo& item) {
    const auto* shard = item.lifeTile ? item.lifeTile->Get<FutureShardTile>() : nullptr;
    return shard ? shard->effect.Get() : nullptr;
}

void FutureShardTile::Refresh() {
    LifeTile& tile = *Get<LifeTile>();
    if (!tile.itemInfo) return;
    FutureNodePresentation shown(*tile.itemInfo);
    const TileFace::Content& lens = tile.Face().GetContent();
    bool isTransferring = effect->TransferRemaining() > 0, isReady = shown.IsReadyToUnlock();
    bool isSeen = lens.state != TileState::Hidden && lens.detail != TileDetail::Dot;
    // During a transfer the effect stays active even if the item has stopped being a shard or the
    // tile is out of sight: Node_FX_Ref ends its transfer when it is disabled.
    tile.hidesIcon = shown.IsShard() || isTransferring;
    effect->object().SetActive(isTransferring || (shown.IsShard() && isSeen));
    if (!isReady || !isSeen) readiness->Clear();
    readiness->object().SetActive(isReady && isSeen);
    if (isTransferring) return;
    effect->Refresh(isReady);
    // Must follow effect->Refresh, which has just set the picture to its own normal or dimmed
    // colour.
    effect->prediction->SetColor(isReady ? WHITE : WAITING);
}

}   // namespace game
