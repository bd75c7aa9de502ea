#include "online/rules/backend/ServiceRequestRecovery.h"

namespace game {

std::optional<int> ServiceRequestRecovery::TryBegin(double now) {
    if (!CanBegin(now)) return {};
    inFlight = true;
    deadline = now + timeoutSeconds;
    return ++attempt;
}

bool ServiceRequestRecovery::Succeed(int id) {
    if (!IsCurrent(id)) return false;
    inFlight = false;
    retryAt = failures = 0;
    return true;
}

bool ServiceRequestRecovery::Fail(int id, double now) {
    if (!IsCurrent(id)) return false;
    inFlight = false;
    failures = std::min(failures + 1, MOST_FAILURES);
    retryAt = now + std::min(retrySeconds * failures, maxRetrySeconds);
    return true;
}

void ServiceRequestRecovery::Cancel() {
    inFlight = false;
    ++attempt;
}

}   // namespace game
