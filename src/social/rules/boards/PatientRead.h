#pragma once

#include "engine/base/Log.h"
#include "engine/scene/Routine.h"
#include "online/rules/backend/BackendGateway.h"

// Reads of an event's board, which are sent again when they fail: after one second, after two, and so on.
namespace game::PatientRead {

constexpr int MAX_ATTEMPTS = 5;   // further attempts after the first
constexpr engine::Duration PAUSE_PER_ATTEMPT = engine::Duration::Seconds(1);

// Called at each failure; the first attempt is 1.
using Complaint = std::function<void(int attempt, const BackendError& error)>;

// Sends a request until it succeeds or MAX_ATTEMPTS have failed; `answer` then gets the last error. While nobody is
// logged in, nothing is repeated.
template <class Request>
engine::Routine Attempt(Request request, AnswerTo<Request> answer, Complaint complain, int attempts) {
    if (attempts > 0) co_await engine::RealTime{PAUSE_PER_ATTEMPT * attempts};
    if (answer.owner.IsGone()) co_return;
    auto failed = [=](const BackendError& error) {
        engine::LogWarning("{}", error.GenerateErrorReport());
        if (complain) complain(attempts + 1, error);
        if (attempts >= MAX_ATTEMPTS || !BackendGateway::IsClientLoggedIn()) return answer.Fail(error);
        engine::StartRoutine(Attempt(request, answer, complain, attempts + 1));
    };
    BackendGateway::Operation<Request>()(request, {answer.owner, answer.onSuccess, failed});
}

template <class Request>
void Send(Request request, AnswerTo<Request> answer, Complaint complain = {}) {
    engine::StartRoutine(Attempt(std::move(request), std::move(answer), std::move(complain), 0));
}

}   // namespace game::PatientRead
