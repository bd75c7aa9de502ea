#pragma once

#include "core/Singleton.h"
#include "nanobots/assistants/Assistant.h"
#include "nanobots/bodies/NanobotSkinCatalog.h"
#include "nanobots/rules/AssistantSearch.h"

namespace game {

// Sends out the assistants while the timer runs in a simulation without a fleet, and tells them what to buy. As the
// virtual player it also keeps the timer running and the screen clear. AssistantGroup::InService says which generation
// it is.
//
// The controller has no slots unless a listener of OnStatChange gives it some, and the game has no such listener.
class AssistantController final : public Singleton<AssistantController> {
public:
    int slots = 1;
    inline static engine::Event<> OnStatChange;   // the slots have just been cleared
    void RefreshStat();
    void TryBuyExtraAssistantSlot() { ++slots; }   // the slot lasts until the next refresh

    void SwapSkins(const NanobotSkinCatalog::Skins& activeSkins);
    void KillTemps();

    void Setup();   // follows the views from now on

    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

    // --- For tests and tools

    const std::vector<engine::Ref<Assistant>>& Assistants() const { return assistants; }

private:
    void StepAutomation();
    void SpawnTemps();
    void TakeGroupMode();
    void StepAI();
    void FindTargets();
    void KeepVirtualPlayerGoing();
    void RegisterListeners();
    void CamViewChange();

    std::vector<engine::Ref<Assistant>> assistants;
    AssistantSearch search;
    bool bListenersRegistered = false;
    double delta = 0;   // seconds since the last step
    double sinceNudge = 0, timeToFindAgain = 0;
};

}   // namespace game
