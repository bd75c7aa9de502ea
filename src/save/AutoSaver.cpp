#include "save/AutoSaver.h"

#include "engine/base/Clocks.h"
#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "engine/system/Application.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"

namespace game {

namespace {

constexpr double timeBetweenQueuedSaves = 0.5;
constexpr double timeBetweenAutosaves = 30;
constexpr double timeBetweenDeepSaves = 120;
constexpr double timeBetweenTwoWrites = 1;

// Seconds of real time until the next save of each kind. They run on from scene to scene.
engine::Lasting<double> timeUntilQueuedSave = timeBetweenQueuedSaves;
engine::Lasting<double> timeUntilAutoSave = timeBetweenAutosaves;
engine::Lasting<double> timeUntilDeepSave = timeBetweenDeepSaves;
engine::Lasting<double> timeUntilNextWrite = 0;

}   // namespace

void AutoSaver::AutoSaveImmediate() { timeUntilAutoSave = timeUntilDeepSave = 0; }
double AutoSaver::SecondsUntilDeepSave() { return timeUntilDeepSave; }

void AutoSaver::OnFrame() {
    SaveSystem::NoteOutcomes();
    double passed = engine::clocks().RealDeltaTime();
    timeUntilAutoSave -= passed;
    timeUntilDeepSave -= passed;
    timeUntilNextWrite -= passed;
    bool isActive = SaveSystem::IsAutoSaveActive();
    if (isActive && (timeUntilQueuedSave -= passed) <= 0) {
        timeUntilQueuedSave = timeBetweenQueuedSaves;
        SaveSystem::SaveIfQueued();
    }
    if (timeUntilNextWrite > 0) return;
    // What falls due during a pause is left out, and not made up for.
    if (timeUntilDeepSave <= 0) {
        timeUntilDeepSave = timeBetweenDeepSaves;
        if (!isActive) return;
        timeUntilNextWrite = timeBetweenTwoWrites;
        SaveSystem::SaveDeepBackup();
    } else if (timeUntilAutoSave <= 0) {
        timeUntilAutoSave = timeBetweenAutosaves;
        if (!isActive) return;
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
