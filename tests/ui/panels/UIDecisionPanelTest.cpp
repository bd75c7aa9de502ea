/*
 * Drives decision panels through a whole UI on a test stage, with simulated presses, keys and
 * passing time. A panel goes through stages that the tests time closely: at first it refuses
 * input, then it takes answers, and after closing it lingers for a moment before its object is
 * gone. ActivePanel leaves out a panel as soon as it closes, whereas HasActivePanels counts it
 * until it has gone. Open panels share the time scale, the keyboard selection and the order in
 * which they lie, so several tests stack two or three of them.
 */
#include "text/Localization.h"
#include "ui/panels/UIDecisionPanel.h"

#include "engine/canvas/Label.h"
#include "engine/canvas/Pointers.h"
#include "engine/canvas/TextField.h"
#include "save/SaveNotices.h"
#include "support/Stage.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;
using namespace game;

namespace {

class DecisionPanels : public Stage {
protected:
    // Built after the Stage base, whose scene it needs, and anew for each test.
    UIManager& root = BuildUI(scene);
};

}   // namespace

TEST_F(DecisionPanels, StopTheGameUntilTheyAreAnswered) {
    std::string answer;
    int closed = 0;
    root.ShowDecisionPanel(
        {.headerText = "Leave?",
         .buttonParams = {{.text = "Stay"}, {.text = "Leave", .onButtonDown = [&] { answer = "left"; }}},
         .onDismiss = [&] { ++closed; }});
    Frame();
    EXPECT_EQ(clocks().TimeScale(), 0);
    EXPECT_FALSE(Press("Leave")) << "it has only just come";
    Pass(0.5);
    EXPECT_TRUE(Press("Leave"));
    EXPECT_EQ(answer, "left");
    EXPECT_TRUE(UIBasePanel::HasActivePanels()) << "an action doesn't close the panel by itself";

    // "Stay" has no action of its own, so pressing it closes the panel. Time runs again at once,
    // before the panel has gone and onDismiss is checked.
    EXPECT_TRUE(Press("Stay"));
    EXPECT_EQ(clocks().TimeScale(), 1);
    EXPECT_EQ(UIBasePanel::ActivePanel(), nullptr);
    Pass(0.7);
    EXPECT_FALSE(UIBasePanel::HasActivePanels());
    EXPECT_EQ(closed, 1);
}

TEST_F(DecisionPanels, ActOnlyOnceIfToldTo) {
    int resets = 0;
    root.ShowDecisionPanel(
        {.buttonParams = {{.text = "Reset", .onButtonDown = [&] { ++resets; }, .disableOnButtonDown = true},
                          {.text = "Close"}}});
    Pass(0.5);
    for (int press = 0; press < 2; ++press) {
        // The result is ignored, because the second press meets a disabled button. The count below
        // is what matters.
        Press("Reset");
        Pass(0.5);
    }
    EXPECT_EQ(resets, 1);
}

TEST_F(DecisionPanels, LetTheNextClickThroughOnceTheyAreOutOfSight) {
    // The canvas lies below the panels, so "Grow" can be pressed when nothing above it catches the
    // click.
    SceneObject& game = AddCanvas(scene, "game", -1).object();
    RectOf(Look::AddButton(game, "Grow", Look::MAIN, [] {}).object()).SetSize({200, 60});
    UIDecisionPanel* panel = root.ShowDecisionPanel({.headerText = "Welcome back"});
    Pass(0.5);
    panel->ClosePanel();
    Pass(0.1);
    EXPECT_FALSE(Press("Grow")) << "by a double click";
    // A quarter of a second after closing, clicks reach the game, although the panel takes longer
    // than that to go.
    Pass(0.15);
    EXPECT_TRUE(Press("Grow"));
}

TEST_F(DecisionPanels, LetTheGameGoOnHoweverTheyEnd) {
    UIDecisionPanel* panel = root.ShowDecisionPanel({.bodyText = "Look!"});
    EXPECT_EQ(clocks().TimeScale(), 0);
    // The panel is destroyed without ClosePanel, so giving back the time scale must not depend on
    // an orderly close.
    panel->object().Destroy();
    Frame();
    EXPECT_EQ(clocks().TimeScale(), 1);
}

TEST_F(DecisionPanels, StopTheGameAgainWhenTheOneAboveHasGone) {
    root.ShowDecisionPanel({.bodyText = "Which life?"});
    // The uppermost panel decides about the time: this one doesn't pause, so the game runs
    // although the panel below would stop it.
    UIDecisionPanel* upper = root.ShowDecisionPanel({.bodyText = "It evolves.", .pause = false});
    EXPECT_EQ(clocks().TimeScale(), 1);
    upper->ClosePanel();
    EXPECT_EQ(clocks().TimeScale(), 0);
    UIBasePanel::CloseAllPanels();
    EXPECT_EQ(clocks().TimeScale(), 1);
}

TEST_F(DecisionPanels, LeaveTheTimeScaleAloneIfToldTo) {
    // This hold belongs to the test and lasts to its end, so the time scale must still be 0 after
    // the panel has gone.
    Lock::Hold stillness = clocks().StandStill();
    UIDecisionPanel* panel = root.ShowDecisionPanel({.bodyText = "Look!", .preserveTimeScale = true});
    Pass(0.5);
    int after = 0;
    // Closing is asked for twice, here and by ClosePanel, yet the callback must run once. The
    // panel still counts after 0.55 s and is gone after 0.65 s.
    panel->CloseAfter({}, [&] { ++after; });
    panel->ClosePanel();
    Pass(0.55);
    EXPECT_TRUE(UIBasePanel::HasActivePanels());
    Pass(0.1);
    EXPECT_FALSE(UIBasePanel::HasActivePanels());
    EXPECT_EQ(after, 1);
    EXPECT_EQ(clocks().TimeScale(), 0);
}

TEST_F(DecisionPanels, DarkenTheGameAsMuchAsTheirMakerWants) {
    UIDecisionPanel* panel = root.ShowDecisionPanel({.bodyText = "Look!"});
    // Set after the panel was made, but still in time for the backdrop to reach the darker shade.
    panel->extraDarkBG = true;
    Pass(0.5);
    EXPECT_FLOAT_EQ(panel->backdrop->GetColor().a, 0.8f);
}

TEST_F(DecisionPanels, TheNewestOpenOneIsActive) {
    UIDecisionPanel* lower = root.ShowDecisionPanel({.headerText = "lower"});
    UIDecisionPanel* upper = root.ShowDecisionPanel({.headerText = "upper"});
    Frame();
    EXPECT_EQ(UIBasePanel::ActivePanel(), upper);
    upper->ClosePanel();
    // The lower panel is active again at once, while the upper one may still be on its way out.
    EXPECT_EQ(UIBasePanel::ActivePanel(), lower);
    UIBasePanel::CloseAllPanels();
    EXPECT_EQ(UIBasePanel::ActivePanel(), nullptr);
}

TEST_F(DecisionPanels, StayOpenWhileTheyAreHidden) {
    UIDecisionPanel* panel = root.ShowDecisionPanel({.buttonParams = {{.text = "Yes"}}});
    Pass(0.5);
    UIBasePanel::HideAllPanels();
    EXPECT_FALSE(Press("Yes"));
    // Hiding is not closing: the panel stays the active one, but its button takes no press until
    // it is shown again.
    EXPECT_EQ(UIBasePanel::ActivePanel(), panel);
    UIBasePanel::ShowAllPanels();
    EXPECT_TRUE(Press("Yes"));
}

TEST_F(DecisionPanels, AreAnsweredWithEnter) {
    std::string answer;
    root.ShowDecisionPanel({.buttonParams = {{.text = "No", .onButtonDown = [&] { answer += "no "; }},
                                             {.text = "Yes", .onButtonDown = [&] { answer += "yes "; }}},
                            .OKOptionIndex = 1});
    Hit(Key::Enter);
    EXPECT_EQ(answer, "") << "it has only just come";
    Pass(0.7);
    Hit(Key::Space);
    EXPECT_EQ(answer, "") << "that was meant for the world";
    Hit(Key::Enter);
    EXPECT_EQ(answer, "yes ");
}

TEST_F(DecisionPanels, AreLeftByTheirCrossWithTheBackKeyToo) {
    bool isCancelled = false;
    root.ShowDecisionPanel({.showCloseButton = true, .onCancel = [&] { isCancelled = true; }});
    Pass(0.5);
    // The back key does the same as the cross: it runs onCancel and closes the panel.
    UIBasePanel::ActivePanel()->GoBack();
    EXPECT_TRUE(isCancelled && !UIBasePanel::ActivePanel());
}

TEST_F(DecisionPanels, HideAButtonFromTheKeysToo) {
    int purchases = 0;
    // Runs on the button's object, which must have a UIButtonBase.
    auto hide = [](SceneObject& button) { button.Get<UIButtonBase>()->Hide(); };
    root.ShowDecisionPanel(
        {.buttonParams = {{.text = "Buy", .onButtonDown = [&] { ++purchases; }, .updateButtonCallback = hide}},
         .OKOptionIndex = -1});
    Pass(0.5);
    for (Key key : {Key::Tab, Key::Enter}) Hit(key);
    EXPECT_EQ(purchases, 0);
}

TEST_F(DecisionPanels, TakeTheKeysFromAFieldBelowAndGiveThemBack) {
    auto addField = [](SceneObject& parent) -> SceneObject& {
        return Look::AddTextField(parent, "code", "w_ok").object();
    };
    root.ShowDecisionPanel({.objParams = {{.made = Template("form", addField)}}});
    Pass(0.5);
    auto* field = UIBasePanel::ActivePanel()->object().GetInChildren<TextField>();
    pointers().Select(&field->object());
    UIDecisionPanel* lower = root.ShowDecisionPanel({.bodyText = "Wrong", .showCloseButton = true});
    root.ShowDecisionPanel({.bodyText = "Still wrong", .showCloseButton = true});
    Pass(0.5);
    // The panels close out of order here. The field must not get the keys back while the uppermost
    // panel is open.
    lower->ClosePanel();
    EXPECT_FALSE(TextField::IsAnyFocused()) << "there is another one above";
    // Enter closes the panel that is left above, and the selection returns to the field.
    Hit(Key::Enter);
    EXPECT_EQ(pointers().Selected(), &field->object());
    UIBasePanel::CloseAllPanels();
    EXPECT_FALSE(TextField::IsAnyFocused()) << "it goes with its panel";
}

TEST_F(DecisionPanels, TellWhatHappenedToTheSave) {
    SaveNotice::Add({.header = "first", .body = "The disk is full."});
    SaveNotice::Add({.header = "second", .body = "It is still full."});
    Pass(0.5);
    EXPECT_FALSE(UIBasePanel::HasActivePanels()) << "the game has not begun yet";
    // Notices wait until input is enabled, then come one at a time in the order they were added.
    root.EnableUIInput();
    Pass(1.2);
    // Needs an open panel, and one that is a UIDecisionPanel, since the cast doesn't check it.
    auto header = [] { return static_cast<UIDecisionPanel*>(UIBasePanel::ActivePanel())->headerText->Text(); };
    EXPECT_EQ(header(), "first") << "one thought at a time";
    EXPECT_TRUE(Press("w_ok"));
    Pass(1.5);
    EXPECT_EQ(header(), "second");
    // Added while the second is still open, so it has to wait for that one's answer.
    SaveNotice::Add({.header = "third", .body = "The save is damaged.", .offersBackups = true});
    Pass(1);
    EXPECT_TRUE(Press("w_ok"));
    Pass(2.5);
    EXPECT_TRUE(Press("w_backups"));
    Pass(1.5);
    EXPECT_EQ(header(), localization().Get("w_save_restore"));
}

TEST_F(DecisionPanels, SayThatAnotherMachineHasTheGameUntilThePlayerAnswers) {
    root.EnableUIInput();
    for (bool isPlayedElsewhere : {false, true}) {
        SaveNotice::Add({.body = "Nothing is saved.", .offersGameOnDisk = isPlayedElsewhere});
        Pass(3);
        EXPECT_EQ(UIBasePanel::ActivePanel()->dismissOnBackgroundTouch, !isPlayedElsewhere);
        // This press also closes the first notice, which makes room for the second. That one has
        // no cross and ignores the background, so it needs a real answer.
        EXPECT_EQ(Press("close"), !isPlayedElsewhere);
    }
}

TEST_F(DecisionPanels, PutButtonsBelowEachOtherWhenTheirWordsAreLong) {
    for (bool isLong : {false, true}) {
        SCOPED_TRACE(isLong);
        std::string word = isLong ? "Donaudampfschifffahrtsgesellschaft" : "Ship";
        UIDecisionPanel* panel = root.ShowDecisionPanel(
            {.buttonParams = {{.text = word, .placeInRow = true}, {.text = "Stay", .placeInRow = true}}});
        Pass(0.5);
        Rect first = RectOf(panel->buttons[0]->object()).AreaOnCanvas();
        Rect second = RectOf(panel->buttons[1]->object()).AreaOnCanvas();
        // Y grows upwards: a second button below the first has its top at or under the first one's
        // bottom. Short words leave both side by side.
        EXPECT_EQ(second.max.y <= first.min.y, isLong);
        EXPECT_GE(first.min.x, RectOf(*panel->panel).AreaOnCanvas().min.x);
        panel->ClosePanel();
        Pass(1);
    }
}

// Presses that come sooner were meant for what the panel covers.
TEST_F(DecisionPanels, TakeNoPressInTheirFirstSecondIfNobodyAskedForThem) {
    opensUnaskedPanels = true;
    root.EnableUIInput();
    auto show = [this] {
        root.ShowDecisionPanel(
            {.buttonParams = {{.text = "Seen"}}, .showCloseButton = true, .dismissOnBackgroundTouch = true});
    };
    // Tries Enter, the back key, the button and the backdrop in turn. True if none of them had an
    // effect and the panel is still open.
    auto isOpenAfterAnyPress = [this] {
        Hit(Key::Enter);
        UIBasePanel::ActivePanel()->GoBack();
        return !Press("Seen") && !Press("backdrop") && UIBasePanel::ActivePanel();
    };
    for (bool isAskedFor : {true, false}) {
        SCOPED_TRACE(isAskedFor);
        isAskedFor ? show() : UnaskedPanels::Open(show);
        Pass(0.2);
        EXPECT_TRUE(isOpenAfterAnyPress());
        Pass(0.6);
        // A panel that was asked for takes the press at 0.8 s. An unasked one still refuses
        // everything then, and takes it at 1.1 s.
        if (!isAskedFor) EXPECT_TRUE(isOpenAfterAnyPress());
        if (!isAskedFor) Pass(0.3);
        EXPECT_TRUE(Press("Seen"));
        Pass(1);
    }
}

TEST_F(DecisionPanels, TakeNoDoubleClickOnTheOneAbove) {
    root.ShowDecisionPanel({.buttonParams = {{.text = "Buy"}}});
    Pass(0.5);
    root.ShowDecisionPanel({.buttonParams = {{.text = "w_ok"}}});
    Pass(0.5);
    EXPECT_TRUE(Press("w_ok"));
    Pass(0.3);
    // The lower panel has long been open, but it waits anew after the one above closes: 0.3 s is
    // too soon, 0.5 s is enough.
    EXPECT_FALSE(Press("Buy"));
    Pass(0.2);
    EXPECT_TRUE(Press("Buy"));
}

TEST_F(DecisionPanels, StayOpenAfterASlowDoubleClickBesideThem) {
    root.ShowDecisionPanel({.dismissOnBackgroundTouch = true});
    for (bool isOpen : {true, false}) {
        // The first click comes 0.4 s after opening and is ignored. The second, at 0.6 s, closes
        // the panel.
        Pass(isOpen ? 0.4 : 0.2);
        pointers().Press(LEFT_BUTTON, {5, 5});
        pointers().Release(LEFT_BUTTON, {5, 5});
        EXPECT_EQ(UIBasePanel::ActivePanel() != nullptr, isOpen);
    }
}

// Who presses Enter again and again means what lies below the panel.
TEST_F(DecisionPanels, LeaveNoChoiceToAHammeredKey) {
    int answers = 0;
    auto answer = [&answers] { ++answers; };
    for (bool isChoice : {true, false}) {
        SCOPED_TRACE(isChoice);
        answers = 0;
        UIDecisionPanelParams panel{.buttonParams = {AnswerButton(Look::MAIN, "w_yes", answer)}};
        // A second button turns the panel into a choice, and then the hammered key must not
        // decide.
        if (isChoice) panel.buttonParams.push_back(DismissButton());
        // A Ref, because the button may go with its panel while the loop below still runs.
        Ref<SceneObject> button = root.ShowDecisionPanel(panel)->buttons.front()->object();
        bool refuses = false;
        for (int i = 0; i < 8; ++i) {
            Hit(Key::Enter);
            Pass(0.3);
            // A refused key tilts the button, so a roll other than 0 in any round shows the
            // refusal.
            refuses |= button && glm::roll(button->Rotation()) != 0;
        }
        EXPECT_EQ(refuses, isChoice);
        EXPECT_EQ(answers, isChoice ? 0 : 1);
        if (!isChoice) continue;
        // With the last 0.3 s of the loop this makes 0.8 s without a key, after which Enter counts
        // as an answer.
        Pass(0.5);
        Hit(Key::Enter);
        EXPECT_EQ(answers, 1);
        Pass(1);
    }
}
