#pragma once

#include "engine/base/Lasting.h"
#include "engine/scene/Component.h"

namespace game {

class Swim;

// Lets a shark, a child of `pivot`, circle the place of `circle`.
Swim& MakeCircle(engine::SceneObject& circle, engine::SceneObject& pivot, engine::SceneObject& shark, float radius);

// The shark that hunts: now and then it leaves its circle, shakes a fish and swims back. The fish comes to no harm.
class Shark_Attack final : public engine::Component {
public:
    static constexpr float SPEED = 8;   // in units a second

    // All fish that the spawners have made. Entries may be null.
    inline static engine::Lasting<std::vector<engine::Ref<engine::SceneObject>>> fishList;

    engine::Ref<Swim> swim;   // the shark's circling, which rests during a hunt

    void OnEnable() override { StartRoutine(AttackFish()); }
    void OnDisable() override { StopRoutines(); }

private:
    struct Hunt;

    engine::Routine AttackFish();
    engine::Routine Catch(engine::Ref<engine::SceneObject> fish);
    engine::Routine DashTo(engine::Ref<engine::SceneObject> goal);
    engine::Routine Shake();
};

}   // namespace game
