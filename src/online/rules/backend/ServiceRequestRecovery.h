#pragma once

namespace game {

// Guards one kind of request: one attempt at a time, each with a deadline, and a longer wait after each failure. All
// times are seconds of real time.
class ServiceRequestRecovery {
public:
    ServiceRequestRecovery(double timeoutSeconds, double retrySeconds, double maxRetrySeconds)
        : timeoutSeconds(timeoutSeconds), retrySeconds(retrySeconds), maxRetrySeconds(maxRetrySeconds) {}

    bool CanBegin(double now) const { return !inFlight && now >= retryAt; }
    std::optional<int> TryBegin(double now);   // the id of the new attempt
    bool IsCurrent(int id) const { return inFlight && id == attempt; }

    // The next three answer false, and change nothing, unless the attempt is the current one.
    bool Succeed(int id);
    bool Fail(int id, double now);
    bool Expire(double now) { return now >= deadline && Fail(attempt, now); }
    void Cancel();

    // --- Called by nobody today

    bool InFlight() const { return inFlight; }

private:
    static constexpr int MOST_FAILURES = 30;

    double timeoutSeconds, retrySeconds, maxRetrySeconds;
    int attempt = 0, failures = 0;
    double deadline = 0, retryAt = 0;
    bool inFlight = false;
};

}   // namespace game
