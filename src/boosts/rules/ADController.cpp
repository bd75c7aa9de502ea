/*
 * Keeps ads loaded and carries one request at a time from Show to one of the caller's handlers.
 * Show moves the handlers into an AdSession, Choose picks a slot, and Bind ties the ad's events to
 * that session. Those events, an exception from the ad or the recovery of a vanished ad lead to
 * CompleteAdSession, which ends the session, settles the income, empties the slot, starts the next
 * load and runs the handlers. The session pointer guards it all: while it is set, Load does
 * nothing and Show turns new requests away.
 */
#include "boosts/rules/ADController.h"

#include "achievements/rules/Supporters.h"
#include "core/CrashReporter.h"
#include "core/LowMemoryDevice.h"
#include "core/MemoryStatsLogger.h"
#include "economy/TimeManager.h"
#include "engine/input/Input.h"
#include "items/ItemLiterals.h"
#include "online/rules/telemetry/Analytics.h"

using namespace engine;

namespace game {

namespace {

using Kind = AdProvider::Kind;

// A provider may report the reward a little after the ad has closed.
constexpr Duration SETTLING = 0.2_s;

// Names of an ad in crash reports: "rewarded_loaded", "interstitial_closed" and so on.
const char* NameOfKind(Kind kind) { return kind == Kind::Rewarded ? "rewarded" : "interstitial"; }
void Note(Kind kind, std::string_view what, std::string_view details = "",
          CrashReporter::Limit limit = CrashReporter::Limit::Counted) {
    CrashReporter::Breadcrumb("ad", fmt::format("{}_{}", NameOfKind(kind), what), details, limit);
}

void Run(const ADController::Handlers& handlers) {
    for (const auto& handler : handlers) handler();
}

// The ad goes on, whatever happens to the income.
void TryAdIncome(std::string_view step, void (TimeManager::*change)()) try {
    if (TimeManager* time = TimeManager::TryGetInstanceIfExists()) (time->*change)();
} catch (const std::exception& fault) {
    LogWarning("ADController: could not {} ad income: {}", step, fault.what());
}

double SecondsSince(TimePoint then) { return (clocks().Utc() - then).Seconds(); }

}   // namespace

// -- Keeping ads loaded

void ADController::LoadAds() {
    Load(rewarded);
    // With little memory only the rewarded slot is filled, so IsRewardVideoReady then rests on
    // that slot.
    if (!LowMemoryDevice::IsLowMemoryDevice()) Load(interstitial);
}

// CompleteAdSession starts this for the slot just used. A frame later, listeners can free memory
// before the new ad takes its share. If another ad is being shown by then, the load waits for its
// end.
Routine ADController::ReloadAfterCleanup(Slot& slot) {
    co_await NextFrame();
    OnMemoryWanted.Raise(slot.kind == Kind::Rewarded ? "beforeRewardedAdReload" : "beforeInterstitialAdReload");
    co_await Until{[this] { return !session; }};
    // Load refuses a slot whose cleanup is running, and this routine is that cleanup, so the
    // handle is emptied first.
    slot.cleanup = {};
    Load(slot);
}

// Returns early until the provider has started, while an ad is shown or the slot is cleaned up,
// and when its ad is loading or ready. The ad and its handlers are created once and survive failed
// loads, until CompleteAdSession or SetProvider empties the slot.
void ADController::Load(Slot& slot) {
    if (!provider || providerState != ProviderState::Started || session || slot.cleanup.IsRunning()) return;
    if (!slot.ad) {
        slot.ad = provider->Create(slot.kind);
        if (!slot.ad) return;
        slot.ad->OnLoaded.Connect(this, [&slot] {
            slot.isLoading = false;
            slot.retry.Cancel();
            LogInfo("{} loaded", NameOf(slot.kind));
            Note(slot.kind, "loaded");
        });
        slot.ad->OnLoadFailed.Connect(this, [this, &slot](const std::string& error) {
            slot.isLoading = false;
            LogWarning("{} load failed: {}", NameOf(slot.kind), error);
            Note(slot.kind, "load_failed", error);
            if (slot.retry.IsRunning()) return;
            slot.retry = CallLater(*this, Duration::Seconds(AD_LOAD_RETRY_DELAY), [this, &slot] {
                             // Load can fail inside the call, and the failure handler plans
                             // nothing while a retry is running. Cancelling first lets that
                             // failure plan the next retry, 30 seconds later.
                             slot.retry.Cancel();
                             Load(slot);
                         }).InRealTime();
        });
    }
    if (slot.isLoading || slot.IsReady()) return;
    // Set before the call, because the ad may raise OnLoaded or OnLoadFailed inside it. Set
    // afterwards, the flag would stay true and block later loads.
    slot.isLoading = true;
    try {
        slot.ad->Load();
    } catch (const std::exception& fault) {
        // An exception takes the path of a reported failure, so isLoading is cleared and a retry
        // is planned.
        slot.ad->OnLoadFailed.Raise(fault.what());
    }
}

bool ADController::IsRewardVideoReady() const { return rewarded.IsReady() || interstitial.IsReady(); }

// True from the moment Show makes a session until CompleteAdSession drops it, so also before the
// ad has appeared.
bool ADController::bAdBeingWatched() {
    const ADController* controller = TryGetInstanceIfExists();
    return controller && controller->session;
}

// -- Showing an ad

void ADController::ClearEvents(const SceneObject* owner) {
    LogInfo("Clear Ad Events{}{}", owner ? " " : "", owner ? owner->name : "");
    OnRewardAdComplete.clear();
    OnRewardAdExit.clear();
}

void ADController::Show(Kind wanted) {
    // Both lists are taken first, so that they stay apart from any handlers added while
    // RecoverStaleAd answers the previous request.
    Handlers complete = std::exchange(OnRewardAdComplete, {}), exit = std::exchange(OnRewardAdExit, {});
    RecoverStaleAd();
    if (session) return Run(exit);
    std::string placement = Analytics::getScreen();
    LogInfo("{}: {}", wanted == Kind::Rewarded ? "ShowRewardVideo" : "ShowInterstitial", placement);
    CrashReporter::Breadcrumb("ad", fmt::format("show_{}", NameOfKind(wanted)),
                              IsRewardVideoReady() ? "ready=True" : "ready=False", CrashReporter::Limit::Always);
    Slot* slot = Choose(wanted, placement);
    if (!slot) return Run(exit);

    // The session must exist before Bind, which connects the events to it, and before the ad's
    // Show, which may raise them inside the call.
    session = std::make_unique<AdSession>();
    session->startedUtc = clocks().Utc();
    session->complete = std::move(complete);
    session->exit = std::move(exit);
    Bind(*slot);
    CrashReporter::SetKey("ad_state", fmt::format("showing_{}", NameOfKind(wanted)));
    MemoryStatsLogger::LogPoint(fmt::format("ad_show_{}", NameOfKind(wanted)));
    TryAdIncome("begin", &TimeManager::BeginAdIncome);
    try {
        slot->ad->Show(placement);
    } catch (const std::exception& fault) {
        LogWarning("ADController: could not show ad: {}", fault.what());
        CompleteAdSession(false);
    }
}

// With both ads ready and the placement capped, a rewarded request gets the interstitial and an
// interstitial request gets null. Without a cap, an interstitial request falls back to the
// rewarded ad if no interstitial is ready.
ADController::Slot* ADController::Choose(Kind wanted, const std::string& placement) {
    bool isCapped = provider && provider->IsPlacementCapped(placement);
    if (wanted == Kind::Interstitial && interstitial.IsReady() && !isCapped) return &interstitial;
    if (rewarded.IsReady() && !isCapped) return &rewarded;
    // The cap on interstitials doesn't count when one stands in for a rewarded ad.
    return wanted == Kind::Rewarded && interstitial.IsReady() ? &interstitial : nullptr;
}

// The events that end the session do so through InAMoment. CompleteAdSession destroys the ad,
// which must not happen while the ad is still raising its event.
void ADController::Bind(Slot& slot) {
    session->shown = &slot;
    slot.ad->OnDisplayed.Connect(session.get(), [this, &slot](const std::string& name) {
        std::string network = name.empty() ? "unknown" : name;
        LogInfo("{} displayed", NameOf(slot.kind));
        Note(slot.kind, "displayed", "network=" + network, CrashReporter::Limit::Always);
        CrashReporter::SetKey("ad_network", network);
        session->gameInputUtc.reset();
        session->displayed = true;
        InAMoment([this] {
            session->opened = true;
            OnAdOpened.Raise(true);
            session->stillness = clocks().StandStill();
        });
    });
    slot.ad->OnDisplayFailed.Connect(session.get(), [this, &slot](const std::string& error) {
        CrashReporter::SetKey("ad_state", "idle");
        LogWarning("{} display failed: {}", NameOf(slot.kind), error);
        if (slot.kind == Kind::Rewarded) {
            Note(slot.kind, "display_failed", error);
            CrashReporter::NonFatal("ad_rewarded_display_failed", "RewardedOnAdDisplayFailedEvent");
        }
        InAMoment([this] { CompleteAdSession(false); });
    });
    if (slot.kind == Kind::Rewarded) {
        slot.ad->OnRewarded.Connect(session.get(), [this] {
            session->rewardEarned = true;
            LogInfo("Rewarded rewarded");
            Note(Kind::Rewarded, "granted");
        });
    }
    slot.ad->OnClosed.Connect(session.get(), [this, &slot] {
        LogInfo("{} closed", NameOf(slot.kind));
        Note(slot.kind, "closed", "", CrashReporter::Limit::Always);
        CrashReporter::SetKey("ad_state", "idle");
        MemoryStatsLogger::LogPoint("ad_closed");
        // The reward is looked up after the moment, not now: an ad closed at 10.0 s and rewarded
        // at 10.1 s still pays at 10.2 s. An interstitial has no reward event here, so closing it
        // is enough.
        InAMoment([this, &slot] { CompleteAdSession(slot.kind == Kind::Interstitial || session->rewardEarned); });
    });
}

// Runs the step after a moment, unless the session is over by then.
void ADController::InAMoment(std::function<void()> step) {
    CallLater(*this, SETTLING, [open = Ref(session.get()), step = std::move(step)] {
        if (open) step();
    }).InRealTime();
}

// A second call finds no session and returns, so a request is answered once. What is needed later
// is taken out first, because the reset destroys the session, along with the other handler list
// and the stillness hold.
void ADController::CompleteAdSession(bool earnedReward) {
    if (!session) return;
    Handlers handlers = std::move(earnedReward ? session->complete : session->exit);
    Slot& used = *session->shown;
    bool wasOpened = session->opened;
    session.reset();
    CrashReporter::SetKey("ad_state", "idle");

    TryAdIncome("finish", &TimeManager::EndAdIncome);
    // A session that ends before its delayed OnAdOpened(true) raises no false either, so listeners
    // see the two in pairs.
    if (wasOpened) OnAdOpened.Raise(false);
    used = {used.kind};
    // Comes before LoadAds, because the running cleanup makes Load skip this slot until memory has
    // been asked for.
    if (provider && LowMemoryDevice::IsLowMemoryDevice()) used.cleanup = StartRoutine(ReloadAfterCleanup(used));
    try {   // the caller is answered, whatever happens to the next ad
        LoadAds();
    } catch (const std::exception& fault) {
        LogWarning("ADController: could not reload ad: {}", fault.what());
    }

    bool supports = earnedReward && used.kind == Kind::Rewarded && !handlers.empty();
    if (supports) "stat_supporter_ads"_item->ModifyOwned(1);
    Run(handlers);
    if (supports) Supporters::CheckSupporterAchievementStatus(false);
}

void ADController::OnFrame() {
    WatchForAbandonedAd();
    WatchTheNetwork();
}

// -- Ads that vanished without a report: the game gets input although an ad should cover it

void ADController::WatchForAbandonedAd() {
    // A session implies a provider, since SetProvider refuses to change it while an ad is shown.
    // So the pointer needs no check here.
    if (!session || isPaused || !hasFocus || provider->ShowsInsideTheGame()) return;
    if (session->gameInputUtc) return RecoverStaleAd();
    // Without a display report, input counts from 30 seconds after Show: a press at 12 s is
    // ignored, one at 31 s is noted, and the ad is given up at 33 s.
    bool shouldCover = session->displayed || SecondsSince(session->startedUtc) >= AdUndisplayedGraceSeconds;
    bool isPressed = input().WasAnyKeyPressed() || input().IsDown(LEFT_BUTTON) || !input().Touches().empty();
    if (shouldCover && isPressed) session->gameInputUtc = clocks().Utc();
}

// Waits until the noted input is two seconds old, which leaves time for a late closing report. A
// display report, a pause or a loss of focus clears the note in the meantime.
void ADController::RecoverStaleAd() {
    if (!session || !session->gameInputUtc || SecondsSince(*session->gameInputUtc) < AdRecoverySettleSeconds) return;
    LogWarning("ADController: recovering an ad with no closing callback.");
    CompleteAdSession(session->rewardEarned);
}

void ADController::OnApplicationFocus(bool focused) {
    hasFocus = focused;
    if (session && !focused) session->gameInputUtc.reset();
}

void ADController::OnApplicationPause(bool paused) {
    isPaused = paused;
    if (session && paused) session->gameInputUtc.reset();
}

void ADController::OnDestroy() {
    if (!session) return;
    std::unique_ptr<AdProvider> leaving = std::move(provider);   // set aside, so that nothing is loaded again
    // The caller gets no answer while the controller is being destroyed, but the income and
    // OnAdOpened are still settled.
    session->exit.clear();
    CompleteAdSession(false);
    provider = std::move(leaving);
}

bool CanWatchAd() {
    const ADController* controller = ADController::TryGetInstanceIfExists();
    return controller && controller->IsRewardVideoReady() && !ADController::bAdBeingWatched();
}

bool WatchAd(std::function<void()> onWatched, std::function<void()> onClosedEarly) {
    if (!CanWatchAd()) return false;
    ADController& controller = ADController::instance();
    controller.ClearEvents();
    if (onWatched) controller.OnRewardAdComplete.push_back(std::move(onWatched));
    // If the placement is capped, the exit handler runs within this call. Then no ad was closed early.
    auto hasBegun = std::make_shared<bool>(false);
    controller.OnRewardAdExit.push_back([hasBegun, onClosedEarly = std::move(onClosedEarly)] {
        if (*hasBegun && onClosedEarly) onClosedEarly();
    });
    controller.ShowRewardVideo();
    // A failure inside ShowRewardVideo has already ended the session, so this gives false. If the
    // session is still there, onClosedEarly may run later.
    return *hasBegun = ADController::bAdBeingWatched();
}

}   // namespace game
