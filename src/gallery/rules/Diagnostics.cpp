#include "gallery/rules/Diagnostics.h"

#include "engine/base/Log.h"

namespace Tarn::Util {

void FrameEventCounter::RaiseEvent() {
    auto [isNewFrame, frameBefore] = trigger.TryTriggerAndGetFrame();
    if (isNewFrame) {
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
    for (const ReadWriteStats* stat : tracked) text += "\t" + stat->GetText() + "\n";
    return text;
}

void StatTrackerGroup::PrintStats() const { engine::LogError("{}: {}", engine::clocks().FrameCount(), GetText()); }

void StatTrackerGroup::ZeroStats() {
    for (ReadWriteStats* stat : tracked) stat->ZeroStats();
}

}   // namespace Tarn::Util
