#pragma once

namespace game {

// Tells the crash reports what happened before: breadcrumbs, keys that describe the game's state, and faults that were
// survived. The number of reports is limited, so that a loop can't flood the sink. Any thread may call these functions,
// and none throws.
class CrashReporter {
public:
    static constexpr int MaxBreadcrumbsPerSignature = 5;
    static constexpr size_t MaxUniqueBreadcrumbSignaturesPerSession = 400;
    static constexpr size_t MaxPendingBreadcrumbs = 50;
    static constexpr int MaxNonFatalsPerSignature = 3;
    static constexpr size_t MaxUniqueSignaturesPerSession = 50;

    enum class Limit { Counted, Always };   // Always: even if the same breadcrumb was left five times before

    // Breadcrumbs and keys wait until the sink is ready.
    static void Breadcrumb(std::string_view category, std::string_view event, std::string_view details = "",
                           Limit limit = Limit::Counted);
    static void SetKey(std::string_view name, std::string_view value);
    static void FlushPending();

    // Faults that are reported before the sink is ready are lost.
    static void NonFatal(std::string_view tag, std::string_view message);
    static void NonFatal(std::string_view tag, const std::exception& fault) { NonFatal(tag, fault.what()); }
    static void Log(std::string_view line);               // sent as it stands, and not counted
    static void LogException(std::string_view message);   // sent as it stands, and not counted
    static void SetUserId(std::string_view id);
};

}   // namespace game
