#include "boosts/prizes/FloaterRewardSpawner.h"

#include "core/GameController.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"

using namespace engine;

namespace game {

namespace {

// The prize's speed and its distance from the edge count in parts of the picture's height, so that it takes about as
// long to cross at every zoom.
constexpr float UNITS_OF_A_PICTURE = 100;

// The part of the prize's plane that is in the picture.
Rect GetCameraBounds(const Camera& camera, float depth) {
    float distance = depth - camera.object().WorldPosition().z;
    return {Vector2(camera.ScreenToWorld({0, 0, distance})),
            Vector2(camera.ScreenToWorld({camera.PictureSize(), distance}))};
}

// A place outside the picture, beyond one of its four sides.
Vector2 PlaceOutside(const Rect& seen, float unit) {
    Random& dice = engine::random();
    Vector2 place(dice.Range(double(seen.min.x), double(seen.max.x)),
                  dice.Range(double(seen.min.y), double(seen.max.y)));
    int side = dice.Range(0, 4), axis = side / 2;
    float beyond = unit * float(dice.Range(5.0, 8.0));
    place[axis] = side % 2 == 0 ? seen.min[axis] - beyond : seen.max[axis] + beyond;
    return place;
}

}   // namespace

void Floater_Reward_Spawner::DrawWait() { timeLeft = engine::random().Range(minTimeSpawn, maxTimeSpawn); }

void Floater_Reward_Spawner::OnFrame() {
    if (!flying || (isRunning && !isRunning())) return;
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
    Rect seen = GetCameraBounds(*camera, zDepth);
    float unit = seen.Size().y / UNITS_OF_A_PICTURE;
    Vector3 start(PlaceOutside(seen, unit), zDepth);
    speed = unit * float(engine::random().Range(4, 8));
    Vector2 aside(engine::random().Range(-0.025, 0.025), engine::random().Range(-0.025, 0.025));
    rewardHeading = Vector3(seen.Center() + aside * seen.Size(), zDepth);
    Vector3 course = rewardHeading - start;
    target = rewardHeading + 1.5f * course;

    reward = flying.Make(object());
    reward->SetWorldPosition(start);
    if (align) reward->SetWorldRotation(glm::angleAxis(std::atan2(course.y, course.x), Z_AXIS));
}

void Floater_Reward_Spawner::Fly(float seconds) {
    Vector3 place = reward->WorldPosition(), way = target - place;
    if (glm::length(way) <= speed * seconds) return DestroyReward();
    place += glm::normalize(way) * speed * seconds;
    reward->SetWorldPosition(place);
    if (slerping && place != rewardHeading)
        reward->SetRotation(glm::slerp(reward->Rotation(), LookRotation(place - rewardHeading), seconds));
}

void Floater_Reward_Spawner::DestroyReward() {
    if (reward) std::exchange(reward, nullptr)->Destroy();
}

}   // namespace game
