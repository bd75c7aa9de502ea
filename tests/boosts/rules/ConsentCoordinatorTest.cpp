#include "boosts/rules/ConsentCoordinator.h"

#include <thread>

#include "boosts/PolicyView.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

namespace {

// Answers when the test says so.
struct ServiceDouble final : ConsentService {
    Answer pending;
    int forms = 0, resets = 0;
    bool throws = false;

    void Update(const Request&, Answer answer) override { pending = answer; }
    void ShowFormIfRequired(Answer answer) override { ++forms, pending = answer; }
    void Reset() override { ++resets; }
    void ShowPrivacyOptionsForm(Answer answer) override {
        if (throws) throw std::runtime_error("no form");
        pending = answer;
    }
};

class Consent : public Stage {
protected:
    Consent() { consent.service = service; }
    void Answer(std::optional<ConsentService::Error> error = {}) {
        std::thread(service->pending, error).join();
        Frame();
    }

    std::shared_ptr<ServiceDouble> service = std::make_shared<ServiceDouble>();
    ConsentCoordinator& consent = ConsentCoordinator::Shared();
    std::string heard;
    ConsentCoordinator::Completion note = [this](const ConsentCoordinator::Result& result) {
        heard += result.outcome + ";";
    };
    LogWatch log;
};

}   // namespace

TEST_F(Consent, IsGatheredOnceAtATimeForAllWhoAsk) {
    std::string stages;
    EXPECT_TRUE(
        consent.RefreshForAds(note, [&](auto& stage, auto& details) { stages += stage + " " + details + ";"; }));
    consent.GatherAtStartup({}, note, nullptr);
    EXPECT_FALSE(consent.ShowPrivacyOptions(note, nullptr) || consent.CanRequestAds());
    ConsentService::Answer update = service->pending;
    Answer();
    update(ConsentService::Error{1, "a second answer"});
    Frame();
    EXPECT_EQ(heard, "");
    Answer();
    EXPECT_EQ(heard, "form_complete;form_complete;");
    EXPECT_EQ(stages,
              "consent_update_start ;consent_update_done error=none;consent_form_start ;"
              "consent_form_done error=none status=NotRequired;");

    Pass(14);
    EXPECT_FALSE(consent.RefreshForAds(note, nullptr));
    Pass(2);
    EXPECT_TRUE(consent.RefreshForAds(note, nullptr));
    Answer();
    EXPECT_TRUE(heard.ends_with("status_refreshed;"));
}

TEST_F(Consent, TurnsEveryFailureIntoAnOutcomeAndGivesUpOnTheForm) {
    const ConsentService::Error error{7, "broken"};
    consent.GatherAtStartup({}, note, [](auto&, auto&) { throw std::runtime_error("a diagnostic"); });
    Answer(error);
    for (int attempt = 0; attempt < 4; ++attempt) {
        consent.GatherAtStartup({}, note, nullptr);
        Answer();
        Answer(error);
    }
    service->throws = true;
    consent.ShowPrivacyOptions(note, nullptr);
    EXPECT_EQ(heard, "update_error;form_error;form_error;form_error;status_refreshed;consent_privacy_exception;");
    EXPECT_EQ(service->forms, 3);
    EXPECT_FALSE(consent.IsBusy());
}

TEST_F(Consent, CanBeForgotten) {
    PolicyView::ResetConsent();
    EXPECT_EQ(service->resets, 1);
}
