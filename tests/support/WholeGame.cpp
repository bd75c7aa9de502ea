/*
 * Runs the program inside a test and judges its screen, sounds and log on the way. Each Open goes
 * through StartProgram, which acts once per run, until Kill or Close clears that run and lets
 * another start from the same folder. Pass, PassUntil, Tap and Hit let time pass through Frame, so
 * things in the way are looked for in each of their frames. The destructor checks the log only
 * after BeginNewRun, so that errors from the teardown count too.
 */
#include "support/WholeGame.h"

#include "core/GameController.h"
#include "core/Room.h"
#include "core/Simulation.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Pointers.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/system/Loop.h"
#include "game/Preloader.h"
#include "support/NewRun.h"
#include "support/looks/InTheWay.h"
#include "support/looks/WellDrawn.h"
#include "support/looks/WellHeard.h"
#include "support/worlds/ForcedEvent.h"
#include "text/Localization.h"
#include "tree/views/TreeView.h"
#include "tutorial/rules/ShowsTutorials.h"
#include "ui/hud/StillUnderMouse.h"
#include "ui/panels/UIDecisionPanel.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

// Fails the test for each label that shows a term instead of its text.
static void ExpectNoTermOnScreen() {
    for (const auto& object : world().Active().Objects()) {
        for (const Label* label : object->GetAllInChildren<Label>()) {
            const std::string& text = label->Text();
            // An underscore alone may stand in ordinary text, so the label fails only if
            // localization also knows the whole text as a term.
            if (text.find('_') != std::string::npos && localization().Find(text))
                ADD_FAILURE() << "The player reads the term \"" << text << "\" instead of its text";
        }
    }
}

WholeGame::WholeGame() { preferences().Open(folder / "preferences.txt"); }

WholeGame::~WholeGame() {
    BeginNewRun();
    CheckLog();
    if (!HasFailure()) return;
    for (const LogLine& line : gameLog.Lines()) fmt::print("  log: {}\n", line.text);
}

void WholeGame::CheckLog() const {
    for (const LogLine& line : gameLog.Lines()) {
        // A part of the line is enough to match. The last loop asks the other way round: an
        // expected error that never came fails the test as well.
        auto isMeant = [&](const std::string& text) { return line.text.find(text) != std::string::npos; };
        if (line.level == LogLevel::Error && std::ranges::none_of(expectedErrors, isMeant))
            ADD_FAILURE() << "An error was logged: " << line.text;
    }
    for (const std::string& text : expectedErrors) EXPECT_GT(gameLog.Count(text), 0) << "Never logged: " << text;
}

void WholeGame::StartProgram() {
    // The exchange gives back the old value, so later calls leave here until Kill sets the flag to
    // false.
    if (std::exchange(isRunning, true)) return;
    opensUnaskedPanels = readsUnaskedPanels;
    showsTutorials = followsTutorials;
    Rooms::Open();
    panels =
        UIDecisionPanel::OnButtonAdded.Connect([](UIDecisionPanel& panel, auto&&...) { ExpectTextOfItsTitle(panel); });
}

void WholeGame::Open(std::string_view scene) {
    StartProgram();
    world().Load(scene);
    Pass(0.2);
    PassUntil([] { return *Preloader::bLoadComplete; });
    Pass(0.5);
}

void WholeGame::Open(SimulationOrigin simulation) {
    using enum SimulationOrigin;
    StartProgram();
    switch (simulation) {
        case Invalid:
        case MainSimulation: return Open("main");
        case Dinosaurs: return Open("lte_template");
        case Beyond: return Open("lte_beyond");
        case Event: break;
    }
    ForceEvent("tea");
    Simulation::Start(Event, "tea");   // whoever has been there hears no opening words
    Open("EventGame");
}

void WholeGame::OpenWithoutScene(SimulationOrigin simulation) {
    StartProgram();
    Simulation::Start(simulation);
}

void WholeGame::Close() {
    // The scenes hear of the quit while they are still loaded, and the preferences are flushed
    // before Kill reopens their file. Kill alone does neither.
    world().SendQuit();
    StopAllRoutines();
    world().UnloadAll();
    Simulation::End();
    Rooms::Close();
    preferences().Flush();
    Kill();
}

void WholeGame::Kill() {
    // The time is noted before everything is reset, so that the next run begins at the moment when
    // this one ended.
    TimePoint now = clocks().Utc();
    BeginNewRun();
    clock.StartAt(now);
    preferences().Open(folder / "preferences.txt");
    isRunning = false;
}

void WholeGame::Frame(double seconds) {
    loop().RunFrame(seconds);
    ExpectNothingInTheWay();
    preferences().FlushIfDue();
    saveWriter().Finish();
}

void WholeGame::Pass(double seconds, double frame) {
    // Time is rounded to whole frames: 0.6 seconds in frames of 0.05 make 12, and less than half a
    // frame makes none.
    for (long left = std::lround(seconds / frame); left > 0; --left) Frame(frame);
}

void WholeGame::PassUntil(const std::function<bool()>& isSo, double mostSeconds) {
    // A failed ASSERT leaves only this method. The caller goes on, with the failure noted.
    for (double limit = clocks().RealTime() + mostSeconds; !isSo(); Frame())
        ASSERT_LT(clocks().RealTime(), limit) << "What the test waits for didn't come within " << mostSeconds << " s";
}

// The text of a panel that tells or asks something.
static std::string WordsOf(const UIDecisionPanel* panel) {
    return panel && panel->bodyText ? panel->bodyText->Text() : "";
}

bool WholeGame::Tap(std::string_view name) {
    ReadPanel();
    Ref panel = dynamic_cast<UIDecisionPanel*>(UIBasePanel::ActivePanel());
    // The words are copied before the press, as the panel may show others or be gone afterwards.
    std::string words = WordsOf(panel.Get());
    WellHeard press;
    bool isPressed = Press(name);
    if (isPressed) press.NoteWhatWasHit();
    MoveHandAway();
    Pass(0.6);
    press.ExpectOneAnswer(name);
    ExpectNoTermOnScreen();
    ExpectToBeWellDrawn();
    auto* next = dynamic_cast<UIDecisionPanel*>(UIBasePanel::ActivePanel());
    // The words are compared only if the press hit, a panel with text was active before it, and a
    // different panel, or none, is active now.
    EXPECT_TRUE(!isPressed || next == panel.Get() || words.empty() || WordsOf(next) != words)
        << "after the press on " << name << ", a second panel says the same: " << words;
    return isPressed;
}

void WholeGame::ReadPanel() {
    Ref panel = UIBasePanel::ActivePanel();
    // Running out of time isn't a failure here; the caller goes on with the panel as it is.
    double limit = clocks().RealTime() + UIBasePanel::UNASKED_DELAY + 0.1;
    while (panel && !panel->ButtonsReact() && clocks().RealTime() < limit) Frame();
}

void WholeGame::MoveHandAway() {
    const PointerEvent* mouse = pointers().Last(LEFT_BUTTON);
    // The mouse goes to the left edge at half height, but only from a tile or from something that
    // belongs to a StillUnderMouse. Elsewhere it stays where it pressed.
    if (mouse && mouse->over && (TreeView::IsMouseOnTile() || mouse->over->GetInParents<StillUnderMouse>()))
        pointers().Move(LEFT_BUTTON, {1, screen().height / 2});
}

void WholeGame::Hit(Key key) {
    // Down and up get a frame each, so that the game doesn't meet both in the same one.
    for (auto kind : {InputEvent::KeyDown, InputEvent::KeyUp}) {
        input().Add({.kind = kind, .key = key});
        Frame();
        input().BeginFrame();
    }
}

void WholeGame::PassTitle() {
    // Outside of the intro this does nothing, so OpenTree can call it without asking.
    if (GameController::currentViewID == GameViewID::INTRO) GameController::LoadView(GameViewID::EARTH);
}

void WholeGame::OpenTree() {
    PassTitle();
    Pass(1.5);
    EXPECT_TRUE(Tap("Tree"));
    Pass(0.5);
}

}   // namespace game
