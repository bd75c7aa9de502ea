#pragma once

#include "chamber/view/GlassNode.h"

namespace game {

class TerminusLine;

// The glass nodes and their lines, as children of this object: a cube of eight before the breach, and after it a sphere
// of all nodes, with those of the future floating loose inside.
class ChamberSphere final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> origin;   // the nodes float around this object

    // Throws away the old nodes and lines, and builds new ones. The repair of the first crash shows the sphere before
    // the breach is over.
    void RebuildSphere(bool expandedForRecovery);
    const std::vector<engine::Ref<GlassNode>>& GlassNodes() const { return glassNodes; }
    const std::vector<engine::Ref<TerminusLine>>& Lines() const { return lines; }
    GlassNode* NodeOfGlitch(std::string_view glitchID) const;   // null for a glitch without a node
    GlassNode* NodeOfItem(std::string_view itemID) const;

    // Where the nodes of the sphere float, without the loose ones.
    static std::vector<engine::Vector3> GetTerminusChamberPhase2Points();

    void RefreshChamberProgress();   // the sphere also calls this itself, four times a second

    void OnAfterFrame() override;

    // --- For tests and tools

    std::vector<GlassNode*> singularityQuestGlassNodes() const;
    // Joins children of `parent` in the way in which the sphere's nodes are joined, one line after the other.
    static engine::Routine DrawWireFrame(engine::Ref<engine::SceneObject> parent,
                                         std::vector<engine::Ref<engine::SceneObject>> nodes,
                                         engine::Duration interval);

private:
    void AddNode(const ChamberGlitches::GlitchRow& row, const engine::Vector3& place, float scale);
    void BuildCube();
    void BuildSphere();
    void Join(GlassNode& a, GlassNode& b, std::span<const engine::Vector3> way);

    std::vector<engine::Ref<GlassNode>> glassNodes;
    std::vector<engine::Ref<TerminusLine>> lines;
    double nextChamberRefresh = 0;
};

}   // namespace game
