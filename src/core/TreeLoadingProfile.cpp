/*
 * Gathers the times of finished scopes in one shared capture and writes them out as text. A scope
 * takes the time when it begins and hands the difference to the capture when it ends. The capture
 * keeps sums and the slowest item for each phase, and a short ranking of single nodes.
 */
#include "core/TreeLoadingProfile.h"

#include <deque>

#include "engine/base/EnumNames.h"

using namespace engine;

namespace game {

namespace {

using Profile = TreeLoadingProfile;

Lasting<std::optional<Profile::Capture>> capture;
Lasting<double> buildStart = 0;

double NowMs() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// A measurement that comes before Reset starts a capture without a label.
Profile::Capture& Current() { return *capture ? **capture : capture->emplace(); }

ProfileLabel& MarkerOf(Profile::Phase phase) {
    static std::deque<ProfileLabel> markers;
    // The first call makes all labels in the order of the enum, so the size of the list is the
    // next phase.
    while (markers.size() < Profile::Count)
        markers.emplace_back(fmt::format("Quill.TreeLoading.{}", NameOf(Profile::Phase(markers.size()))));
    return markers[phase];
}

}   // namespace

void Profile::Scope::Begin() {
    // The marker begins before the clock is read and ends after it, so its own cost stays out of
    // the recorded time.
    MarkerOf(phase).Begin();
    started = NowMs();
}

void Profile::Scope::End() {
    Current().Add(phase, item, NowMs() - *started);
    MarkerOf(phase).End();
}

void Profile::Capture::Add(Phase phase, std::string_view item, double ms) {
    Timing& timing = timings[phase];
    ++timing.calls;
    timing.totalMs += ms;
    if (ms > timing.maxMs) timing.maxMs = ms, timing.slowestItem = item;
    if (phase != Node) return;
    // The list falls, so upper_bound finds the first smaller time: 5 goes into 9, 5, 2 between 5
    // and 2. A list that was full then loses its last entry.
    slowNodes.insert(std::ranges::upper_bound(slowNodes, ms, std::greater(), &SlowNode::ms), {std::string(item), ms});
    if (slowNodes.size() > MOST_SLOW_NODES) slowNodes.pop_back();
}

std::string Profile::Capture::Report() const {
    std::string report =
        fmt::format("The tree of \"{}\" took {:.1f} ms to build. The slowest, in ms:\n", label, buildElapsedMs);
    for (int phase = 0; phase < Count; ++phase) {
        const Timing& timing = timings[size_t(phase)];
        if (timing.calls > 0)
            report += fmt::format("{:11.2f}  {} {}\n", timing.maxMs, NameOf(Phase(phase)), timing.slowestItem);
    }
    for (const SlowNode& node : slowNodes) report += fmt::format("{:11.2f}  {}\n", node.ms, node.item);
    return report;
}

void Profile::Reset(std::string label) {
    if (Enabled()) *capture = Capture{.label = std::move(label)};
}

void Profile::BeginBuild() {
    if (Enabled()) buildStart = NowMs();
}

void Profile::EndBuild() {
    if (Enabled()) Current().buildElapsedMs = NowMs() - buildStart;
}

const Profile::Capture* Profile::Snapshot() { return *capture ? &**capture : nullptr; }

}   // namespace game
