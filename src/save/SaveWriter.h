#pragma once

#include <condition_variable>
#include <mutex>
#include <thread>

namespace game {

// Puts saves on the disk while the game goes on. Each file is replaced as a whole, so that at every moment a good one
// is there. Of saves that still wait only the newest is written.
class SaveWriter {
public:
    enum class Target {
        CurrentSlot,
        OtherSlot,   // which becomes the current one once it is written
        DeepBackup,
    };
    struct Outcome {
        Target target;
        int slot;
        bool isWritten;
    };

    ~SaveWriter();   // writes what still waits

    // All from the main thread. `currentSlot` counts when nothing is on its way that would change it.
    void Write(Target target, std::string bytes, int currentSlot);
    void Finish();                         // waits for the disk
    std::vector<Outcome> TakeOutcomes();   // what has happened since the last time

private:
    struct Job {
        Target target;
        std::string bytes;
        std::array<std::filesystem::path, 3> files;   // by slot
    };

    void Run();

    std::mutex mutex;
    std::condition_variable changed;
    std::thread thread;   // there from the first save on
    std::optional<Job> save, deepBackup;
    int slot = 0;
    bool isWriting = false, isEnding = false;
    std::vector<Outcome> outcomes;
};

SaveWriter& saveWriter();

}   // namespace game
