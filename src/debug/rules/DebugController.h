#pragma once

#include "engine/base/Lasting.h"
#include "engine/base/Ref.h"

namespace engine {
class SceneObject;
}

namespace game {

// Says who may use the debug tools, and knows the objects that only they show. The menu itself is DebugMenu.
class DebugController {
public:
    // -- The ways in: the setting "mode DEBUG", the override, and the setting "debug_devices"

    static bool CheckDebugMode();
    // The device's id, and that of a platform's account, which this platform doesn't have.
    static std::pair<std::string, std::string> GetUniqueIdentifier();
    static void CheckDebug();   // whoever is allowed gets the override
    static void EnableZurDebugOverride();
    // Restarts the game and refuses the override from now on. One that is on stays on.
    static void TurnOffDebug();

    // -- Objects that are shown and hidden together

    inline static engine::Lasting<std::vector<engine::Ref<engine::SceneObject>>> debugObjects;
    inline static engine::Lasting<bool> debugActive = false;

    static void Clean() { debugObjects->clear(); }
    static void ToggleDebugObjects() { ShowDebugObjects(!debugActive); }

    // --- Called by nobody today

    static void FindAndHideDebugObjects() { ShowDebugObjects(false); }
    static void FindAndShowDebugObjects() { ShowDebugObjects(true); }

private:
    static void ShowDebugObjects(bool shown);
};

}   // namespace game
