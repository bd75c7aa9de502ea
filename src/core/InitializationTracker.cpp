#include "core/InitializationTracker.h"

#include "engine/base/Log.h"

namespace Quill::Util {

namespace {

// A cleanup that fails must not keep the others from running.
void Clean(IInit* object) {
    try {
        if (object) object->Cleanup();
    } catch (const std::exception& error) {
        engine::LogError("A clean-up failed ({}); the others go on", error.what());
    }
}

}   // namespace

void InitializationTracker::InitObject(IInit* object) {
    if (!object) return;
    tracked.push_back({object, {}});
    object->Init();
}

void InitializationTracker::CleanupObject(IInit* object) {
    if (!object) return;
    Clean(object);
    auto found = std::ranges::find_if(tracked, [&](const Tracked& entry) { return entry.object == object; });
    if (found != tracked.end()) tracked.erase(found);
}

void InitializationTracker::CleanupAll() {
    for (Tracked& entry : std::exchange(tracked, {})) {
        entry.connection.Disconnect();
        Clean(entry.object.Get());
    }
}

}   // namespace Quill::Util
