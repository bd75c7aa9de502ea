#include "save/SaveWriter.h"

#include "save/SaveFileIO.h"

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

void SaveWriter::Write(Target target, std::string bytes, int currentSlot) {
    using namespace SaveFileIO;
    Job job{target,
            std::move(bytes),
            {GetSaveSlotFilename(SaveSlot1), GetSaveSlotFilename(SaveSlot2), GetSaveSlotFilename(SaveSlotDeepBackup)}};
    {
        std::lock_guard lock(mutex);
        if (!isWriting && !save && outcomes.empty()) slot = currentSlot;
        (target == Target::DeepBackup ? deepBackup : save) = std::move(job);
        if (!thread.joinable()) thread = std::thread([this] { Run(); });
    }
    changed.notify_all();
}

void SaveWriter::Finish() {
    std::unique_lock lock(mutex);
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
        if (!save && !deepBackup) return;
        Job job = *std::exchange(save ? save : deepBackup, std::nullopt);
        int target = job.target == Target::DeepBackup  ? SaveFileIO::SaveSlotDeepBackup
                     : job.target == Target::OtherSlot ? SaveFileIO::GetOtherSaveSlotIndex(slot)
                                                       : slot;
        isWriting = true;
        lock.unlock();
        bool isWritten = SaveFileIO::WriteSaveBytes(job.files.at(size_t(target)), job.bytes);
        lock.lock();
        isWriting = false;
        if (isWritten && job.target == Target::OtherSlot) slot = target;
        outcomes.push_back({job.target, target, isWritten});
        changed.notify_all();
    }
}

}   // namespace game
