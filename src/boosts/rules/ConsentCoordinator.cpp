/*
 * Asks the consent service one thing at a time and tells the callers when the whole flow is over.
 * Begin starts with an update or the privacy form, and a successful update may lead on to the
 * automatic form. The service can answer from any thread: the answer waits in an Inbox until
 * OnFrame hands it to TakeAnswer, which asks the next question or calls Finish. While isBusy is
 * set, no second flow begins.
 */
#include "boosts/rules/ConsentCoordinator.h"

#include <boost/core/demangle.hpp>
#include <mutex>

#include "core/CrashReporter.h"
#include "engine/base/EnumNames.h"

using namespace engine;

namespace game {

// Keeps the first answer of the service, from whichever thread it comes.
struct ConsentCoordinator::Inbox {
    std::once_flag filling;
    std::optional<ConsentService::Error> error;
    std::atomic<bool> isAnswered = false;

    // Later answers are dropped. The error is written before the atomic flag is set, so a thread
    // that sees isAnswered also sees the whole error.
    void Put(std::optional<ConsentService::Error> answer) {
        std::call_once(filling, [&] {
            error = std::move(answer);
            isAnswered = true;
        });
    }
};

// For a reference to a polymorphic type, typeid gives the class that was really thrown, not
// std::exception.
static std::string KindOf(const std::exception& fault) { return boost::core::demangle(typeid(fault).name()); }

static std::string StageOf(auto step, std::string_view what) {
    // Indexed by Step, so the names must keep the order of its enumerators. Form with "done" gives
    // "consent_form_done".
    constexpr const char* NAMES[] = {"update", "form", "privacy"};
    return fmt::format("consent_{}_{}", NAMES[size_t(step)], what);
}

void ConsentCoordinator::LeaveBreadcrumb(const std::string& stage, const std::string& details) {
    CrashReporter::Breadcrumb("consent", stage, details);
}

bool ConsentCoordinator::ReadEligibility() {
    try {
        return service->CanRequestAds();
    } catch (const std::exception& fault) {
        Report("consent_status_exception", KindOf(fault));
        return false;
    }
}

std::string ConsentCoordinator::ReadStatusForLog() const {
    try {
        return std::string(NameOf(service->ConsentStatus()));
    } catch (const std::exception& fault) {
        return "error_" + KindOf(fault);
    }
}

void ConsentCoordinator::GatherAtStartup(ConsentService::Request parameters, Completion completed,
                                         Diagnostic diagnostic) {
    // A caller who comes during a flow is told of its end too, but the new parameters and
    // diagnostic are not used.
    if (isBusy) return completions.push_back(std::move(completed));
    request = std::move(parameters);
    Begin(Step::Update, std::move(completed), std::move(diagnostic));
}

bool ConsentCoordinator::RefreshForAds(Completion completed, Diagnostic diagnostic) {
    // When refused, the completion is dropped and won't run; the caller learns it from the false.
    if (isBusy || clocks().RealTime() < nextRefreshTime) return false;
    Begin(Step::Update, std::move(completed), std::move(diagnostic));
    return true;
}

bool ConsentCoordinator::ShowPrivacyOptions(Completion completed, Diagnostic diagnostic) {
    if (isBusy) return false;
    Begin(Step::Privacy, std::move(completed), std::move(diagnostic));
    return true;
}

void ConsentCoordinator::Begin(Step first, Completion completed, Diagnostic diagnostic) {
    isBusy = true;
    completions = {std::move(completed)};
    report = std::move(diagnostic);
    Ask(first);
}

void ConsentCoordinator::Ask(Step next) {
    step = next;
    Report(StageOf(step, "start"));
    // Each question gets its own inbox, which the answer callback keeps alive. A late answer to an
    // earlier question lands in the old inbox and can't be taken for the current one.
    inbox = std::make_shared<Inbox>();
    ConsentService::Answer answer = std::bind_front(&Inbox::Put, inbox);
    try {
        if (step == Step::Update) service->Update(request, answer);
        else if (step == Step::Form) service->ShowFormIfRequired(answer);
        else service->ShowPrivacyOptionsForm(answer);
    } catch (const std::exception& fault) {
        std::string stage = StageOf(step, "exception");
        Report(stage, KindOf(fault));
        LogWarning("[Consent] {}: {}", stage, fault.what());
        Finish(stage);
    }
}

// The inbox is taken out before TakeAnswer, which may ask the next question and put a new one in
// its place. If that one is answered at once, the loop handles it in the same frame.
void ConsentCoordinator::OnFrame() {
    while (inbox && inbox->isAnswered) TakeAnswer(std::exchange(inbox, nullptr)->error);
}

void ConsentCoordinator::TakeAnswer(const std::optional<ConsentService::Error>& error) {
    std::string stage = StageOf(step, "done");
    std::string status = step == Step::Form ? " status=" + ReadStatusForLog() : "";
    Report(stage, "error=" + (error ? std::to_string(error->code) : "none") + status);
    if (error) LogWarning("[Consent] {} error={}: {}", stage, error->code, error->message);

    if (step != Step::Update) {
        automaticFormCompleted |= !error;
        return Finish(fmt::format("{}_{}", step == Step::Form ? "form" : "privacy", error ? "error" : "complete"));
    }
    if (error) return Finish("update_error");
    // The automatic form is skipped once a form has completed without an error, or when its
    // attempts are used up. After a failed form, a later refresh can try again.
    if (automaticFormCompleted || automaticFormAttempts >= MaxAutomaticFormAttempts) return Finish("status_refreshed");
    ++automaticFormAttempts;
    Ask(Step::Form);
}

void ConsentCoordinator::Finish(std::string outcome) {
    // The state is cleared before the completions run, so that one of them may begin a new flow.
    // The list is taken out first, because Begin would replace it during the loop.
    isBusy = false;
    inbox = nullptr;
    report = nullptr;
    nextRefreshTime = clocks().RealTime() + RetryDelay;
    for (const Completion& completed : std::exchange(completions, {})) {
        if (completed) completed({outcome});
    }
}

void ConsentCoordinator::Report(const std::string& stage, const std::string& details) const {
    try {
        // A diagnostic that throws is only logged, so it can't break off the flow it reports on.
        if (report) report(stage, details);
    } catch (const std::exception& fault) {
        LogWarning("[Consent] Diagnostic failed: {}", fault.what());
    }
}

}   // namespace game
