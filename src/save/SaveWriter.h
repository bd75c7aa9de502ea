#pragma once

#include <condition_variable>
#include <mutex>
#include <thread>

#include "save/SaveFile.h"

namespace game {

// Puts saves on the disk while the game goes on. Each file is replaced as a whole, so that at every moment a good one
// is there. Of saves that still wait only the newest is written; a deep backup waits beside them.
class SaveWriter {
public:
    struct Outcome {
        int slot;
        bool isWritten;
        std::string fault;
    };

    ~SaveWriter();   // writes what still waits

    // These functions are called from the main thread.
    void Write(int slot, SaveFile record);
    void Finish();                         // waits for the disk
    std::vector<Outcome> TakeOutcomes();   // what has happened since the last time

private:
    struct Job {
        int slot;
        std::filesystem::path file;
        SaveFile record;
    };

    void Run();

    std::mutex mutex;
    std::condition_variable changed;
    std::thread thread;   // there from the first save on
    std::optional<Job> save, deepBackup;
    bool isWriting = false, isEnding = false;
    std::vector<Outcome> outcomes;
};

SaveWriter& saveWriter();

}   // namespace game
