#pragma once

#include "boosts/rules/ConsentService.h"
#include "core/Singleton.h"

namespace game {

// Runs one operation of the consent service at a time, and brings its answers to the main thread. Errors of the service
// reach callers only as an outcome. The coordinator lasts as long as the program.
class ConsentCoordinator final : public PerfectSingleton<ConsentCoordinator> {
public:
    static constexpr int MaxAutomaticFormAttempts = 3;
    static constexpr double RetryDelay = 15;

    struct Result {
        std::string outcome;   // "form_complete", "update_error" and so on
    };
    using Completion = std::function<void(const Result&)>;
    using Diagnostic = std::function<void(const std::string& stage, const std::string& details)>;
    static void LeaveBreadcrumb(const std::string& stage, const std::string& details);   // the usual diagnostic

    static ConsentCoordinator& Shared() { return instance(); }
    std::shared_ptr<ConsentService> service = std::make_shared<ConsentService>();

    bool IsBusy() const { return isBusy; }
    bool CanRequestAds() { return !isBusy && ReadEligibility(); }
    bool ReadEligibility();
    std::string ReadStatusForLog() const;

    // While another operation runs, `completed` gets the outcome of that one.
    void GatherAtStartup(ConsentService::Request parameters, Completion completed, Diagnostic diagnostic);
    // Both return false and start nothing while an operation runs. RefreshForAds also does so within RetryDelay of the
    // last operation.
    bool RefreshForAds(Completion completed, Diagnostic diagnostic);
    bool ShowPrivacyOptions(Completion completed, Diagnostic diagnostic);

    void OnCreate() override { object().KeepAcrossScenes(); }
    void OnFrame() override;

private:
    enum class Step { Update, Form, Privacy };
    struct Inbox;

    void Begin(Step first, Completion completed, Diagnostic diagnostic);
    void Ask(Step step);
    void TakeAnswer(const std::optional<ConsentService::Error>& error);
    void Finish(std::string outcome);
    void Report(const std::string& stage, const std::string& details = "") const;

    ConsentService::Request request;
    std::shared_ptr<Inbox> inbox;   // for the running request alone: late answers reach an older inbox
    Step step = Step::Update;
    std::vector<Completion> completions;
    Diagnostic report;
    bool isBusy = false, automaticFormCompleted = false;
    int automaticFormAttempts = 0;
    double nextRefreshTime = 0;
};

}   // namespace game
