#pragma once

#include "core/GameController.h"
#include "engine/base/Lock.h"
#include "engine/scene/Component.h"

namespace game {

// Covers the screen while one scene goes and the next one comes. The game stands still meanwhile, and runs again at the
// end, whatever happened.
class TransitionUI final : public engine::Component {
public:
    struct Options {
        std::string subTextStr{};       // below the heading
        bool waitForComplete = false;   // the screen stays until the main simulation can be looked at
        std::string heading{};          // instead of the scene's own
        bool invertColors = false, hideIcon = false;
    };

    // Goes to a scene, or to one of the names that stand for the main simulation after a reset: "reality" and
    // "legacy_protocol". One that can't be loaded leads to the main simulation. False while another change is on its
    // way: there is only one at a time.
    static bool Load(const std::string& sceneName, const Options& options);
    static bool Load(const std::string& sceneName) { return Load(sceneName, Options()); }
    // Loads a scene without showing anything of the transition: the player sees the new scene once it is ready.
    static bool ReloadWithoutPresentation(const std::string& sceneName);

    // Held from the moment the old scene is taken down until the new one stands.
    inline static engine::Lock IsSceneTransitionInProgress;
    // True until the player sees the whole new scene.
    static bool IsUnderWay() { return bool(current); }
    // True until the player begins to see the new scene.
    static bool HidesScene() { return current && !current->isLifting; }

    void OnStart() override;

private:
    static bool Begin(const std::string& sceneName, const Options& options, bool isPresented);
    engine::Routine Go();
    engine::Routine SwapScene();

    std::string sceneName;
    bool waitForComplete = false, isPresented = true, isLifting = false;
    bool hasArrived = true;   // false if the scene couldn't be loaded

    engine::Lock::Hold change = GameController::changesScene.Take();

    inline static engine::Ref<TransitionUI> current;
};

}   // namespace game
