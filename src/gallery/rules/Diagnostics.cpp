/*
 * Turns call stacks, event counts per frame and read/write statistics into text for the error log.
 * A group has no figures of its own: it builds its text from the statistics it points to, and
 * zeroing it zeroes them.
 */
#include "gallery/rules/Diagnostics.h"

#include <execinfo.h>

#include "engine/base/Log.h"

namespace Tarn::Util {

std::string DebugUtil::GetStackTrace() {
    std::array<void*, 64> calls{};
    int count = backtrace(calls.data(), int(calls.size()));
    // The names and their array come as one malloc'd block, so a single free releases them all.
    std::unique_ptr<char*, decltype(&std::free)> names(backtrace_symbols(calls.data(), count), std::free);
    if (!names) {
        std::string error = std::generic_category().message(errno);
        engine::LogError("Error getting stack trace: {}", error);
        return fmt::format("<error getting stack trace: {}>", error);
    }
    std::string text;
    // Entry 0 is this function itself, so the text starts with its caller.
    for (int i = 1; i < count; ++i) text += fmt::format("{}\n", names.get()[i]);
    return text;
}

void DebugUtil::PrintStackTraceAsError(std::string_view header) {
    engine::LogError("{}{}{}", header, header.empty() ? "" : ": \n", GetStackTrace());
}

void FrameEventCounter::RaiseEvent() {
    auto [isNewFrame, frameBefore] = trigger.TryTriggerAndGetFrame();
    if (isNewFrame) {
        // The counter still holds the total of the earlier frame here, so it has to be printed and
        // zeroed before the present event is counted. With a threshold of 3, three events in one
        // frame and one in a later frame log 3 and leave the counter at 1.
        if (counter >= printThreshold) {
            engine::LogError("{}{}: {}", printsFrame ? fmt::format("frame={}: ", frameBefore) : "", caption, counter);
        }
        counter = 0;
    }
    ++counter;
}

std::string ReadWriteStats::GetText() const {
    return fmt::format("{}: read={}", label, reads) + (hidesWrites ? "" : fmt::format(", write={}", writes));
}

std::string StatTrackerGroup::GetText() const {
    std::string text = label + ": \n";
    for (const StatTrackerBase* stat : tracked) text += "\t" + stat->GetText() + "\n";
    return text;
}

void StatTrackerBase::PrintStats() const { engine::LogError("{}: {}", engine::clocks().FrameCount(), GetText()); }

void StatTrackerGroup::ZeroStats() {
    for (StatTrackerBase* stat : tracked) stat->ZeroStats();
}

}   // namespace Tarn::Util
