#include "tree/gardens/pieces/SharkAttack.h"

#include "engine/base/Random.h"
#include "engine/motion/Turns.h"
#include "engine/scene/SceneObject.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "presentation/effects/FrameTime.h"
#include "presentation/effects/motion/Movers.h"

using namespace engine;

namespace game {

Swim& MakeCircle(SceneObject& circle, SceneObject& pivot, SceneObject& shark, float radius) {
    constexpr float CRUISING = 1.3f;   // in units a second
    Swim& swim = circle.Add<Swim>();
    swim.pivot = pivot;
    swim.shark = shark;
    swim.pivotDistance = radius;
    swim.rotSpeed = glm::degrees(CRUISING / radius) * float(engine::random().Range(0.8, 1.2));
    swim.bobHeight = 0.3f;
    swim.bobSpeed = float(engine::random().Range(0.5, 0.9));
    shark.SetPosition({-radius, 0, 0});
    shark.SetRotation(Euler({0, 180, 0}));   // as it will swim: a reveal takes its place before the first stroke
    return swim;
}

// Takes the shark from its circle for a hunt. The end of the hunt gives back circle and fish, and removes the anchor.
struct Shark_Attack::Hunt {
    Hunt(Shark_Attack& shark, Ref<SceneObject> prey) : swim(shark.swim), fish(std::move(prey)) {
        anchor = swim->object().AddChild("anchor");
        anchor->SetWorldPosition(shark.object().WorldPosition());
        swim->SetEnabled(false);
    }
    Hunt(const Hunt&) = delete;
    ~Hunt() {
        if (anchor) anchor->Destroy();
        if (swim) swim->SetEnabled(true);
        if (fish) fish->SetActive(true);
    }

    Ref<Swim> swim;
    Ref<SceneObject> fish, anchor;
};

Routine Shark_Attack::AttackFish() {
    co_await Duration::Seconds(engine::random().Range(5.0, 10.0));
    while (swim) {
        std::erase_if(*fishList, [](const Ref<SceneObject>& fish) { return !fish; });
        if ("item_fish"_item->OwnsAnyAmountOf() && !fishList->empty()) co_await Catch(engine::random().Pick(*fishList));
        co_await 5_s;
    }
}

Routine Shark_Attack::Catch(Ref<SceneObject> fish) {
    Hunt hunt(*this, fish);
    co_await DashTo(fish);
    if (fish) {
        fish->SetActive(false);
        co_await Shake();
    }
    co_await DashTo(hunt.anchor);
}

// Within a unit of the goal, the shark is there at once.
Routine Shark_Attack::DashTo(Ref<SceneObject> goal) {
    while (goal) {
        Vector3 way = goal->WorldPosition() - object().WorldPosition();
        if (glm::length(way) < 1) co_return object().SetWorldPosition(goal->WorldPosition());
        float step = std::min(SPEED * FrameTime::Scaled(), glm::length(way));
        object().SetWorldPosition(object().WorldPosition() + DirectionOf(way) * step);
        object().SetWorldRotation(LookRotation(way));
        co_await NextFrame();
    }
}

Routine Shark_Attack::Shake() {
    Quaternion ahead = object().Rotation();
    for (float seconds = 0; seconds < 1; seconds += FrameTime::Scaled()) {
        object().SetRotation(ahead * Euler({0, 22 * std::sin(seconds * 28) * (1 - seconds), 0}));
        co_await NextFrame();
    }
}

}   // namespace game
