#include "save/SaveSystem.h"

#include "engine/base/Log.h"
#include "save/SaveFile.h"

namespace game {

namespace {

struct Requests {
    bool queued = false;
    bool atEndOfFrame = false;
    bool deleting = false;
    std::set<int64_t> pauses;
    int64_t lastPause = 0;
};
Requests requests;

void EndPauses(std::set<int64_t>::iterator first, std::set<int64_t>::iterator last) {
    if (first == last) return;
    requests.pauses.erase(first, last);
    if (requests.pauses.empty()) engine::LogInfo("Auto save resumed");
}

}   // namespace

AutoSavePause& AutoSavePause::operator=(AutoSavePause&& other) noexcept {
    if (this != &other) {
        End();
        serial = std::exchange(other.serial, 0);
    }
    return *this;
}

void AutoSavePause::End() {
    auto held = requests.pauses.find(std::exchange(serial, 0));
    if (held != requests.pauses.end()) EndPauses(held, std::next(held));
}

void AutoSavePause::EndWithOlder() {
    EndPauses(requests.pauses.begin(), requests.pauses.upper_bound(std::exchange(serial, 0)));
}

bool AutoSavePause::IsHeld() const { return requests.pauses.contains(serial); }

SaveFile& SaveSystem::save() {
    static SaveFile record = SaveFile::Fresh();
    return record;
}

engine::OrderedMap<std::string, int32_t>& SaveSystem::statesDictionary() { return save().stateVars; }

bool SaveSystem::SaveGame() { return false; }
bool SaveSystem::SaveGameAndWait() { return SaveGame(); }

void SaveSystem::QueueSave() { requests.queued |= !requests.deleting; }
void SaveSystem::AbortQueuedSave() { requests.queued = false; }
void SaveSystem::QueueSaveAtEndOfFrame() { requests.atEndOfFrame |= !requests.deleting; }

AutoSavePause SaveSystem::PauseAutoSave() {
    if (requests.pauses.empty()) engine::LogInfo("Auto save paused");
    requests.pauses.insert(++requests.lastPause);
    return AutoSavePause(requests.lastPause);
}

bool SaveSystem::IsAutoSaveActive() { return requests.pauses.empty(); }

bool SaveSystem::IsDeletingSave() { return requests.deleting; }
void SaveSystem::CompleteSaveDeletion() { requests.deleting = false; }

}   // namespace game
