#include "presentation/audio/AudioTrace.h"

#include "core/Constants.h"
#include "engine/base/Clocks.h"

using engine::clocks;

namespace game {

void AudioTrace::Initialize() {
    Clear();
    Recording = !Constants::IsProduction();
}

void AudioTrace::Record(std::string_view id, std::string_view clipName, float volume, Outcome outcome) {
    if (!Recording) return;
    if (requests->size() == Capacity) requests->pop_front();
    requests->push_back(
        {clocks().FrameCount(), clocks().RealTime(), std::string(id), std::string(clipName), volume, outcome});
}

const AudioTrace::Request& AudioTrace::Get(size_t offset) {
    static const Request NONE;
    return offset < requests->size() ? (*requests)[requests->size() - 1 - offset] : NONE;
}

}   // namespace game
