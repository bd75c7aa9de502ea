// Starts the ad provider: login, consent, the provider's own start, and new attempts until it works.

#include "boosts/rules/ADController.h"
#include "boosts/rules/ConsentCoordinator.h"
#include "core/CrashReporter.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "engine/system/Options.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "online/rules/telemetry/PolicyOption.h"

using namespace engine;

namespace game {

namespace {

void Note(std::string_view what, std::string_view details = "") { CrashReporter::Breadcrumb("ad", what, details); }
const char* Flag(bool isSet) { return isSet ? "True" : "False"; }

}   // namespace

void ADController::OnCreate() {
    object().KeepAcrossScenes();
    PolicyOption::OnConsentChanged.Connect(this, [this] { UserGiveConsent(); });

    adTickets = PlayerPrefsUtil::GetInt("AdTickets");
    auto updateFromRemote = [this] {
        auto requirement = ReadWholeNumber(RemoteConfigManager::GetServiceValue("ad_ticket_requirement"));
        if (requirement) LogInfo("ad_ticket_requirement retrieved: {}", *requirement);
        // A missing or unreadable value sets the requirement to 0, not back to its initial 10.
        adTicketRequirement = requirement.value_or(0);
    };
    if (RemoteConfigManager::VariablesRetrieved()) updateFromRemote();
    else RemoteConfigManager::OnVariablesRetrieved.Connect(this, updateFromRemote);
}

// Passes on the current choice, be it yes or no. It runs when the option changes and also before a
// provider is initialized, because a new provider has not heard of earlier changes.
void ADController::UserGiveConsent() {
    if (provider) provider->AllowTargetedAds(PolicyOption::IsTargetAdvertisements());
}

// Starts over with the new provider: routines stop, and the slots give up their ads while the old
// provider still exists. Null leaves the controller without ads.
void ADController::SetProvider(std::unique_ptr<AdProvider> newProvider) {
    if (session) return LogError("[Ads] The provider stays, because one of its ads is shown");
    StopRoutines();
    for (Slot* slot : {&rewarded, &interstitial}) *slot = {slot->kind};
    providerState = ProviderState::NotStarted;
    provider = std::move(newProvider);
    if (!provider) return;

    // Both answers are connected before anything can start the provider, since Initialize may
    // raise one inside the call, as the base class does.
    provider->OnInitSuccess.Connect(this, [this] {
        LogInfo("[Ads] The provider has started");
        Note("provider_init_ok");
        providerState = ProviderState::Started;
        LoadAds();
    });
    provider->OnInitFailed.Connect(this, [this](const std::string& error) {
        LogError("[Ads] The provider failed to start, and is asked again later: {}", error);
        Note("provider_init_failed", error);
        providerState = ProviderState::NotStarted;
        EnsureAdRecoveryRoutine();
    });
    wasReachable = provider->IsReachable();
    if (provider->IsOutside()) waitingForLogin = StartRoutine(WaitForLogin());
    else RequestAds();
}

// Holds back the first request until the player is logged in or 15 seconds have passed. After that
// it goes on regardless, with an empty user id if none is known.
Routine ADController::WaitForLogin() {
    double limit = clocks().Time() + LOGIN_TIMEOUT;
    co_await Until{[limit] { return BackendLogin::IsLoggedIn() || clocks().Time() >= limit; }};
    Note("init_wait_done",
         fmt::format("loggedIn={} timedOut={}", Flag(BackendLogin::IsLoggedIn()), Flag(clocks().Time() >= limit)));
    if (BackendLogin::playerId().empty())
        LogError("ADController: the player has no id -- skipping user id set for ads.");
    // RequestAds returns while this routine is running, so the handle is emptied before the call.
    waitingForLogin = {};
    RequestAds();
    EnsureAdRecoveryRoutine();
}

// Goes as far as the state allows, and can be called repeatedly: it loads if the provider has
// started, starts it if consent allows, and otherwise refreshes the consent and leaves further
// attempts to Recover.
void ADController::RequestAds() {
    if (!provider || waitingForLogin.IsRunning()) return;
    bool isStarted = providerState == ProviderState::Started, mayRequest = ConsentCoordinator::Shared().CanRequestAds();
    Note("request_ads", fmt::format("initialized={} canRequest={}", Flag(isStarted), Flag(mayRequest)));
    if (isStarted) return LoadAds();
    if (mayRequest) {
        const ConsentCoordinator& consent = ConsentCoordinator::Shared();
        LogInfo("ADController: consent {}, privacy options {}", consent.ReadStatusForLog(),
                consent.service->ArePrivacyOptionsRequired() ? "required" : "not required");
        return InitAdMediation();
    }
    RefreshConsentInformation();
    EnsureAdRecoveryRoutine();
}

void ADController::RefreshConsentInformation() {
    // The answer may come after the controller has gone, so self is checked. If the coordinator
    // turns the refresh down, being busy or asked too soon, Recover's next attempt asks again.
    auto goOn = [self = Ref(this)](const ConsentCoordinator::Result&) {
        if (self && ConsentCoordinator::Shared().CanRequestAds()) self->RequestAds();
    };
    ConsentCoordinator::Shared().RefreshForAds(goOn, ConsentCoordinator::LeaveBreadcrumb);
}

void ADController::InitAdMediation() {
    if (providerState != ProviderState::NotStarted) return;
    // Set before Initialize, which may raise OnInitSuccess inside the call; set afterwards, it
    // would overwrite Started. It also keeps Recover's repeated requests from initializing the
    // provider twice.
    providerState = ProviderState::Starting;
    Note("provider_init_start");
    UserGiveConsent();
    provider->Initialize({Setting("ad_app_key"), Setting("ad_unit_rewarded"), Setting("ad_unit_interstitial"),
                          BackendLogin::playerId()});
}

void ADController::EnsureAdRecoveryRoutine() {
    if (!recovering.IsRunning()) recovering = StartRoutine(Recover());
}

Routine ADController::Recover() {
    Note("recovery_start");
    CrashReporter::SetKey("ad_recovery", "running");
    // After this frame, recovering already holds the routine, so EnsureAdRecoveryRoutine, called
    // from within RequestAds, doesn't start a second one.
    co_await NextFrame();
    int attempts = 0;
    while (providerState != ProviderState::Started) {
        // Rounds without a network are waited out and not counted. If the network is there from
        // the second round on, the first attempt comes after 15 seconds.
        if (provider->IsReachable()) {
            ++attempts;
            RequestAds();
        }
        co_await RealTime{Duration::Seconds(AD_RECOVERY_RETRY_DELAY)};
    }
    Note("recovery_done", fmt::format("attempts={}", attempts));
    CrashReporter::SetKey("ad_recovery", "idle");
}

void ADController::WatchTheNetwork() {
    if (!provider) return;
    bool isReachable = provider->IsReachable();
    // Passes only when the network has just come back: exchange stores the new state and returns
    // the old one, so an unchanged state or a loss stops here.
    if (std::exchange(wasReachable, isReachable) || !isReachable) return;
    LogInfo("ADController: internet connection restored, requesting ads.");
    RequestAds();
}

}   // namespace game
