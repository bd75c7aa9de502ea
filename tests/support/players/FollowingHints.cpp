/*
 * Plays the game as somebody who does only what the screen asks for, and checks that tutorials
 * neither hide what they point at nor leave controls locked. FollowUntil repeats FollowHint and
 * lets time pass between the presses, until a condition holds or time runs out. ExpectNoStepToLock
 * instead breaks off the tutorials at each of their steps, and uses ExpectHintsInPlace during a
 * step and ExpectFreeHands after it.
 */
#include "support/players/FollowingHints.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/canvas/Pointers.h"
#include "engine/render/Screen.h"
#include "missions/lanes/MissionLanes.h"
#include "prestige/engine/AscensionUI.h"
#include "prestige/rules/RebootAdvice.h"
#include "save/SaveSystem.h"
#include "tree/camera/CameraHandler.h"
#include "tree/gardens/reveal/UINewLifeController.h"
#include "tree/hud/Hud.h"
#include "tree/views/GameView.h"
#include "tree/views/TapEmptySpace.h"
#include "tree/views/WorldTouchHandler.h"
#include "tutorial/steps/Tutorial.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudDragHandles.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

// Canvas objects are pressed in the middle of their area; others have no such area, so the camera
// projects their position in the world onto the screen.
static Vector2 PlaceToPress(const SceneObject& object) {
    if (const auto* rect = object.Get<CanvasRect>()) return rect->AreaOnScreen().Center();
    return GameController::camHandler->cam().WorldToScreen(object.WorldPosition());
}

ItemInfo& FollowingHints::Item(std::string_view id) { return ItemInfo::FindItem(id); }

std::vector<std::string> FollowingHints::SeenHints() {
    std::vector<std::string> terms;
    for (const TutorialHint* hint : TutorialHint::AllSeen()) terms.push_back(hint->Row().term);
    return terms;
}

// No time passes between press and release, and both are at one place, so that it is a tap and not
// a drag.
void FollowingHints::PressAt(Vector2 place) {
    pointers().Press(LEFT_BUTTON, place);
    pointers().Release(LEFT_BUTTON, place);
    MoveHandAway();
}

std::string FollowingHints::PanelText() {
    auto* panel = dynamic_cast<UIDecisionPanel*>(UIBasePanel::ActivePanel());
    return panel ? panel->bodyText->Text() : "";
}

void FollowingHints::Restart(std::string_view scene) {
    Kill();
    Open(scene);
    PassTitle();
    Pass(1.5);
}

void FollowingHints::SaveAndRestart(std::string_view scene) {
    SaveSystem::SaveGameAndWait();
    Restart(scene);
}

// Takes one step at most, in order of what lies in the way: an open panel, then a new life card,
// then the first hint with an arrow. False means that there was nothing to follow and the player
// is free, so the caller may act on its own. A panel or card without a control still gives true,
// though nothing was pressed.
bool FollowingHints::FollowHint() {
    if (UIBasePanel* panel = UIBasePanel::ActivePanel()) {
        if (Control* main = panel->MainControl()) PressAt(PlaceToPress(main->object()));
        return true;
    }
    if (auto* card = ui().object().GetInChildren<UINewLifeController>()) {
        if (auto* button = card->object().GetInChildren<Control>()) PressAt(PlaceToPress(button->object()));
        return true;
    }
    if (GameController::currentViewID == GameViewID::INTRO) Press("intro_begin");
    ExpectHintsInPlace();
    for (const TutorialHint* hint : TutorialHint::AllSeen()) {
        if (!hint->Row().IsArrow()) continue;
        PressAt(PlaceToPress(*hint->Target()));
        return true;
    }
    return !IsPlayerFree();
}

// Asks isSo before each round, so nothing is pressed if it holds already. With mostSeconds 1,
// rounds run at 0 and 0.5, and the test fails at 1. ASSERT_LT leaves only this function: the
// caller goes on after the failure.
void FollowingHints::FollowUntil(const std::function<bool()>& isSo, double mostSeconds,
                                 const std::function<void()>& otherwise) {
    for (double passed = 0; !isSo(); passed += 0.5) {
        ASSERT_LT(passed, mostSeconds) << "The player is stuck before: " << testing::PrintToString(SeenHints())
                                       << PanelText();
        if (!FollowHint() && otherwise) otherwise();
        Pass(0.5, 0.05);
    }
}

void FollowingHints::ExpectHintsInPlace() {
    // One unit of slack on each side, so that a place flush with the edge still counts as inside.
    Rect whole = Rect{{0, 0}, {screen().width, screen().height}}.Grown(1);
    for (const TutorialHint* hint : TutorialHint::AllSeen()) {
        SCOPED_TRACE(hint->Row().term);
        for (const Rect& place : hint->CoveredPlaces()) {
            if (place.IsEmpty()) continue;
            EXPECT_TRUE(whole.Contains(place.min) && whole.Contains(place.max));
            // A hint must not cover the very spot that FollowHint would press.
            if (hint->Target()) {
                EXPECT_FALSE(place.Contains(PlaceToPress(*hint->Target())));
            }
        }
        // Only the last covered place has to keep clear of the figures in the HUD. back() needs a
        // hint to have at least one place.
        for (const Rect& reading : dynamic_cast<const Hud&>(*ui().hud).ReadOutPlaces())
            EXPECT_FALSE(hint->CoveredPlaces().back().Overlaps(reading));
    }
}

// Many of these locks are static and so outlive the scene that set them: a tutorial that is broken
// off has to undo them.
void FollowingHints::ExpectFreeHands() {
    EXPECT_TRUE(*UIManager::IsInputEnabled && ui().hudCanvasGroup->CanInteract());
    EXPECT_FALSE(Tutorial_Manager::blockNodeInput || WorldTouchHandler::blockWorldTouchInput);
    EXPECT_FALSE(GameView::disableKeyboardTutorial || RebootAdvice::isTaught);
    EXPECT_FALSE(AscensionUI::overrideRebootBtn || AscensionUI::TutorialNavigationLocked);
    // Includes inactive handles, since one that is hidden now would otherwise stay locked
    // unnoticed.
    for (const HudHandle* handle : ui().hud->object().GetAllInChildren<HudHandle>(Inactive::Include))
        EXPECT_TRUE(handle->IsEnabled()) << handle->object().name << " can't be dragged";
    const GameView& tree = *GameController::GetView(GameViewID::TREE);
    EXPECT_TRUE(tree.Get<WorldTouchHandler>()->IsEnabled() && tree.Get<TapEmptySpace>()->IsEnabled());
    const auto* lanes = ui().Find<MissionLanes>();
    if (const auto* group = lanes ? lanes->Get<CanvasGroup>() : nullptr) {
        EXPECT_TRUE(group->BlocksPointer());
    }
}

void FollowingHints::ExpectNoStepToLock(std::string_view scene) {
    // Taken once before all the steps, so a gift paid by any of them also shows in the checks that
    // follow.
    auto gifts = [] { return Calculator::bank().c + Item("stat_durire").owned(); };
    double giftsBefore = gifts();
    auto disturb = [&](Tutorial& tutorial, int step, bool isKilled) {
        SCOPED_TRACE(
            fmt::format("{}, step {}, {}", tutorial.script.analytics_name, step, isKilled ? "killed" : "left"));
        bool isOfEngine = tutorial.script.start.view == GameViewID::ASCENSION;
        GameController::LoadView(isOfEngine ? GameViewID::ASCENSION : GameViewID::TREE);
        tutorial.script.start.SetFlag();
        // Saved before the step begins, as Restart, unlike SaveAndRestart, doesn't ask for a save
        // itself.
        SaveSystem::SaveGameAndWait();
        tutorial.StartTutorial(step);
        Pass(3.5, 0.1);
        // Swaps the sides in the middle of the step, 1080 by 1920 becoming 1920 by 1080, so the
        // hints must fit the turned screen too.
        screen().Resize(screen().height, screen().width);
        Pass(1.5, 0.1);
        ExpectHintsInPlace();
        Hit(Key::Escape);
        Pass(0.5, 0.1);
        // Either the game is killed and started afresh, or the scene is just opened again while
        // static state lives on.
        isKilled ? Restart(scene) : Open(scene);
        UIBasePanel::CloseAllPanels();
        Pass(1, 0.1);
        EXPECT_FALSE(Manager().inTutorial());
        ExpectFreeHands();
        EXPECT_EQ(gifts(), giftsBefore) << "no step pays a gift again";
    };
    for (size_t i = 0; i < Manager().tutorialList.size(); ++i) {
        for (int step = 0; step < std::ssize(Manager().tutorialList[i]->Steps()); ++step)
            for (bool isKilled : {false, true}) disturb(*Manager().tutorialList[i], step, isKilled);
    }
}

}   // namespace game
