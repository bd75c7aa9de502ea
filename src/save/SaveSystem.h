#pragma once

#include "engine/base/OrderedMap.h"

namespace game {

struct SaveFile;

// Holds automatic saves back while it lives, for work that must not be saved half done. Ends by itself; pauses of several
// owners don't disturb each other.
class AutoSavePause {
public:
    AutoSavePause() = default;   // holds nothing
    AutoSavePause(AutoSavePause&& other) noexcept : serial(std::exchange(other.serial, 0)) {}
    AutoSavePause& operator=(AutoSavePause&& other) noexcept;
    ~AutoSavePause() { End(); }

    void End();
    // For a scene that has started: ends this pause and all that began before it, whose scenes are gone.
    void EndWithOlder();
    bool IsHeld() const;

private:
    friend class SaveSystem;
    explicit AutoSavePause(int64_t serial) : serial(serial) {}
    int64_t serial = 0;
};

// Where the whole game asks for saves. A save is written in the background; see SaveGame for when to wait for it.
class SaveSystem {
public:
    // The player's record as it was loaded or saved last. Items and the bank are in it as of then; its customVars, timers
    // and states are the live ones.
    static SaveFile& save();
    // Flags and counters of many features, by name.
    static engine::OrderedMap<std::string, int32_t>& statesDictionary();

    // Saves now. True once the record is in the hands of the writer; false when nothing may be saved at this moment.
    static bool SaveGame();
    // Saves now and waits for the disk: before a scene changes, progress is reset or the game quits. True when it is written.
    static bool SaveGameAndWait();

    // Wanted soon: many requests within half a second make one save.
    static void QueueSave();
    static void AbortQueuedSave();
    // Wanted when everything of this frame has happened.
    static void QueueSaveAtEndOfFrame();

    [[nodiscard]] static AutoSavePause PauseAutoSave();
    static bool IsAutoSaveActive();

    // From a deletion until the next simulation starts no request is accepted, so that nothing old comes back.
    static bool IsDeletingSave();
    static void CompleteSaveDeletion();
};

}   // namespace game
