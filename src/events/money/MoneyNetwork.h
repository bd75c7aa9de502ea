#pragma once

#include "engine/canvas/Pointers.h"

namespace engine {
class ParticleSystem;
class ShapeRenderer;
class TextRenderer;
}   // namespace engine

namespace game {

// A network that grows from its middle: nodes within a sphere, lines between those that lie close, and a caption that
// counts both. The places of all nodes are worked out once.
class BlockchainViz final : public engine::Component, public engine::PointerClickHandler {
public:
    static constexpr int MaxNodes = 100;

    static BlockchainViz& Add(engine::SceneObject& parent, float radius, const engine::Color& color);

    float radius = 5, minLineSqrMag = 0.1f;

    void Init();
    void AddNode();
    void RemoveNode();
    void FlashNode();             // a flash at the place of the next node
    void Drain(float duration);   // lowers the limit of nodes to 0 within so many seconds

    int LineCount() const;

    void OnPointerClick(engine::PointerEvent&) override { AddNode(); }
    void OnAfterFrame() override;

    // --- For tests and tools

    int NodeCount() const { return activeNodeCount; }

private:
    void RefreshPositions();
    void Sparkle(int node);
    void Show();

    std::vector<engine::Vector3> positions;   // the places of all nodes, the nearest to the middle first
    std::vector<std::vector<size_t>> lines;   // for each node, the earlier ones that it is joined to
    int activeNodeCount = 0;
    bool hasChanged = true;
    engine::Color color;
    engine::ShapeRenderer* picture = nullptr;
    engine::TextRenderer* textMesh = nullptr;
    engine::ParticleSystem *flash = nullptr, *flashBloom = nullptr, *flashNoise = nullptr;
};

}   // namespace game
