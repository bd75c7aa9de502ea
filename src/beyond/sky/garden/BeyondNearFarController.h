#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class GameStateManager;
class ITruePosition;
class SolarGardenObject;
class SolarRegistry;

// Says which level of stars and of line art the garden shows around a body. When the camera is far from it, it hands
// over to the controller of something larger: a planet to its star, the star to its galaxy.
class BeyondNearFarController final : public engine::Component {
public:
    engine::Ref<BeyondNearFarController> farParentController;
    bool isExpectedRoot = false;   // it is meant to have none
    bool isDefault = false;        // serves bodies that have no controller above them
    double farDistance = 0;        // with 0 or less it is never far
    int showStarsLevel = -1, showLineLevel = -1;
    // It takes over from a smaller one only once this instruction is met.
    engine::Ref<GameStateManager> unlockCondition;
    int whichUnlockInstruction = 0;

    static void RunUpdate(SolarRegistry& registry, SolarGardenObject& focus);
    BeyondNearFarController& ResolveFarnessController(double distance);
    bool IsNear(double distance) const { return farDistance <= 0 || distance < farDistance; }
    bool IsUnlocked() const;

    void OnCreate() override;

private:
    void ApplyFarness();

    engine::Ref<ITruePosition> location;
};

}   // namespace game
