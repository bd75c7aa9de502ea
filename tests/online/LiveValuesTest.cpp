#include <gmock/gmock.h>

#include "core/GameController.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/PriceSets.h"
#include "online/rules/live/GlobalVars.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "support/services/Online.h"

using namespace engine;
using namespace game;
using Server::GlobalVars;

using LiveValues = Online;

TEST_F(LiveValues, GlobalVariablesAreAskedForUntilTheyCome) {
    ServeFile("variables.txt", "play_vote true\nclick_event True\n");
    Trouble("global-vars", {.error = BackendErrorCode::ConnectionError});
    OpenWithoutScene();
    Pass(25, 0.1);
    EXPECT_EQ(gameLog.Count("retrying get global vars"), 2);
    EndTrouble();
    Pass(10, 0.1);
    EXPECT_TRUE(GlobalVars::IsOn("play_vote"));
    EXPECT_FALSE(GlobalVars::IsOn("click_event"));

    GlobalVars::OnGotGlobalVars(std::nullopt);
    EXPECT_TRUE(GlobalVars::IsOn("play_vote"));
    GlobalVars::OnGotGlobalVars(GlobalVars::Map());
    EXPECT_FALSE(GlobalVars::IsOn("play_vote"));
}

TEST_F(LiveValues, TheTimeCanBeAskedForWithoutALogin) {
    TimePoint told;
    ScopedConnection listening = Server::Timer::onGotServerDataTime.Connect([&](TimePoint time) { told = time; });
    Server::Timer::StartGetRequest();
    Frame();
    EXPECT_NEAR((told - clocks().Local()).Seconds(), 0, 0.01);
}

TEST_F(LiveValues, RemoteConfigurationTakesEffectAndAnExperimentStaysWithTheSave) {
    ServeFile("remote_config.txt",
              "pricing_set 1\nuses_notifications FALSE\nftue_test_group A\ntutorial_group B\nint_time \"\"\n");
    int switchedOff = 0;
    ScopedConnection listening = RemoteConfigManager::OnNotificationsSwitchedOff.Connect([&] { ++switchedOff; });
    GoOnline();
    EXPECT_EQ(PriceSets::GetSet(), PriceSets::PricingSet::TEST_A);
    EXPECT_EQ(switchedOff, 1);
    RemoteConfigManager::ApplyOverride("tutorial_group", "C");
    RemoteConfigManager::SetDefault("ad_ticket_requirement", "4");   // the service knows its default
    RemoteConfigManager::SetDefault("of_this_build", "5");
    for (auto [key, value] : {std::pair{"tutorial_group", "C"},
                              {"int_time", "0"},
                              {"ad_ticket_requirement", "20"},
                              {"pricing_set", "1"},
                              {"of_this_build", "5"},
                              {"unknown", ""}})
        EXPECT_EQ(RemoteConfigManager::GetValue(key), value);

    Close();
    GoOnline();
    EXPECT_EQ(RemoteConfigManager::GetServiceValue("ftue_test_group"), "off");
    EXPECT_EQ(RemoteConfigManager::GetValue("ftue_test_group"), "A");
}

TEST_F(LiveValues, ANewPlayerWaitsForRemoteConfigurationButNotForEver) {
    PlayerPrefsUtil::SetInt("FirstRun", 1);
    Trouble("remote-config", SILENCE);
    Open();
    EXPECT_NE(*GameController::currentViewID, GameViewID::EARTH);
    Pass(10, 0.1);
    EXPECT_TRUE(RemoteConfigManager::VariablesRetrieved());
    EXPECT_EQ(*GameController::currentViewID, GameViewID::EARTH);
}
