#include "save/SaveNotices.h"

#include "engine/base/Lasting.h"
#include "save/SaveSystem.h"

namespace game {

namespace {
engine::Lasting<std::vector<SaveNotice>> waiting;
}

void SaveNotice::Add(SaveNotice notice) {
    // The details may differ: of the save's two files, they name the one that failed last.
    if (std::ranges::find(*waiting, notice.body, &SaveNotice::body) == waiting->end())
        waiting->push_back(std::move(notice));
}

bool SaveNotice::IsWaiting() { return !waiting->empty(); }

std::optional<SaveNotice> SaveNotice::TakeNext() {
    if (waiting->empty()) return {};
    SaveNotice next = std::move(waiting->front());
    waiting->erase(waiting->begin());
    return next;
}

void SaveNotice::MarkAsRead() const {
    if (dueKey.empty()) return;
    SaveSystem::statesDictionary().Remove(dueKey);
    SaveSystem::QueueSave();
}

}   // namespace game
