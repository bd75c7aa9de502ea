/*
 * Passes breadcrumbs, keys and faults on to the telemetry sink, and keeps breadcrumbs and keys
 * back while that isn't ready. The public functions all run through Guarded, which takes the lock
 * and catches exceptions; inside it, Admit applies the limits and FlushedSink sends what waited
 * before anything new. The counts and the waiting reports share one State, which may be touched
 * only under the lock.
 */
#include "core/CrashReporter.h"

#include <deque>
#include <mutex>

#include "core/Telemetry.h"
#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"

namespace game {

namespace {

using Counts = std::unordered_map<std::string, int>;

struct State {
    Counts breadcrumbCounts, nonFatalCounts;
    std::deque<std::string> pendingBreadcrumbs;
    engine::OrderedMap<std::string, std::string> pendingKeys;
};
engine::Lasting<State> state;
std::mutex sync;   // held while the sink is called, so that reports that waited go out before newer ones

// Counts a signature, unless that would pass a limit.
bool Admit(Counts& counts, std::string signature, int mostOfOne, size_t mostSignatures) {
    auto found = counts.find(signature);
    if (found == counts.end()) {
        // A full table refuses only new signatures; known ones still count up to their own limit.
        if (counts.size() >= mostSignatures) return false;
        found = counts.emplace(std::move(signature), 0).first;
    }
    if (found->second >= mostOfOne) return false;
    ++found->second;
    return true;
}

// Hands the sink all reports that waited, and answers it; null while the sink isn't ready.
TelemetrySink* FlushedSink() {
    if (!Telemetry::IsReady()) return nullptr;
    TelemetrySink* sink = Telemetry::Sink();
    // Keys are cleared after all are sent, while a breadcrumb leaves the queue before it is sent:
    // if the sink throws, the keys go out again next time, but that one breadcrumb is dropped.
    for (const auto& [name, value] : state->pendingKeys) sink->SetCustomKey(name, value);
    state->pendingKeys.Clear();
    while (!state->pendingBreadcrumbs.empty()) {
        std::string line = std::move(state->pendingBreadcrumbs.front());
        state->pendingBreadcrumbs.pop_front();
        sink->Log(line);
    }
    return sink;
}

void Guarded(const char* operation, auto work) {
    // Without a sink nothing is counted or kept either; reports wait only for a sink that exists
    // but isn't ready.
    if (!Telemetry::Sink()) return;
    try {
        std::lock_guard lock(sync);
        work();
    } catch (const std::exception& fault) {
        // The lock is already released here, as the guard ends with the try block.
        engine::LogWarning("CrashReporter.{} failed: {}", operation, fault.what());
    }
}

void WhenReady(const char* operation, void (TelemetrySink::*send)(std::string_view), std::string_view text) {
    Guarded(operation, [&] {
        if (TelemetrySink* sink = FlushedSink()) (sink->*send)(text);
    });
}

std::string_view FirstLine(std::string_view text) {
    size_t end = text.find('\n');
    // A text that begins with a line break is kept whole, so that its signature has more than the
    // tag.
    return end == 0 ? text : text.substr(0, end);
}

}   // namespace

void CrashReporter::Breadcrumb(std::string_view category, std::string_view event, std::string_view details,
                               Limit limit) {
    Guarded("Breadcrumb", [&] {
        // Always lifts the limit for one signature only; the limit on different signatures still
        // holds.
        int most = limit == Limit::Always ? std::numeric_limits<int>::max() : MaxBreadcrumbsPerSignature;
        std::string signature = fmt::format("{}|{}|{}", category, event, details);
        if (!Admit(state->breadcrumbCounts, signature, most, MaxUniqueBreadcrumbSignaturesPerSession)) return;
        std::string line = fmt::format("[{}] {}{}{}", category, event, details.empty() ? "" : ": ", details);
        if (TelemetrySink* sink = FlushedSink()) return sink->Log(line);
        if (state->pendingBreadcrumbs.size() >= MaxPendingBreadcrumbs) state->pendingBreadcrumbs.pop_front();
        state->pendingBreadcrumbs.push_back(std::move(line));
    });
}

void CrashReporter::SetKey(std::string_view name, std::string_view value) {
    Guarded("SetKey", [&] {
        if (TelemetrySink* sink = FlushedSink()) sink->SetCustomKey(name, value);
        else state->pendingKeys.Set(std::string(name), std::string(value));
    });
}

void CrashReporter::FlushPending() { Guarded("FlushPending", FlushedSink); }

void CrashReporter::NonFatal(std::string_view tag, std::string_view message) {
    Guarded("NonFatal", [&] {
        // Asked before Admit, so that a fault that is lost doesn't use up one of its three
        // reports.
        if (!Telemetry::IsReady()) return;
        std::string signature = fmt::format("{}|{}", tag, FirstLine(message));
        if (!Admit(state->nonFatalCounts, signature, MaxNonFatalsPerSignature, MaxUniqueSignaturesPerSession)) return;
        TelemetrySink* sink = FlushedSink();
        sink->Log(fmt::format("[nonfatal] tag={}", tag));
        sink->LogException(message);
    });
}

void CrashReporter::Log(std::string_view line) { WhenReady("Log", &TelemetrySink::Log, line); }

void CrashReporter::LogException(std::string_view message) {
    WhenReady("LogException", &TelemetrySink::LogException, message);
}

void CrashReporter::SetUserId(std::string_view id) { WhenReady("SetUserId", &TelemetrySink::SetCrashUserId, id); }

}   // namespace game
