#include "events/rules/EventSchedule.h"
#include "support/WholeGame.h"
#include "ui/UIManager.h"
#include "ui/hud/DashboardUI.h"
#include "ui/hud/HudBase.h"

namespace game {
namespace {

class EveryTab : public WholeGame, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(, EveryTab, testing::Values("main", "lte_template", "lte_beyond", "EventGame"),
                         [](const auto& scene) { return std::string(scene.param); });

TEST_P(EveryTab, CanBePressedAgain) {
    StartProgram();
    LteServer::openedfromDebug = true;
    LteServer::ForceEvent("tea");
    LteServer::ForceReloadEventParams();
    Open(GetParam());
    auto& dashboard = dynamic_cast<DashboardUI&>(*ui().hud->Dashboard);
    EXPECT_GT(dashboard.tabs.size(), 4u);
    for (const DashboardUI::Tab& tab : dashboard.tabs) {
        SCOPED_TRACE(tab.name);
        for (int press = 0; press < 3; ++press) {
            dashboard.SetPanelState(tab.state);
            Pass(1);
        }
    }
}

}   // namespace
}   // namespace game
