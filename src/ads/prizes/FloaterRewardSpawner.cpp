#include "ads/prizes/FloaterRewardSpawner.h"

#include "core/GameController.h"
#include "engine/canvas/Pointers.h"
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

Vector2 PlaceOutside(const Rect& seen, float unit) {
    Random& dice = engine::random();
    Vector2 place(dice.Range(double(seen.min.x), double(seen.max.x)),
                  dice.Range(double(seen.min.y), double(seen.max.y)));
    float beyond = unit * float(dice.Range(5.0, 8.0));
    int side = dice.Range(0, 4), axis = side / 2;
    place[axis] = side % 2 == 0 ? seen.min[axis] - beyond : seen.max[axis] + beyond;
    return place;
}

// Whether the open card covers a prize at this place, and takes its clicks.
bool IsBehindCard(const Vector3& place) {
    const Camera* camera = Camera::Main();
    Rect free = ui().hud ? ui().hud->WorldArea() : Rect();
    if (!camera || free.IsEmpty()) return false;
    Vector2 onScreen(camera->WorldToScreen(place));
    return !free.Contains(onScreen) && pointers().Pick(onScreen).isOnCanvas;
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
    Vector3 start(PlaceOutside(seen, unit), zDepth);
    speed = unit * float(engine::random().Range(4, 8));
    Vector2 aside(engine::random().Range(-0.025, 0.025), engine::random().Range(-0.025, 0.025));
    // The prize crosses the middle of the area that no panel and no card covers, and leaves the picture again.
    Rect free = ui().hud ? ui().hud->WorldArea() : Rect();
    Rect sky = free.IsEmpty() ? seen : GetCameraBounds(*camera, free, zDepth);
    rewardHeading = Vector3(sky.Center() + aside * seen.Size(), zDepth);
    Vector3 course = rewardHeading - start;
    target = rewardHeading + std::max(1.5f, glm::length(seen.Size()) / glm::length(course)) * course;

    reward = flying.Make(object());
    reward->SetWorldPosition(start);
    if (align) reward->SetWorldRotation(glm::angleAxis(std::atan2(course.y, course.x), Z_AXIS));
}

void Floater_Reward_Spawner::Fly(float seconds) {
    constexpr float HASTE_BEHIND_CARD = 12;   // the player must not lose sight of the prize for long
    Vector3 place = reward->WorldPosition(), way = target - place;
    if (IsBehindCard(place)) seconds *= HASTE_BEHIND_CARD;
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
