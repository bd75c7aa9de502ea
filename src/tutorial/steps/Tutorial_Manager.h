#pragma once

#include <map>
#include <set>

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "tree/nodes/NodeBase.h"
#include "tutorial/steps/TutorialHolds.h"

namespace game {

class Tutorial;
enum class TutorialLock;

// The tutorials of a scene, and what their steps share: the locks on input, the camera and the mission lanes.
class Tutorial_Manager final : public engine::Component {
public:
    inline static engine::Ref<Tutorial_Manager> instance;
    static constexpr engine::Lock& blockNodeInput = NodeBase::blockInput;

    std::vector<engine::Ref<Tutorial>> tutorialList;

    // Lists a tutorial with the script of this name in content/tutorials.
    template <class T>
    T& Add(std::string_view script) {
        T& tutorial = object().AddChild(std::string(script)).Add<T>();
        List(tutorial, script);
        return tutorial;
    }
    template <class T>
    T* Find() const {
        return object().GetInChildren<T>();
    }
    // Starts the tutorial of this type if it is due. False, too, where the scene has none.
    template <class T>
    static bool CheckAndTriggerTutorialByType() {
        T* tutorial = instance ? instance->Find<T>() : nullptr;
        return tutorial && tutorial->CheckAndTriggerTutorial();
    }

    bool inTutorial() const { return !activeTutorials.empty(); }
    void SetTutorialActive(const Tutorial& tutorial, bool active);

    // Called when the scene is built: tutorials that the player is past are skipped, and the others begin to watch for
    // their moment.
    void Begin();
    void Init();
    void InitRemoteConfig();   // calls UpdateFromRemote now, or when the service has answered
    void UpdateFromRemote();

    // A lock lasts while any of its holds does.
    [[nodiscard]] TutorialHold Hold(TutorialLock lock);
    [[nodiscard]] TutorialHold HoldTreeBounds(const std::array<float, 4>& bounds);

    static void SetTreeCamFOV(float amt, float duration);
    // Moves the camera, and keeps the player's hands off until it is there. Works only on the tree, unless
    // `overrideDefault` is set.
    void PlaceFocusAt(const engine::Vector3& pos, float duration, bool overrideDefault);
    static void PlaceAtInstant(const engine::Vector3& pos);
    static void ForceCollapseTooltip();

    void HideMissionUI() { FadeMissions(0, {}); }
    void ShowMissionUIInstant() { FadeMissions(1, {}); }
    void ShowMissionUITween(engine::Duration duration) { FadeMissions(1, duration); }

    void OnCreate() override { instance = this; }

private:
    void List(Tutorial& tutorial, std::string_view script);
    void FadeMissions(float alpha, engine::Duration duration);

    std::set<const Tutorial*> activeTutorials;
    engine::ScopedConnection waitingForService;
    std::map<TutorialLock, std::weak_ptr<std::vector<TutorialHold>>> locks;
    std::optional<std::array<float, 2>> originalTreeBoundsX, originalTreeBoundsZ;
    engine::Tween fadingMissions;
};

}   // namespace game
