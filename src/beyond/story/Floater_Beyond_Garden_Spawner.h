#pragma once

#include "beyond/sky/rules/OrbitalElements.h"
#include "engine/scene/Component.h"

namespace game {

class FlyingPrizeView;
class GardenObject;

// Now and then puts a golden asteroid on an orbit in the solar garden. It stays until it is caught, and meanwhile no
// other comes.
class Floater_Beyond_Garden_Spawner final : public engine::Component {
public:
    struct OrbitCandidate {
        float weight = 1;
        std::string requireItemId;         // "" for an orbit that is always there
        OrbitalElements orbitalElements;   // around the Sun, in gigametres and days
    };
    static std::vector<OrbitCandidate> OrbitsOfTheGame();
    static bool IsTechUnlocked(const std::string& id);   // the item exists and is owned
    // Picks by weight among the orbits whose item is owned; null if there is none.
    static const OrbitCandidate* Pick(const std::vector<OrbitCandidate>& candidates);

    float minTimeSpawn = 150, maxTimeSpawn = 300;
    std::vector<OrbitCandidate> candidates = OrbitsOfTheGame();
    engine::Ref<FlyingPrizeView> reward;

    void SpawnReward();

    void OnStart() override { WaitAnew(); }
    void OnFrame() override;

private:
    void WaitAnew();
    void Label();
    void Catch();
    void Remove();

    double untilNext = 0;
    engine::Ref<engine::SceneObject> orbit;
    engine::Ref<GardenObject> body;
};

}   // namespace game
