/*
 * Checks who gets to see the debug tools: which devices and modes open the menu, and which gates
 * show their objects. The application mode and the override decide together, so the tests set the
 * mode, then open the game or put an object behind a gate and look at whether it is active. Gates
 * also react later on, to a toggle or an event, and the last tests follow them there.
 */
#include "boosts/rules/SpecialOfferManager.h"
#include "core/Constants.h"
#include "core/Settings.h"
#include "debug/menu/DebugGates.h"
#include "debug/menu/DebugMenu.h"
#include "debug/rules/CannedSaves.h"
#include "debug/rules/DebugController.h"
#include "debug/rules/ModeGates.h"
#include "engine/canvas/Canvas.h"
#include "support/WholeGame.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {
namespace {

class DebugGating : public WholeGame {
protected:
    // Stops the game before changing the mode, so nothing that runs has seen the old one. It opens
    // nothing itself.
    void RestartIn(const char* mode) {
        Kill();
        OverrideSetting("mode", mode);
    }
    // Lets two frames pass before handing the object back, so the gate has had its say by then.
    SceneObject& Gated(const DebugGate& gate) {
        SceneObject& object = world().Active().Add("gated");
        PutBehind(gate, object);
        Frame();
        Frame();
        return object;
    }
};

TEST_F(DebugGating, AListedDeviceGetsTheMenuAndTheOverride) {
    // The device stands second, after a comma and a space, so the list has to be split and trimmed
    // to find it.
    OverrideSetting("debug_devices", "another, " + DebugController::GetUniqueIdentifier().first);
    Open();
    EXPECT_TRUE(*Constants::ZUR_DEBUG_OVERRIDE);
    ASSERT_TRUE(Tap("debug"));
    EXPECT_TRUE(DebugMenu::instance->IsOpen());
    ASSERT_TRUE(Tap("debug"));
    EXPECT_FALSE(DebugMenu::instance->IsOpen());
}

TEST_F(DebugGating, TestersAndEmptyEntriesGetNothingUntilTheOverrideComes) {
    OverrideSetting("mode", "BETA");
    // The trailing commas make empty entries, which must not match any device.
    OverrideSetting("debug_devices", "another,,");
    Open();
    DebugMenu::instance->ShowHideView();
    EXPECT_FALSE(FindLoadedObject("debug menu"));

    DebugController::EnableZurDebugOverride();
    // The button appears while the game is running, without a restart.
    Pass(0.1);
    EXPECT_TRUE(Tap("debug"));
}

TEST_F(DebugGating, TurningItOffRefusesTheOverrideAndLeavesOneThatIsOn) {
    for (bool wasOn : {false, true}) {
        Constants::ZUR_DEBUG_OVERRIDE = wasOn;
        DebugController::TurnOffDebug();
        // Once debugging is turned off, a later override is refused: false stays false. One that
        // was already on is left alone, so true stays true.
        DebugController::EnableZurDebugOverride();
        EXPECT_EQ(DebugController::CheckDebugMode(), wasOn);
    }
}

TEST_F(DebugGating, ARoomsRowsStandInTheirSimulationOnly) {
    // Static, so that the lambdas can count without capturing. It is set to 0 by hand because it
    // outlives a single run of the test.
    static int presses;
    presses = 0;
    DebugGroup group(DebugPage::Play, "A test", []() -> DebugGroup::Rows {
        return {DebugRow::Button("here", [] { ++presses; }).In(SimulationOrigin::MainSimulation).Closing(),
                DebugRow::Button("there", [] { ++presses; }).In(SimulationOrigin::Beyond)};
    });
    OverrideSetting("mode", "DEBUG");
    Open();
    ASSERT_TRUE(Tap("debug") && Tap("debug Play"));
    // The row for the other simulation can't be tapped, so only "here" counts and presses ends at
    // 1.
    EXPECT_FALSE(Tap("there"));
    EXPECT_TRUE(Tap("here"));
    EXPECT_EQ(presses, 1);
    EXPECT_FALSE(DebugMenu::instance->IsOpen());
}

TEST_F(DebugGating, EachGateShowsItsObjectInItsModes) {
    using namespace DebugGates;
    struct Case {
        const char* name;
        DebugGate gate;
        std::string shownIn;
        bool isShownByOverride;   // in production
    };
    for (const auto& [name, gate, shownIn, isShownByOverride] : {
             Case{"DebugGameObject", DebugGameObject, "", false},
             {"ActiveInDebugMode", ActiveInDebugMode, "DEBUG", false},
             {"ActiveInDebugAndBetaMode", ActiveInDebugAndBetaMode, "DEBUG BETA", false},
             {"DebugHideGameObject", DebugHideGameObject, "DEBUG ALPHA", true},
             {"DebugPanelHelper", DebugPanelHelper, "DEBUG", true},
             {"DebugCanvas", DebugCanvas, "", false},
             {"HideInCannedSaveMode", HideInCannedSaveMode, "PRODUCTION DEBUG BETA ALPHA", true},
             {"DevUnlock_SeaOfStars", DevUnlock_SeaOfStars, "PRODUCTION DEBUG BETA ALPHA", true},
             {"DisableByProductionMode", DisableByProductionMode(APPLICATION_MODE::PRODUCTION), "DEBUG BETA ALPHA",
              true},
         }) {
        SCOPED_TRACE(name);
        for (const char* mode : {"DEBUG", "BETA", "ALPHA", "PRODUCTION"}) {
            RestartIn(mode);
            // The mode is searched for in the list, so an empty list means shown in none of them.
            EXPECT_EQ(Gated(gate).IsActive(), shownIn.find(mode) != std::string::npos) << mode;
        }
        // PRODUCTION comes last in the loop above, so the override is tried in that mode. Another
        // order would test something else.
        Constants::ZUR_DEBUG_OVERRIDE = true;
        EXPECT_EQ(Gated(gate).IsActive(), isShownByOverride);
    }
}

TEST_F(DebugGating, OnlyProductionIsClosedToTesters) {
    for (std::string mode : {"DEBUG", "BETA", "ALPHA", "PRODUCTION"}) {
        RestartIn(mode.c_str());
        EXPECT_EQ(Constants::Feature_BetaOrLess(), mode != "PRODUCTION") << mode;
        EXPECT_EQ(QADebugSaveManager::CheckFeature(), mode != "PRODUCTION") << mode;
    }
}

TEST_F(DebugGating, RegisteredObjectsComeAndGoTogether) {
    SceneObject& registered = Gated(DebugGates::DebugGameObject);
    // A registered object that is already destroyed must not trip the toggle that follows.
    Gated(DebugGates::DebugGameObject).Destroy();
    // Made before the toggle, this one stays hidden, while one of the same kind made afterwards is
    // shown.
    SceneObject& early = Gated(DebugGates::DebugTempGameObject);

    DebugController::ToggleDebugObjects();
    EXPECT_TRUE(registered.IsActive());
    EXPECT_FALSE(early.IsActive());
    EXPECT_TRUE(Gated(DebugGates::DebugTempGameObject).IsActive());

    DebugController::ToggleDebugObjects();
    EXPECT_FALSE(registered.IsActive());
}

TEST_F(DebugGating, AHiddenWidgetOfTheStoreStillFollowsItsSwitch) {
    OverrideSetting("mode", "BETA");
    SceneObject& widget = Gated(DebugGates::DebugObject);
    EXPECT_FALSE(widget.IsActive());
    SpecialOfferManager::testing->storeDebugUIEnabled = true;
    // The widget is inactive at this point and must still hear the event, or it could never come
    // back.
    DebugGates::UpdateDebugObjects.Raise();
    EXPECT_TRUE(widget.IsActive());

    RestartIn("PRODUCTION");
    // In production the same switch has no effect.
    SpecialOfferManager::testing->storeDebugUIEnabled = true;
    EXPECT_FALSE(Gated(DebugGates::DebugObject).IsActive());
}

TEST_F(DebugGating, TheKeyEightHidesTheHudOfTesters) {
    OverrideSetting("mode", "BETA");
    Open();
    OpenTree();
    // The first press hides the HUD and the second brings it back, so the order of the values
    // matters.
    for (float alpha : {0, 1}) {
        Hit(Key::Digit8);
        EXPECT_EQ(ui().hudCanvasGroup->Get<CanvasGroup>()->Alpha(), alpha);
    }
}

}   // namespace
}   // namespace game
