/*
 * Turns queued rows into JSON batches of at most eleven and raises OnBatch for each. ProcessLoop
 * looks once a second and starts ProcessQueue only when the pause after the last batch is over.
 */
#include "tuning/rules/live/SheetReporter.h"

#include "engine/net/Json.h"

using namespace engine;

namespace game {

Routine SheetReporter::ProcessLoop() {
    while (true) {
        if (!processing) StartRoutine(ProcessQueue());
        co_await 1_s;
    }
}

Routine SheetReporter::ProcessQueue() {
    processing = true;
    auto end = queue.begin() + std::ptrdiff_t(std::min(queue.size(), MAXSEND));
    Json::Array batch;
    for (const LogMsg& msg : std::span(queue.begin(), end)) {
        Json::Object row;
        // A row needs a value for every header; at() throws on a shorter one.
        for (size_t i = 0; i < TABLE_HEADERS.size(); ++i) row.emplace_back(TABLE_HEADERS[i], msg.at(i));
        batch.emplace_back(std::move(row));
    }
    queue.erase(queue.begin(), end);
    OnBatch.Raise(Json(std::move(batch)).ToString());
    co_await interval;
    processing = false;
}

}   // namespace game
