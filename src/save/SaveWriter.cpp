/*
 * Hands save records to one background thread, which turns them into bytes and writes them. The
 * mutex guards the two waiting jobs, the flags and the outcomes; the condition variable wakes the
 * thread for work and Finish when the work is done.
 */
#include "save/SaveWriter.h"

#include "engine/system/Application.h"
#include "save/SaveFileIO.h"
#include "save/Serializer.h"

namespace game {

SaveWriter& saveWriter() {
    static SaveWriter writer;
    return writer;
}

SaveWriter::~SaveWriter() {
    {
        std::lock_guard lock(mutex);
        isEnding = true;
    }
    changed.notify_all();
    if (thread.joinable()) thread.join();
}

void SaveWriter::Write(int slot, SaveFile record) {
    std::string fault = engine::application().RestoreDataFolder();
    Job job{slot, SaveFileIO::GetSaveSlotFilename(slot), std::move(record)};
    {
        std::lock_guard lock(mutex);
        // Without its folder the save isn't queued; the fault becomes an outcome at once.
        if (!fault.empty()) return void(outcomes.push_back({slot, false, std::move(fault)}));
        (slot == SaveFileIO::SaveSlotDeepBackup ? deepBackup : save) = std::move(job);
        if (!thread.joinable()) thread = std::thread([this] { Run(); });
    }
    changed.notify_all();
}

void SaveWriter::Finish() {
    std::unique_lock lock(mutex);
    // A job leaves its place before it is written, so empty places alone don't mean that the disk
    // is done.
    changed.wait(lock, [this] { return !isWriting && !save && !deepBackup; });
}

std::vector<SaveWriter::Outcome> SaveWriter::TakeOutcomes() {
    std::lock_guard lock(mutex);
    return std::exchange(outcomes, {});
}

void SaveWriter::Run() {
    std::unique_lock lock(mutex);
    while (true) {
        changed.wait(lock, [this] { return save || deepBackup || isEnding; });
        // Reached with no job only when ending, so waiting saves are written first.
        if (!save && !deepBackup) return;
        Job job = *std::exchange(save ? save : deepBackup, std::nullopt);
        isWriting = true;
        // Unlocked during the slow part, so that Write can queue a newer save meanwhile.
        lock.unlock();
        std::string fault;
        bool isWritten = SaveFileIO::WriteSaveBytes(job.file, Quillon::Serializer::ToByteArray(job.record), fault);
        lock.lock();
        isWriting = false;
        outcomes.push_back({job.slot, isWritten, std::move(fault)});
        changed.notify_all();
    }
}

}   // namespace game
