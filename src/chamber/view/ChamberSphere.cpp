#include "chamber/view/ChamberSphere.h"

#include "chamber/rules/ChamberShape.h"
#include "chamber/rules/FutureBreach.h"
#include "chamber/view/ChamberLine.h"
#include "engine/base/Clocks.h"
#include "items/ItemDefs.h"
#include "missions/rules/PrimaryMissionController.h"

using namespace engine;

namespace game {

using namespace ChamberShape;

static TerminusNodeState StateByMissions(std::string_view glitchID) {
    return primaryMissions() ? primaryMissions()->Terminus().GetState(glitchID) : TerminusNodeState::Inactive;
}

void ChamberSphere::RebuildSphere(bool expandedForRecovery) {
    for (size_t i = 0; i < object().Children().size(); ++i) {
        object().Child(i).SetActive(false);
        object().Child(i).Destroy();
    }
    glassNodes.clear();
    lines.clear();
    expandedForRecovery || FutureBreach::IsPostFutureBreach() ? BuildSphere() : BuildCube();
    RefreshChamberProgress();
}

void ChamberSphere::BuildCube() {
    Points corners = MakeCube(CUBE_EDGE);
    for (size_t i = 0; i < corners.size(); ++i) {
        int row = ChamberGlitches::FindGlitchIndex(ChamberGlitches::FirstCrashNodeIds()[i]);
        AddNode(ChamberGlitches::glitchDict()[size_t(row)], corners[i], 2);
    }
    for (auto [a, b] : CubeEdges(corners)) Join(*glassNodes[a], *glassNodes[b], std::array{corners[a], corners[b]});
}

void ChamberSphere::BuildSphere() {
    constexpr float SCALE = 1.3f;
    constexpr int ARC_POINTS = 8;
    std::span rows = ChamberGlitches::glitchDict(), loose = ChamberGlitches::looseGlitchDict();
    Points points = GetTerminusChamberPhase2Points(), ring = Ring(int(loose.size()), LOOSE_RADIUS);
    for (size_t i = 0; i < rows.size(); ++i) AddNode(rows[i], points[i], SCALE);
    for (size_t i = 0; i < loose.size(); ++i) AddNode(loose[i], ring[i], SCALE);
    for (auto [a, b] : SphereEdges(points)) Join(*glassNodes[a], *glassNodes[b], Arc(points[a], points[b], ARC_POINTS));
}

std::vector<Vector3> ChamberSphere::GetTerminusChamberPhase2Points() {
    return FibonacciSphere(int(ChamberGlitches::glitchDict().size()), RADIUS);
}

void ChamberSphere::AddNode(const ChamberGlitches::GlitchRow& row, const Vector3& place, float scale) {
    GlassNode& node = GlassNode::AddTo(object(), row, StateByMissions);
    node.origin = origin;
    node.object().SetPosition(place);
    node.object().SetScale(scale);
    glassNodes.push_back(node);
}

void ChamberSphere::Join(GlassNode& a, GlassNode& b, std::span<const Vector3> way) {
    lines.push_back(TerminusLine::AddTo(object(), fmt::format("{}_{}", a.itemID, b.itemID), way));
    lines.back()->Init(a, b);
}

Routine ChamberSphere::DrawWireFrame(Ref<SceneObject> parent, std::vector<Ref<SceneObject>> nodes, Duration interval) {
    Points points;
    for (const Ref<SceneObject>& node : nodes) points.push_back(node->Position());
    for (Edge edge : SphereEdges(points)) {
        if (!parent) break;
        TerminusLine::AddTo(*parent, "line", std::array{points[edge.first], points[edge.second]});
        co_await interval;
    }
}

GlassNode* ChamberSphere::NodeOfGlitch(std::string_view glitchID) const {
    auto found =
        std::ranges::find_if(glassNodes, [&](const Ref<GlassNode>& node) { return node->glitchID == glitchID; });
    return found == glassNodes.end() ? nullptr : found->Get();
}

GlassNode* ChamberSphere::NodeOfItem(std::string_view itemID) const {
    return NodeOfGlitch(ChamberGlitches::GetGlitchFromItemID(itemID).type);
}

std::vector<GlassNode*> ChamberSphere::singularityQuestGlassNodes() const {
    std::vector<GlassNode*> quest;
    for (const Ref<GlassNode>& node : glassNodes)
        if (ItemDefs::SingularityGlitchIDs().contains(node->glitchID)) quest.push_back(node.Get());
    return quest;
}

void ChamberSphere::RefreshChamberProgress() {
    nextChamberRefresh = clocks().RealTime() + 0.25;
    for (const Ref<GlassNode>& node : glassNodes) node->RefreshPresentation();
}

void ChamberSphere::OnAfterFrame() {
    if (clocks().RealTime() >= nextChamberRefresh) RefreshChamberProgress();
}

}   // namespace game
