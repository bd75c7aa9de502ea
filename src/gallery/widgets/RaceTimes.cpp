/*
 * The player's final time is looked up among the statistics and shown both as a row and as a line.
 * The line's fixed step does the polling: when its points change, it marks itself for redrawing
 * and has the row refreshed too. Without a login neither of them changes.
 */
#include "gallery/widgets/RaceTimes.h"

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "events/rules/EventReports.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "social/boards/RankList.h"
#include "text/LocalizedUiText.h"

namespace game {

using namespace engine;

namespace {

constexpr int LAST_COLUMN = 10;

// Null while the race goes on.
const StatisticValue* FinalTime() {
    const StatisticValue* time = PlayerStatistics::FindStatByName(PlayerStatistics::STAT_MISSION_FINAL);
    return time && time->Value != EventReports::NO_VALUE ? time : nullptr;
}

}   // namespace

void LeadboardView::GetCurrentMissionTimes() {
    if (!BackendGateway::IsClientLoggedIn()) return;
    if (!row) row = RankRow::AddTo(object());
    row->object().SetActive(FinalTime());
    if (FinalTime())
        row->Show(
            RankRowData::SetupEventMissionTimes(LAST_COLUMN - 1, LocalizedUiText::Get("l_final"), FinalTime()->Value));
}

void UILineRenderer::OnFixedStep() {
    if (!BackendGateway::IsClientLoggedIn()) return;
    std::vector<Vector2> line = {{0, 0}};
    // A time of 40 gives the points (0, 0) and (10, -40). Without a time a single point is left,
    // which Draw() skips.
    if (FinalTime()) line.emplace_back(LAST_COLUMN, -float(FinalTime()->Value));
    if (line == points) return;
    points = std::move(line);
    MarkChanged();
    if (missionTimes) missionTimes->GetCurrentMissionTimes();
}

// The ends of the band are cut at 45 degrees.
std::shared_ptr<Mesh> UILineRenderer::MakeMesh() const {
    auto mesh = std::make_shared<Mesh>();
    if (points.size() < 2) return mesh;
    Vector2 unit = rect().Size() / Vector2(gridSize);
    for (size_t i = 0; i < points.size(); ++i) {
        // The last point has no segment after it and takes the one before: with two points, both
        // use segment 0.
        size_t segment = std::min(i, points.size() - 2);
        Vector2 way = points[segment + 1] - points[segment];
        float angle = std::atan2(way.y, way.x) + glm::radians(45.f);
        Vector2 half = Vector2(std::cos(angle), std::sin(angle)) * thickness / 2.f;
        for (Vector2 corner : {unit * points[i] - half, unit * points[i] + half})
            mesh->Add({.position = {corner, 0}, .color = GetColor().Packed()});
    }
    // Two points give the corners 0 to 3, so the loop runs once and fills the band with the
    // triangles 0, 1, 3 and 3, 2, 0.
    for (uint32_t k = 0; k + 2 < mesh->vertices.size(); k += 2) {
        mesh->AddTriangle(k, k + 1, k + 3);
        mesh->AddTriangle(k + 3, k + 2, k);
    }
    mesh->MarkChanged();
    return mesh;
}

void UILineRenderer::Draw(Painter& painter) {
    if (points.size() >= 2) painter.Add(MakeMesh(), Material::Find("flat"));
}

}   // namespace game
