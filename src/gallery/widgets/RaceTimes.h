#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/render/Mesh.h"

namespace game {

class RankRow;

// The player's final time in the race through an event, as a row. The row is empty until the player has such a time.
class LeadboardView final : public engine::Component {
public:
    void GetCurrentMissionTimes();

    engine::Ref<RankRow> row;
};

// Draws the final time as a line from the lower left corner of a grid. No panel has such a line yet.
class UILineRenderer final : public engine::Graphic {
public:
    glm::ivec2 gridSize{10, 100};
    float thickness = 10;
    std::vector<engine::Vector2> points;   // in units of the grid
    engine::Ref<LeadboardView> missionTimes;

    std::shared_ptr<engine::Mesh> MakeMesh() const;   // the mesh has two corners for each point

    void OnStart() override { rect().SetPivot(engine::BOTTOM_LEFT); }
    void Draw(engine::Painter& painter) override;
    void OnFixedStep() override;
};

}   // namespace game
