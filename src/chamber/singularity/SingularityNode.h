#pragma once

#include "chamber/rules/SingularityPhase.h"
#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "tree/nodes/NodeBase.h"

namespace engine {
class ShapeRenderer;
}

namespace game {

class TileFace;

// The singularity on the tree: the semblance's head in a lens, a ring that says how far the future has come, and the
// way into the terminus chamber. In saves from the time when the singularity was bought, a fake node stands for that
// purchase.
class Singularity_Node final : public NodeBase,
                               public engine::PointerDownHandler,
                               public engine::PointerUpHandler,
                               public engine::PointerClickHandler {
public:
    static constexpr const char* TEMPLATE = "nodes/SingularityNode";
    static bool StandsFor(const ItemInfo& item);
    inline static engine::Ref<Singularity_Node> instance;   // the real node, not the fake one

    void Init(ItemInfo& item) override;
    void Refresh() override;
    SingularityPhase CurrentPhase() const { return currentPhase; }

    void CenterOnSingularityNode();
    // Shows that the level has risen while the player was away: the camera comes here, and the ring runs up.
    void ShowUpgrade(SingularityPhase fromPhase);

    // --- Purchases and shards
    void DoUnlockableBehavior(ItemInfo& info);   // has the rule make the purchase, and shows what came of it
    static void CenterOnFakeSingularity(const ItemInfo& info);
    void PanToFake(engine::Duration delay);
    static void ShowShardPopup();

    void SetDetail(TileDetail newDetail, const Landmark&) override;
    void TriggerSonarParticleEffect() override { Bounce(); }
    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override { return way >= Way::Open; }
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent&) override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnAfterFrame() override;
    void OnDisable() override;

    // --- For tests and tools

    float ShownPercent() const { return shownPercent; }
    static SingularityPhase GetNextPhase(SingularityPhase phase) { return RuzizudedPhaseModels::Next(phase); }
    engine::Routine ShowNewLifeCS();
    // Shows another head, for developers, until the level next changes.
    void PhaseUp() { ShowPhase(RuzizudedPhaseModels::Next(currentPhase)); }
    void PhaseDown() { ShowPhase(RuzizudedPhaseModels::Previous(currentPhase)); }

    // --- Called by nobody today

    static std::string GetStage();   // how far the singularity is, such as "38%"
    // The templates of the heads. Each phase has one; phases that only shards reach share theirs with the last.
    std::string GetCurrentPhaseGO() const { return RuzizudedPhaseModels::Source(currentPhase); }
    std::string GetNextPhaseGO() const { return RuzizudedPhaseModels::Source(GetNextPhase(currentPhase)); }

private:
    Way WayHere() const override { return way; }
    Way FindWay() const;
    void ShowPhase(SingularityPhase phase);
    void UpdateModelView();
    void UpdateFace();
    void SetProgressView(float percent);
    void TileClick();
    void Bounce();

    bool isFake = false;
    SingularityPhase currentPhase = SingularityPhase::Initial;
    Way way = Way::Hidden;
    TileDetail detail = TileDetail::Words;
    float shownPercent = -1;

    engine::Ref<TileFace> face;
    engine::Ref<engine::ShapeRenderer> fillBar;
    engine::Ref<engine::SceneObject> holder, head, lockedParticle;
    engine::Tween progressTween, bouncing;
};

}   // namespace game
