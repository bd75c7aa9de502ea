#pragma once

#include "engine/scene/Component.h"
#include "rewards/boxes/BreakingShell.h"

namespace game {

class ItemInfo;
class RockEventGeode;

// One geode at a time floats in the garden, of a kind that the player has. When it is opened, the next one falls.
class LteSpawnController_Rock final : public engine::Component {
public:
    struct Rock {
        std::string id;    // of its item
        size_t currency;   // that a tap on it earns
        ShellLook look;
    };
    std::vector<Rock> rocks;      // in the order in which they are bought
    bool forceCutscene = false;   // any new generator shows the first geode, with a card instead of the garden
    float yRot = 0;
    engine::Ref<RockEventGeode> activeRock;

    void Init();
    RockEventGeode& Spawn(const Rock& rock, double dur);   // it falls for so many seconds
    void SpawnRandom(double dur);
    void OnGeodeOpened() { SpawnRandom(1); }

private:
    void OnFirstBought(ItemInfo& item);
};

}   // namespace game
