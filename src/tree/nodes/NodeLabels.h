#pragma once

#include <string>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/text/TextLayout.h"

namespace engine {
class PatchesCollider;
}

namespace game {

// Small words and numbers around a node, each on a pill. Lengths are in units of the tree.
class NodeLabels final : public engine::FlatRenderer {
public:
    struct Pill {
        engine::Vector2 place{0, 0};
        std::string text;
        engine::Color ink = engine::WHITE, fill = engine::CLEAR, border = engine::CLEAR;
        float size = 0.33f;
        bool operator==(const Pill&) const = default;
    };

    static NodeLabels& AddTo(engine::SceneObject& parent);   // draws the labels above the faces of nodes
    void SetPills(std::vector<Pill> newPills);
    const std::vector<Pill>& Pills() const { return pills; }
    void TakeTaps();   // from now on a tap on a pill is one on the node
    bool HasWords() const override { return true; }

private:
    void Build(std::vector<engine::Shape>& shapes) override;
    engine::Rect LayOut(size_t index);   // the area of a pill
    void PlaceTaps();

    std::vector<Pill> pills;
    std::vector<engine::TextLayout> texts;
    engine::PatchesCollider* taps = nullptr;
};

// A ring that fills clockwise from the top or, with a mark, turns.
class NodeRing final : public engine::FlatRenderer {
public:
    struct Look {
        float radius = 1, width = 0.15f, fill = 0;
        engine::Color color = engine::WHITE, track = engine::CLEAR, mark = engine::CLEAR;
        float turn = 0;   // the angle of the mark, in degrees
        bool operator==(const Look&) const = default;
    };

    static NodeRing& AddTo(engine::SceneObject& parent);
    void SetLook(const Look& newLook);

    // --- For tests and tools

    const Look& GetLook() const { return look; }

private:
    void Build(std::vector<engine::Shape>& shapes) override;

    Look look;
};

// Lets sparks fly apart from a node, or from another place beside it.
void BurstAt(engine::SceneObject& node, const engine::Color& color, int sparks, float reach,
             std::optional<engine::Vector3> place = {});

}   // namespace game
