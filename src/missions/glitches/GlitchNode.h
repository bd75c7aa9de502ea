#pragma once

#include "engine/canvas/Pointers.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/TileFace.h"

namespace engine {
class ShapeRenderer;
}

namespace game {

class TileFigure;

// A branch of the tree that the simulation can't render yet: its icon in a broken lens, under a name that won't hold
// still. A tap tries to repair the glitch. Of an open glitch only a bead remains on the line.
class Glitch_Node : public NodeBase, public engine::PointerClickHandler {
public:
    static constexpr float RADIUS = 0.85f;

    void Init(ItemInfo& item) override;
    void Refresh() override;
    void SetDetail(TileDetail seen, const Landmark&) override { detail = seen; }
    void TriggerSonarParticleEffect() override;

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override;
    void OnPointerClick(engine::PointerEvent& event) override;
    virtual void OnPressed();

    void OnEnable() override { Refresh(); }
    void OnFixedStep() override;
    void OnFrame() override;

    // Tries to repair a glitch, wherever it was pressed, and explains what it waits for. False when it stays shut.
    static bool Repair(ItemInfo& glitch);
    // "Level 12", "Dinosaur rank 3"
    static std::string RequirementText(const ItemInfo& glitch);

    // --- For tests and tools

    static void ShowUnlockedPanel(const ItemInfo& glitch);

protected:
    virtual void ShowPrice(TileFace::Content& content) const;

private:
    Way WayHere() const override { return way; }
    void ScrambleName();
    void DrawCracks(bool isReady);

    TileFace* face = nullptr;
    TileFigure* figure = nullptr;   // what is behind the glitch; null if it has no figure
    engine::ShapeRenderer* cracks = nullptr;
    engine::Vector3 home{0};
    Way way = Way::Hidden;
    TileDetail detail = TileDetail::Words;
    float untilRefresh = 0, alarm = 0;
    engine::Tween flashing;
};

// A glitch that waits for no level or rank. It has a price, and is repaired by a reboot.
class GlitchNodeB final : public Glitch_Node {
public:
    inline static engine::Event<ItemInfo&> OnRebootWanted;
    void OnPressed() override;

private:
    void ShowPrice(TileFace::Content& content) const override;
};

}   // namespace game
