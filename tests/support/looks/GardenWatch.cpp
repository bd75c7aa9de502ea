/*
 * Gathers over many looks how the figures in a garden stand and move, and judges the sums at the
 * end. The last place is kept for each figure, but the sums for each kind, so one odd moment of
 * one animal weighs little.
 */
#include "support/looks/GardenWatch.h"

#include <gtest/gtest.h>

#include "engine/figures/Figure.h"
#include "engine/scene/SceneObject.h"
#include "tree/gardens/building/Scenery.h"
#include "tree/gardens/building/Terrain.h"
#include "tree/gardens/life/Roaming.h"

namespace game {

using namespace engine;

void GardenWatch::Look(const Figures& figures) {
    const Scenery& scenery = *garden.GetInChildren<Scenery>();
    for (const auto& [name, figure] : figures) {
        Kind& kind = kinds[name];
        Vector3 place = figure->object().WorldPosition();
        // Has to be asked before the next line, which enters the figure.
        bool isNew = !places.contains(figure);
        // A new figure is entered with its present place, so its first way is zero. For a known
        // one, this is the step since the last look.
        Vector3 way = place - std::exchange(places.try_emplace(figure, place).first->second, place);
        way.y = 0;
        // Figures face along their own z axis: steps forward add to the sum, steps backward take
        // from it, and steps sideways count nothing.
        kind.ahead += glm::dot(way, figure->object().WorldRotation() * Vector3(0, 0, 1));
        Vector3 middle = Vector3(figure->object().WorldMatrix() * Vector4(figure->Bounds().Center(), 1)) -
                         scenery.object().WorldPosition();
        kind.inGround += scenery.terrain->HeightAt({middle.x, middle.z}) > middle.y;
        ++kind.looks;
        const auto* stroller = figure->object().GetInParents<Stroller>();
        if (!isNew || !stroller) continue;
        Vector3 start = stroller->object().Position();
        EXPECT_LE(glm::distance(Vector2(start.x, start.z), stroller->home), stroller->reach)
            << name << " leaves the place where it stands";
    }
}

void GardenWatch::ExpectAllWell(std::string_view nameOfGarden) const {
    constexpr float FIRST_STEPS = 0.1f;   // with these, an animal turns
    // The division is one of whole numbers: 25 looks allow 2 in the ground, and fewer than 10
    // allow none.
    for (const auto& [name, kind] : kinds) {
        // What drifts may touch it now and then.
        EXPECT_LE(kind.inGround, kind.looks / 10) << name << " is often in the ground of the garden " << nameOfGarden;
        EXPECT_GT(kind.ahead, -FIRST_STEPS)
            << name << " went " << -kind.ahead << " backwards in the garden " << nameOfGarden;
    }
}

}   // namespace game
