// The scene of the event that the schedule has chosen.

#include "engine/scene/Scene.h"
#include "events/rules/EventRun.h"
#include "events/rules/EventSchedule.h"
#include "events/rules/ImportedTree.h"
#include "events/scene/EventController.h"
#include "game/TransitionUI.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr const char* SCENE = "EventGame";

std::span<const DashboardUI::Tab> EventTabs() {
    using enum AbstractDashboard::PanelState;
    static constexpr DashboardUI::Tab TABS[] = {
        {Dinos, "Research", "ui/icons/research", "ui/dashboard/EventResearch"},
        {Generator, "Generators", "ui/icons/life", "ui/dashboard/EventGenerators"},
        {Goal, "Missions", "ui/icons/missions", "ui/dashboard/EventGoals"},
        {Boost, "Boosts", "ui/icons/time", "ui/dashboard/Boosts"},
        {Achievement, "Achievements", "ui/icons/trophy", "ui/dashboard/Achievements"},
        {Exploration, "Explorations", "ui/icons/explorations", "ui/dashboard/Explorations"},
        {Leaderboard, "Leaderboard", "ui/boards/podium", "ui/dashboard/EventLeaderboard"},
    };
    return TABS;
}

// Stands in the place of an event that can't be played, and leads home, or its author back to the editor.
class NoEvent final : public Component {
public:
    void OnStart() override { StartRoutine(Explain()); }

private:
    static Routine Explain() {
        constexpr double PATIENCE = 5;   // seconds to wait for a schedule that is still on its way
        double limit = clocks().RealTime() + PATIENCE;
        auto isLoading = [] { return LteServer::state() == LteServer::EventServerState::SERVER_LOADING; };
        while (TransitionUI::IsUnderWay() || (isLoading() && clocks().RealTime() < limit)) co_await NextFrame();
        if (EventRun::CanBePlayed(LteServer::loadedData())) co_return UIManager::LoadSceneGeneric(SCENE);

        LogWarning("[Events] There is no event that can be played; the player goes home");
        ui().EnableUIInput();
        auto goHome = [] {
            if (importedTree.isTried()) world().Load(importedTree.authorsScene);
            else TransitionUI::Load("main", {.waitForComplete = true});
        };
        ui().ShowDecisionPanel(
            {.headerText = "w_error",
             .bodyText = importedTree.isTried() ? "lte_import_missing" : "w_event_missing",
             .buttonParams = {
                 {.color = Look::DISMISS, .text = "w_ok", .onButtonDown = goHome, .closePanelOnButtonDown = true}}});
    }
};

const RegisterScene scene(SCENE, [](Scene& scene) {
    if (EventRun::CanBePlayed(LteServer::loadedData()))
        AddSideTree(BuildSimulation<EventController>(scene, EventTabs()));
    else BuildUI(scene).object().Add<NoEvent>();
});

}   // namespace

}   // namespace game
