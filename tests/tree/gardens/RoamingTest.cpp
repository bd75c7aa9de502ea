#include "engine/figures/Figure.h"
#include "support/Stage.h"
#include "tree/gardens/building/Terrain.h"
#include "tree/gardens/life/Roaming.h"

using namespace engine;

namespace game {
namespace {

using Strolls = Stage;

TEST_F(Strolls, LeadNoAnimalThroughAnother) {
    auto meadow = std::make_shared<Terrain>();
    std::vector<SceneObject*> foxes;
    for (float x : {-1.5f, 1.5f}) {
        SceneObject& fox = *foxes.emplace_back(&scene.Add("fox"));
        fox.SetPosition({x, 0, 0});
        AddFigure(fox, "model/foxTree");
        fox.Add<Stroller>([&](Stroller& stroller) {
            stroller.terrain = meadow;
            stroller.reach = 2;   // around the same home
        });
    }
    float way = 0, nearest = 9;
    for (int i = 0; i < 1000; ++i) {
        Vector3 before = foxes[0]->Position();
        Pass(0.1, 0.1);
        way += glm::distance(before, foxes[0]->Position());
        nearest = std::min(nearest, glm::distance(foxes[0]->Position(), foxes[1]->Position()));
    }
    EXPECT_GT(nearest, 0.6);
    EXPECT_GT(way, 5) << "they still get about";
}

}   // namespace
}   // namespace game
