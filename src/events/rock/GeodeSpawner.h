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
        std::string id;    // the id of the geode's item
        size_t currency;   // the currency that a tap on the geode earns
        ShellLook look;
    };
    std::vector<Rock> rocks;      // in the order in which they are bought
    bool forceCutscene = false;   // any new generator shows the first geode, with a card instead of the garden
    float yRot = 0;
    engine::Ref<RockEventGeode> activeRock;

    void Init();
    RockEventGeode& Spawn(const Rock& rock, double dur);   // the geode falls for `dur` seconds
    void SpawnRandom(double dur);
    void OnGeodeOpened() { SpawnRandom(1); }

private:
    void OnFirstBought(ItemInfo& item);
};

}   // namespace game
