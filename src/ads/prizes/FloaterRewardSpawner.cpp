#include "ads/prizes/FloaterRewardSpawner.h"

#include "core/GameController.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

// The prize's speed and its distance from the edge count in parts of the picture's height, so that it takes about as
// long to cross at every zoom.
constexpr float UNITS_OF_A_PICTURE = 100;

Rect GetCameraBounds(const Camera& camera, const Rect& picture, float depth) {
    float distance = depth - camera.object().WorldPosition().z;
    return {Vector2(camera.ScreenToWorld({picture.min, distance})),
            Vector2(camera.ScreenToWorld({picture.max, distance}))};
}

// The part of the picture that no panel and no card covers, in the plane of the prize.
Rect FreeSky(const Camera& camera, float depth) {
    Rect free = ui().hud ? ui().hud->WorldArea() : Rect();
    return GetCameraBounds(camera, free.IsEmpty() ? Rect{{0, 0}, camera.PictureSize()} : free, depth);
}

// A prize comes and leaves by two opposite sides at which nothing covers it.
Vector2 PlaceOutside(const Rect& seen, const Rect& free, float unit) {
    Random& dice = engine::random();
    Vector2 place(dice.Range(double(free.min.x), double(free.max.x)),
                  dice.Range(double(free.min.y), double(free.max.y)));
    auto isOpen = [&](int axis) { return free.Size()[axis] > 0.99f * seen.Size()[axis]; };
    int side = dice.Range(0, 4), axis = isOpen(side / 2) ? side / 2 : 1 - side / 2;
    float beyond = unit * float(dice.Range(5.0, 8.0));
    place[axis] = side % 2 == 0 ? seen.min[axis] - beyond : seen.max[axis] + beyond;
    return place;
}

// The player may move the tree or open a panel while a prize flies. Then the edge of what would cover it takes it
// along.
Vector3 KeptFree(Vector3 place) {
    constexpr float REACH = 0.09f;   // half the size of a prize, as a part of the free area's shorter side
    const Camera* camera = Camera::Main();
    if (!camera) return place;
    Rect seen = GetCameraBounds(*camera, {{0, 0}, camera->PictureSize()}, place.z), free = FreeSky(*camera, place.z);
    float reach = REACH * std::min(free.Width(), free.Height()), hair = 0.01f * seen.Height();
    for (int axis : {0, 1}) {
        if (free.min[axis] > seen.min[axis] + hair) place[axis] = std::max(place[axis], free.min[axis] + reach);
        if (free.max[axis] < seen.max[axis] - hair) place[axis] = std::min(place[axis], free.max[axis] - reach);
    }
    return place;
}

}   // namespace

void Floater_Reward_Spawner::DrawWait() { timeLeft = engine::random().Range(minTimeSpawn, maxTimeSpawn); }

void Floater_Reward_Spawner::OnFrame() {
    // Behind a panel the prize would fly by unseen.
    if (!flying || (isRunning && !isRunning()) || UIBasePanel::HasActivePanels()) return;
    if (reward) return Fly(float(clocks().DeltaTime()));
    if (GameController::currentViewID != GameViewID::TREE) return;
    timeLeft -= clocks().DeltaTime();
    if (timeLeft > 0) return;
    DrawWait();
    SpawnReward();
}

void Floater_Reward_Spawner::SpawnReward() {
    const Camera* camera = Camera::Main();
    if (!camera || !flying) return;
    DestroyReward();
    Rect seen = GetCameraBounds(*camera, {{0, 0}, camera->PictureSize()}, zDepth);
    float unit = seen.Size().y / UNITS_OF_A_PICTURE;
    Rect free = FreeSky(*camera, zDepth);
    onCourse = Vector3(PlaceOutside(seen, free, unit), zDepth);
    speed = unit * float(engine::random().Range(4, 8));
    Vector2 aside(engine::random().Range(-0.025, 0.025), engine::random().Range(-0.025, 0.025));
    // The prize crosses the middle of what is free, and leaves the picture again.
    rewardHeading = Vector3(free.Center() + aside * seen.Size(), zDepth);
    Vector3 course = rewardHeading - onCourse;
    target = rewardHeading + std::max(1.5f, glm::length(seen.Size()) / glm::length(course)) * course;

    reward = flying.Make(object());
    reward->SetWorldPosition(onCourse);
    if (align) reward->SetWorldRotation(glm::angleAxis(std::atan2(course.y, course.x), Z_AXIS));
}

void Floater_Reward_Spawner::Fly(float seconds) {
    Vector3 way = target - onCourse;
    if (glm::length(way) <= speed * seconds) return DestroyReward();
    onCourse += glm::normalize(way) * speed * seconds;
    Vector3 place = KeptFree(onCourse);
    reward->SetWorldPosition(place);
    if (slerping && place != rewardHeading)
        reward->SetRotation(glm::slerp(reward->Rotation(), LookRotation(place - rewardHeading), seconds));
}

void Floater_Reward_Spawner::DestroyReward() {
    if (reward) std::exchange(reward, nullptr)->Destroy();
}

}   // namespace game
