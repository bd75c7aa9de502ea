#pragma once

#include "core/FrameTrigger.h"
#include "engine/base/ClassName.h"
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

// Figures that can be logged, alone or as a line of a group.
class StatTrackerBase {
public:
    explicit StatTrackerBase(std::string label) : label(std::move(label)) {}
    virtual ~StatTrackerBase() = default;
    virtual std::string GetText() const = 0;
    virtual void ZeroStats() = 0;
    void PrintStats() const;

protected:
    std::string label;
};

// Counts reads and writes of something.
class ReadWriteStats : public StatTrackerBase {
public:
    using StatTrackerBase::StatTrackerBase;
    ReadWriteStats& HideWrites() { return hidesWrites = true, *this; }
    void IncrementRead() { ++reads; }
    void IncrementWrite() { ++writes; }
    std::string GetText() const override;
    void ZeroStats() override { reads = writes = 0; }

private:
    int reads = 0, writes = 0;
    bool hidesWrites = false;
};

class ReadStats : public ReadWriteStats {
public:
    explicit ReadStats(std::string label) : ReadWriteStats(std::move(label)) { HideWrites(); }
};

class StatTrackerGroup : public StatTrackerBase {
public:
    using StatTrackerBase::StatTrackerBase;
    void AddStat(StatTrackerBase& stat) { tracked.push_back(&stat); }   // the statistics must live as long as the group
    std::string GetText() const override;
    void ZeroStats() override;

private:
    std::vector<StatTrackerBase*> tracked;
};

// Measures until its end, or until Exit. Without a marker, it does nothing.
using ProfileMarker = engine::ProfileLabel;
class ProfileGuard {
public:
    explicit ProfileGuard(ProfileMarker* setMarker) : marker(setMarker) {
        if (marker) marker->Begin();
    }
    ~ProfileGuard() { Exit(); }
    ProfileGuard(const ProfileGuard&) = delete;
    void Exit() {
        if (ProfileMarker* begun = std::exchange(marker, nullptr)) begun->End();
    }

private:
    ProfileMarker* marker;
};

// One label of the profiler for each key, made when it is first needed.
template <class Key>
class ProfileByKey {
public:
    // Without a caption the key names the label; a key that is a class, by the name of the class.
    engine::ProfileLabel& GetOrCreateMarker(const Key& key, std::string caption = "") {
        if constexpr (std::same_as<Key, const std::type_info*>) {
            if (caption.empty()) caption = engine::ClassName(*key);
        } else if constexpr (fmt::is_formattable<Key>::value) {
            if (caption.empty()) caption = fmt::format("{}", key);
        }
        return markers.try_emplace(key, std::move(caption)).first->second;
    }
    // Measures until the returned scope ends. For a null key, it measures nothing.
    ProfileGuard AutoMarker(const Key& key, std::string caption = "") {
        if constexpr (std::is_pointer_v<Key>)
            if (!key) return ProfileGuard(nullptr);
        return ProfileGuard(&GetOrCreateMarker(key, std::move(caption)));
    }

private:
    std::map<Key, engine::ProfileLabel> markers;
};

}   // namespace Tarn::Util
