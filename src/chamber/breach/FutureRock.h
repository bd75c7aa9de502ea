#pragma once

#include "engine/canvas/Pointers.h"
#include "ui/navigation/IUINode.h"

namespace engine {
class TextRenderer;
}

namespace game {

class ActiveInHierarchyManager;
class FutureBreachSequence;

// The rock at the end of the tree. It counts down the taps that it still needs, and after the last it plays the ending
// that opens the future.
class FutureRock final : public engine::Component, public IUINode {
public:
    // Adds the rock, the experiment that stands in its place before, and the ghosts of the shards.
    static FutureRock& AddTo(engine::SceneObject& tree);
    static FutureRock* Instance() { return instance.Get(); }

    engine::Ref<engine::SceneObject> holder;   // the rock's body
    engine::Ref<FutureBreachSequence> breachSequence;
    engine::Ref<engine::TextRenderer> txtClicks, info;   // the number of taps left, and the words below it

    int ClickGoal() const;
    bool TryAdvanceBreach();   // counts one tap

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::ALL_BUT_SELECT; }
    bool IsNodeEnabled() const override { return holder->IsActive(); }

    void OnEnable() override { Restore(); }
    void OnFixedStep() override;

    // --- For tests and tools

    void SkipTheRock();   // the next tap plays the ending
    void ResetBreachProgress();
    bool PortalUnlocked() const;
    bool PlayBreachEnding();
    bool JumpToBreachStage(int stageNumber);

    // --- Called by nobody today

    void TryMine() { TryAdvanceBreach(); }

private:
    void Restore();
    void SetProgress(double percent);
    void UpdateCounter();
    void BeginBreachEnding();
    static engine::Routine FinishBreachSequence(engine::Ref<FutureRock> rock);
    static engine::Routine BreachFutureCR(engine::Ref<FutureRock> rock);
    bool GhostNodesAreAnimating() const;

    inline static engine::Ref<FutureRock> instance;
    engine::Ref<ActiveInHierarchyManager> ghostNodeManager;
    engine::RoutineHandle breachEnding;
};

// The surface of the rock, which takes the taps.
class ClickFutureBreach final : public engine::Component, public engine::PointerClickHandler {
public:
    void GamepadClick();

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnEnable() override { activeFutureBreachStates.emplace_back(this); }
    void OnDisable() override { std::erase(activeFutureBreachStates, engine::Ref(this)); }

    // --- For tests and tools

    static bool TryGamepadClickAnyDinoRock();   // false if none is in sight

private:
    void ClickCommon(const engine::Vector3& position, const engine::Vector3& normal);

    inline static std::vector<engine::Ref<ClickFutureBreach>> activeFutureBreachStates;
};

}   // namespace game
