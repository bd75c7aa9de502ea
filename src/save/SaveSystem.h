#pragma once

#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"

namespace game {

struct SaveFile;

// Holds automatic saves back while it lives, for work that must not be saved half done. Ends by itself; pauses of
// several owners don't disturb each other.
class AutoSavePause {
public:
    AutoSavePause() = default;   // a pause that holds nothing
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

// Where the whole game asks for saves. They are written in the background; an AutoSaver in each simulation's scene
// carries out what was only asked for.
class SaveSystem {
public:
    // The player's record as it was loaded or saved last. Items and the bank are in it as of then; its customVars,
    // timers and states are the live ones.
    static SaveFile& save();
    // Flags and counters of many features, by name.
    static engine::OrderedMap<std::string, int32_t>& statesDictionary();

    // Each simulation starts by reading the player's save, once its items are registered. When that fails midway, the
    // files stay as they are, nothing is saved until the next load, and the player is told. Answers whether it went
    // well.
    static bool InitSave();
    // True while a simulation runs and has its save.
    static bool HasGame();
    static bool SaveExists();   // the current slot has a file

    // Saves now. True once the record is in the hands of the writer; false when nothing may be saved at this moment.
    static bool SaveGame();
    // Saves now and waits for the disk. True when it is written.
    static bool SaveGameAndWait();
    // The player goes to another simulation or quits: false when they would lose something by it, because it can't be
    // written.
    static bool SaveBeforeLeaving();
    // The same, and then loads the scene at once. If nothing can be written, the player stays and is told so.
    static bool SaveAndLoad(const std::string& scene);
    static void SaveDeepBackup();
    inline static engine::Event<> OnDeepBackup;   // the backup's record is with the writer

    // Asks for a save soon: many requests within half a second make one save.
    static void QueueSave();
    // Asks for a save when everything of this frame has happened.
    static void QueueSaveAtEndOfFrame();

    [[nodiscard]] static AutoSavePause PauseAutoSave();
    static bool IsAutoSaveActive();

    // Puts another record in the place of the player's in all files, for the next scene to start from. Until then
    // nothing is saved, so that the live game doesn't come back. False, with everything as it was, when it can't be
    // written.
    static bool ReplaceSave(SaveFile record);
    inline static engine::Event<>
        OnReplaced;   // rooms forget what they haven't credited yet: it belongs to the old game

    // Lets go of the live game for one that is on the disk already, for the next scene to start from.
    static void DropGame();

    // Starts over with nothing but this much Varadodiz. From here until the next simulation starts, no request is
    // accepted. False when the files can't be written; then the game goes on.
    static bool DeleteSave(double premiumCurrency);
    static bool IsDeletingSave();
    static void CompleteSaveDeletion();

    // --- Called by nobody today

    static engine::Duration GetCurrentPlaytime();   // as the record has it
    static void AbortQueuedSave();

private:
    friend class AutoSaver;
    enum class Slot { Current, Other };
    static bool Save(Slot slot);
    static bool SaveAndWait(Slot slot);
    static void SaveIfQueued();
    static void SaveIfWantedAtEndOfFrame();
    static void NoteOutcomes();   // takes over what the writer reports
};

}   // namespace game
