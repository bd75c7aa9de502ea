#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
}

namespace game {

class GameView;
class MoneyGardenPrize;
class MoneyTapSpawner;

// The garden of the event about money: a round hall, in whose middle the player stands between the machines and the
// prize. Its line "money_room" is told in docs/events.md.
class MoneyGardenCustom final : public engine::Component {
public:
    inline static engine::Ref<MoneyGardenCustom> instance;

    std::vector<engine::Ref<MoneyTapSpawner>> tappers;
    engine::Ref<MoneyGardenPrize> prize;

    void OnBeforeGardenInit(GameView& view);
    void Spark(const engine::Vector3& place) const;                                        // shows a coin being pushed
    void ShowRefusal(const engine::Vector3& place, const engine::Vector3& normal) const;   // marks a tap without effect

private:
    engine::ParticleSystem *moneySpark = nullptr, *refusal = nullptr;
};

}   // namespace game
