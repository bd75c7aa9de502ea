#pragma once

namespace game {

// How an earlier process of the game ended, where the platform keeps a record of that.
struct ExitRecord {
    enum class Reason : int {
        UNKNOWN,
        EXIT_SELF,
        SIGNALED,
        LOW_MEMORY,
        CRASH,
        CRASH_NATIVE,
        ANR,   // it stopped responding
        INITIALIZATION_FAILURE,
        PERMISSION_CHANGE,
        EXCESSIVE_RESOURCE_USAGE,
        USER_REQUESTED,
        USER_STOPPED,
        DEPENDENCY_DIED,
        OTHER,
        FREEZER,
        PACKAGE_STATE_CHANGE,
        PACKAGE_UPDATED,
    };

    int64_t timestamp = 0;
    Reason reason = Reason::UNKNOWN;
    int importance = 0, status = 0;
    int64_t pssKB = 0, rssKB = 0;
    std::string description;
    bool mainProcess = true;
};

// Reports each such record once: all as breadcrumbs, the serious ones to analytics. Linux keeps none.
class ExitInfoReporter {
public:
    // The arguments are what the last run noted about itself. Only the first call of a run does anything.
    static void CheckOnce(std::string_view prevState, std::string_view prevLastPoint);
};

}   // namespace game
