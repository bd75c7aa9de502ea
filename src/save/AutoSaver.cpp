#include "save/AutoSaver.h"

#include "engine/base/Clocks.h"
#include "engine/base/Lasting.h"
#include "engine/system/Application.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

namespace game {

namespace {

constexpr int NeededFrames = 24;   // a queued save is written when more than these have passed
constexpr double timeBetweenAutosaves = 30;
constexpr double timeBetweenDeepSaves = 120;
constexpr double timeBetweenTwoWrites = 1;

// In seconds of real time. They go on from scene to scene.
engine::Lasting<double> timeUntilAutoSave = timeBetweenAutosaves;
engine::Lasting<double> timeUntilDeepSave = timeBetweenDeepSaves;
engine::Lasting<double> timeUntilNextWrite = 0;
engine::Lasting<int> queuedFrames = 0;

// Who leaves although the game can't be saved knows what that costs.
bool MayLeave() {
    static engine::Ref<UIDecisionPanel> question;
    if (question || SaveSystem::SaveBeforeLeaving()) return true;
    question = ui().ShowDecisionPanel({.headerText = "w_save_error_header",
                                       .bodyText = "save_leave_question",
                                       .spriteURL = "sprites/ui/519791-101_Warning-512",
                                       .buttonParams = {{.color = Look::DISMISS, .text = "w_no", .placeInRow = true},
                                                        {.color = Look::BAD,
                                                         .text = "w_exit",
                                                         .onButtonDown = [] { engine::application().Quit(); },
                                                         .placeInRow = true}}});
    return false;
}

}   // namespace

void AutoSaver::OnCreate() { engine::application().mayLeave = MayLeave; }

void AutoSaver::AutoSaveImmediate() { timeUntilAutoSave = timeUntilDeepSave = 0; }

void AutoSaver::OnFixedStep() {
    if (std::exchange(lastFrame, engine::clocks().FrameCount()) != engine::clocks().FrameCount()) TickQueue();
}

void AutoSaver::TickQueue() {
    if (SaveSystem::IsDeletingSave() || !SaveSystem::IsAutoSaveActive() || ++queuedFrames <= NeededFrames) return;
    queuedFrames = 0;
    SaveSystem::SaveIfQueued();
}

void AutoSaver::OnFrame() {
    SaveSystem::NoteOutcomes();
    // A stopped game makes no steps. What the player did before, or does in a panel, is saved all the same.
    if (engine::clocks().TimeScale() == 0) TickQueue();
    double passed = engine::clocks().RealDeltaTime();
    timeUntilAutoSave -= passed;
    timeUntilDeepSave -= passed;
    timeUntilNextWrite -= passed;
    if (timeUntilNextWrite > 0 || !SaveSystem::IsAutoSaveActive()) return;
    if (timeUntilDeepSave <= 0) {
        timeUntilDeepSave = timeBetweenDeepSaves;
        timeUntilNextWrite = timeBetweenTwoWrites;
        SaveSystem::SaveDeepBackup();
    } else if (timeUntilAutoSave <= 0) {
        timeUntilAutoSave = timeBetweenAutosaves;
        SaveSystem::QueueSave();
        SaveRestore::CheckToSaveBackup();
    }
}

void AutoSaver::OnAfterFrame() { SaveSystem::SaveIfWantedAtEndOfFrame(); }

void AutoSaver::OnApplicationQuit() {
    if (SaveSystem::IsAutoSaveActive()) SaveSystem::SaveGame();
}

}   // namespace game
