#pragma once

#include "chamber/crash/CrashGeometry.h"
#include "presentation/effects/materials/PropertyTint.h"

namespace game {

class GameViewMapRoom;
class GlassNode;
class TerminusLine;

// Gives meshes another material until it is restored or ends.
class MaterialSwap {
public:
    explicit MaterialSwap(const engine::SceneObject& root);
    MaterialSwap(MaterialSwap&&) = default;
    ~MaterialSwap() { Restore(); }

    void Apply(const std::shared_ptr<engine::Material>& material) const;
    void Restore() const;

private:
    std::vector<std::pair<engine::Ref<engine::MeshRenderer>, std::vector<std::shared_ptr<engine::Material>>>> originals;
};

// The glass nodes and their lines during the crash and the repair. Indices count the original nodes: the eight that
// were there before the crash, in the order of their validation. Its end puts all of them back.
class CrashNodes {
public:
    // `white` is the material of what is lit. Its brightness changes with that of the lines.
    CrashNodes(GameViewMapRoom& chamber, std::shared_ptr<engine::Material> white);
    ~CrashNodes();
    CrashNodes(const CrashNodes&) = delete;

    int Count() const { return originalCount; }
    engine::Vector3 PlaceOf(int index) const;   // the node's place in the world

    void LightNode(int index);
    // A pair of nodes lies far apart. `first` is 0 for the first pair, 2 for the next, and so on.
    void DistortNodes(int first, float time);
    void BlackoutNodePair(int first);
    void SetNodeRed(int index);
    void ScaleOriginalNode(int index, float scale);
    void SetLines(float width, float brightness);
    void HideNodesAndLines();

    // Nodes that the player knows grow in their place; the others come down in a spiral.
    void PrepareHiddenNodes();
    void RevealNewNodes(float scaleProgress, float spiralProgress);

    void FollowNodes() const;   // moves the spokes' ends to where the nodes are now

private:
    struct Node {
        explicit Node(GlassNode& node);

        engine::Ref<GlassNode> node;
        engine::Vector3 position, scale, modelPosition;
        bool spiralIn;
        MaterialSwap tint, cubeTint;
        std::unique_ptr<FirstCrashVisuals::GardenWireframe> wireframe;
    };
    void PairOpposites();
    std::span<const int> Pair(int first) const;
    static engine::Vector3 NodeArrivalPoint(const Node& node, float progress);

    std::shared_ptr<engine::Material> white, litGlass;
    std::vector<Node> nodes;   // the original ones first
    int originalCount = 0;
    std::vector<int> diagonalGlitchOrder;
    std::vector<engine::Ref<TerminusLine>> lines, spokes;   // a spoke leads from an original node to the middle
    bool nodesHidden = false;
};

// The old wall, and the new one with its hardware. Its end puts the old panels back in their places; the chamber
// decides which wall is shown then.
class CrashWalls {
public:
    explicit CrashWalls(GameViewMapRoom& chamber);
    ~CrashWalls();
    CrashWalls(const CrashWalls&) = delete;

    int PanelCount() const { return int(panels.size()); }
    void SetPanelColor(int index, const engine::Color& color) const;
    void RestorePanel(int index) const { panels[size_t(index)].tint.Restore(); }
    // The old panels step back by `spread`. From an `exitTime` of 0 on they fly out of the picture, each after a delay
    // of its own.
    void MoveOldPanels(float spread, float exitTime, float exitDuration, float maxDelay);

    void SetHardware(float progress);
    void FadeHolosphere(float progress);
    void BeginPhase2Lighting();
    void LightPhase2Panels(float progress);

private:
    struct Panel {
        engine::Ref<engine::SceneObject> object;
        engine::Vector3 position;
        float side;   // 1 in the upper row, -1 in the lower
        float exitDelayFraction;
        PropertyTint tint;
        float exitDistance = 120;
    };
    void SetPhase2Visible(bool isVisible) const;

    engine::Ref<GameViewMapRoom> chamber;
    std::vector<Panel> panels;
    std::optional<FirstCrashVisuals::PanelLights> phase2Lights;
    PropertyTint phase2FrameTint, holosphereTint;
    float holosphereProgress = 0;
};

}   // namespace game
