#include "save/AutoSaver.h"

#include "engine/base/Clocks.h"
#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "engine/system/Application.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"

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

}   // namespace

void AutoSaver::AutoSaveImmediate() { timeUntilAutoSave = timeUntilDeepSave = 0; }
double AutoSaver::SecondsUntilDeepSave() { return timeUntilDeepSave; }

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
    if (SaveSystem::SaveBeforeLeaving()) return;
    engine::LogError("[Save] The last save failed: what happened since the one before is lost");
    engine::application().Fail();
}

}   // namespace game
