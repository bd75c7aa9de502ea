#pragma once

#include "core/FrameTrigger.h"
#include "engine/base/Profiler.h"
#include "engine/input/Input.h"

// Aids for developers who look for what happens too often. The game itself uses none of them.
namespace Tarn::Util {

namespace DebugUtil {
std::string GetStackTrace();   // the calls that lead here, the innermost first; "" if the system doesn't tell
void PrintStackTraceAsError(std::string_view header);
}   // namespace DebugUtil

// Counts how often something happens in a frame. The count is logged when it next happens in a later frame.
class FrameEventCounter {
public:
    FrameEventCounter(std::string caption, bool printsFrame, int printThreshold)
        : caption(std::move(caption)), printsFrame(printsFrame), printThreshold(printThreshold) {}
    void RaiseEvent();

private:
    FrameTrigger trigger;
    std::string caption;
    bool printsFrame;
    int printThreshold;
    int counter = 0;
};

// Counts reads and writes of something, alone or as a line of a group.
class ReadWriteStats {
public:
    explicit ReadWriteStats(std::string label) : label(std::move(label)) {}
    ReadWriteStats& HideWrites() { return hidesWrites = true, *this; }
    void IncrementRead() { ++reads; }
    void IncrementWrite() { ++writes; }
    std::string GetText() const;
    void ZeroStats() { reads = writes = 0; }

private:
    std::string label;
    int reads = 0, writes = 0;
    bool hidesWrites = false;
};

class ReadStats : public ReadWriteStats {
public:
    explicit ReadStats(std::string label) : ReadWriteStats(std::move(label)) { HideWrites(); }
};

class StatTrackerGroup {
public:
    explicit StatTrackerGroup(std::string label) : label(std::move(label)) {}
    void AddStat(ReadWriteStats& stat) { tracked.push_back(&stat); }   // the statistics must live as long as the group
    std::string GetText() const;
    void PrintStats() const;
    void ZeroStats();

private:
    std::string label;
    std::vector<ReadWriteStats*> tracked;
};

// One label of the profiler for each key, made when it is first needed.
template <class Key>
class ProfileByKey {
public:
    engine::ProfileLabel& GetOrCreateMarker(const Key& key, std::string caption) {
        return markers.try_emplace(key, std::move(caption)).first->second;
    }
    // Measures until the returned scope ends.
    engine::ProfileScope AutoMarker(const Key& key, std::string caption) {
        return engine::ProfileScope(GetOrCreateMarker(key, std::move(caption)));
    }

private:
    std::map<Key, engine::ProfileLabel> markers;
};

}   // namespace Tarn::Util
