#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class GameStateManager;
class ITruePosition;
class SolarGardenObject;
class SolarRegistry;

// Decides which level of stars and of line art the garden shows around a body. When the camera is far from the body,
// the controller of something larger decides instead: for a planet its star, for a star its galaxy.
class BeyondNearFarController final : public engine::Component {
public:
    engine::Ref<BeyondNearFarController> farParentController;
    bool isExpectedRoot = false;   // the missing farParentController is no mistake
    bool isDefault = false;        // serves bodies that have no controller above them
    double farDistance = 0;        // 0 or less: the camera is never far
    int showStarsLevel = -1, showLineLevel = -1;
    // The controllers of smaller bodies hand over to this one only once the instruction is met.
    engine::Ref<GameStateManager> unlockCondition;
    int whichUnlockInstruction = 0;
    std::map<const engine::SceneObject*, engine::Ref<engine::SceneObject>> objectToBracketDict;

    static void RunUpdate(SolarRegistry& registry, SolarGardenObject& focus);
    BeyondNearFarController& ResolveFarnessController(double distance);
    bool IsNear(double distance) const { return farDistance <= 0 || distance < farDistance; }
    bool IsUnlocked() const;

    void OnCreate() override;

    // --- Called by nobody today

    void ProcessObject(engine::SceneObject& object, bool bShow) const;   // shows or hides it with its bracket

private:
    void ApplyFarness();

    engine::Ref<ITruePosition> location;
};

}   // namespace game
