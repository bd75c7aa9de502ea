/*
 * Moves creatures through a garden in two ways. A Stroller alternates between standing still and
 * walking to a random point near its home, and rests again once it arrives or finds another in its
 * way. A GardenPath finds the garden objects below it, gives each a progress counted in path
 * lengths, and on each update adds to that progress before it turns it into a place and a
 * direction.
 */
#include "tree/gardens/life/Roaming.h"

#include "engine/base/RandomPlaces.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "presentation/effects/FrameTime.h"
#include "tree/gardens/building/GroundTools.h"
#include "tree/gardens/building/Terrain.h"
#include "tree/gardens/life/GardenObject.h"

using namespace engine;

namespace game {

// Only a step that brings the two closer counts, so a pair that already overlaps can still part.
// With girths of 0.5 each and a distance of 0.8, a step to 0.79 is refused and one to 0.81 is
// allowed.
bool Stroller::WalksIntoAnother(Vector2 next) const {
    return std::ranges::any_of(awake, [&](const Stroller* other) {
        if (other == this || other->terrain != terrain) return false;
        float distance = glm::distance(next, other->Place());
        return distance < girth + other->girth && distance < glm::distance(Place(), other->Place());
    });
}

void Stroller::Rest() {
    restLeft = float(engine::random().Range(1.0, 6.0));
    goal = home + RandomWithinOne<Vector2>() * reach;
    isWalking = false;
    auto* figure = object().GetInChildren<Figure>();
    if (!figure) return;
    figure->SetPace(0);
    Vector3 size = figure->Bounds().Size() * glm::length(Vector3(figure->object().WorldMatrix()[0]));
    // The mean of width and depth is the diameter, and half of that the radius: 2 by 1 gives 0.75.
    girth = (size.x + size.z) / 4;
}

void Stroller::OnFrame() {
    float seconds = FrameTime::Scaled();
    if (restLeft > 0) {
        // Being selected only prolongs a rest. A stroller that is already walking goes on to its
        // goal first.
        if (GardenObject::selected && &GardenObject::selected->object() == &object()) return;
        restLeft -= seconds;
        return;
    }
    Vector2 way = goal - Place();
    // This also keeps a way of length zero from being normalized below.
    if (glm::length(way) <= speed * seconds) return Rest();
    Vector2 next = Place() + glm::normalize(way) * speed * seconds;
    if (WalksIntoAnother(next)) return Rest();
    if (!std::exchange(isWalking, true)) {
        if (auto* figure = object().GetInChildren<Figure>()) figure->SetPace(1);
    }
    object().SetPosition(terrain->PointAt(next));
    // The exponential makes turning independent of the frame rate: one frame of 0.1 s covers 39%
    // of the turn, and so do two of 0.05 s.
    object().SetRotation(glm::slerp(object().Rotation(), LookRotation({way.x, 0, way.y}), 1 - std::exp(-5 * seconds)));
}

// -- Paths

void GardenPath::Init() {
    SetStartPositions();
    initialized = true;
}

void GardenPath::SetStartPositions() {
    std::vector<GardenObject*> found = object().GetAllInChildren<GardenObject>(Inactive::Include);
    if (reverseFollowerOrder) std::ranges::reverse(found);
    followers.assign(found.begin(), found.end());
    // With the default spacing, index 0 starts exactly at `startingProgress`, and index 2 between
    // 0.1 and 0.2 beyond it.
    for (size_t index = 0; index < found.size(); ++index)
        found[index]->moveProgress =
            startingProgress + float(engine::random().Range(minSpacing, maxSpacing) * double(index));
}

void GardenPath::TestStartPositions() {
    SetStartPositions();
    for (const Ref<GardenObject>& follower : followers) Place(*follower, false);
}

void GardenPath::OnFrame() { Advance(FrameTime::Scaled() / loopDuration); }

void GardenPath::Advance(float progress) {
    if (!initialized) Init();
    for (const Ref<GardenObject>& follower : followers) {
        if (!follower || !(updateInactiveFollowers || follower->IsActive())) continue;
        follower->moveProgress += progress;
        // The whole way there and back counts 2. Beginning again at 0 keeps the progress small: a large number would
        // lose the small steps of single frames.
        if (endOfPathInstruction != PathEnd::Stop) follower->moveProgress = std::fmod(follower->moveProgress, 2.f);
        Place(*follower, lockZRotation);
    }
}

void GardenPath::Place(GardenObject& follower, bool isLevel) const {
    // The distance may exceed the path's length: progress 1.5 on a path of 40 gives 60, which the
    // end instruction resolves.
    float distance = follower.moveProgress * pathCreator.Length();
    Vector3 way = pathCreator.DirectionAt(distance, endOfPathInstruction);
    if (isLevel) way.y = 0;
    Vector4 point(pathCreator.PointAt(distance, endOfPathInstruction), 1);
    follower.object().SetWorldPosition(Vector3(object().WorldMatrix() * point));
    follower.object().SetWorldRotation(object().WorldRotation() * LookRotation(way));
}

void GardenPath::DropToGround() {
    constexpr float OUT_OF_THE_WAY = 999;
    GroundProbe ground(scene());
    std::vector<Vector3> points = pathCreator.ControlPoints();
    for (Vector3& point : points) {
        std::optional<Vector3> hit = ground.Below(Vector3(object().WorldMatrix() * Vector4(point, 1)));
        // The hit is in world space, but control points are kept in the path's own space.
        if (hit) point = Vector3(glm::inverse(object().WorldMatrix()) * Vector4(*hit, 1));
        else point.y = OUT_OF_THE_WAY;
    }
    pathCreator = Path::Bezier(std::move(points));
}

}   // namespace game
