#include "core/GameScene.h"
#include "engine/render/Camera.h"
#include "items/ItemInfo.h"
#include "items/ItemRegistration.h"
#include "research/card/PredictionMatrixUnit.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

// A research unit in each of its states, as a card and as a row. Both can be pressed; nothing is saved.
//
//     deep-time --scene "gallery research" --shot research.png
namespace game {

namespace {

// Lets research go on as if the main simulation ran, for as long as the scene stands.
struct Laboratory final : Component {
    void Equip() {
        using enum PredictionMatrixUnitType;
        ItemInfo::Clean();
        RegisterItems(SimulationOrigin::MainSimulation);
        GameScene::SetSimulation(SimulationOrigin::MainSimulation);
        PredictionMatrixResearchManager::playsWithoutFrames = true;
        for (auto [unit, level, refinements] :
             {std::tuple{Entropy, 3, 0}, {Ideas, 12, 1}, {SimSpeed, 30, 2}, {Knowledge, 100, 9}})
            PredictionMatrixResearchManager::SetLevel(unit, level, refinements);
        research().TryStartResearch(Ideas);
        research().AdvanceActiveResearch(40);
    }
    void OnFrame() override { research().Update(); }
    void OnDestroy() override {
        PredictionMatrixResearchManager::playsWithoutFrames = false;
        GameScene::InvalidateSimulation();
    }
};

void BuildResearchGallery(Scene& scene) {
    using enum PredictionMatrixUnitType;
    scene.Add("camera").Add<Camera>();
    scene.Add("laboratory").Add<Laboratory>([](Laboratory& laboratory) { laboratory.Equip(); });
    SceneObject& grid = AddRect(BuildUI(scene).GetPanelContainer(), "units").Fill(Margins::All(12)).object();
    GridLayout& layout = grid.Add<GridLayout>();
    layout.SetCellSize({330, PredictionMatrixUnit::HEIGHT});
    layout.SetSpacing(12);
    layout.SetAlignment(CENTER);
    for (auto form : {PredictionMatrixUnit::Form::Card, PredictionMatrixUnit::Form::Row})
        for (auto unit : {Entropy, Ideas, SimSpeed, Knowledge}) PredictionMatrixUnit::AddTo(grid, unit, form);
}

const RegisterScene researchGallery("gallery research", BuildResearchGallery);

}   // namespace

}   // namespace game
