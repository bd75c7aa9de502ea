#pragma once

#include "boosts/rules/AdProvider.h"
#include "core/Singleton.h"

namespace game {

// Keeps one ad of each kind loaded and shows one at a time. A request ends by running exactly one of the caller's two
// handlers, once the income of the watched time is paid and the game runs again. Most callers want WatchAd below, or
// the panel of boosts/offers/AdOffer.h.
class ADController final : public PerfectSingleton<ADController> {
public:
    static constexpr double AdUndisplayedGraceSeconds = 30, AdRecoverySettleSeconds = 2, AD_LOAD_RETRY_DELAY = 30;
    static constexpr double LOGIN_TIMEOUT = 15, AD_RECOVERY_RETRY_DELAY = 15;

    // Without a provider no ad is ever ready. A provider can't be replaced while an ad is shown.
    void SetProvider(std::unique_ptr<AdProvider> provider);
    const AdProvider* Provider() const { return provider.get(); }
    // Starts the provider if the player's consent allows it, and else asks for consent. Then it loads the ads that are
    // missing.
    void RequestAds();

    // No code spends tickets yet.
    int adTickets = 0, adTicketRequirement = 10;

    void UserGiveConsent();   // the player has changed their mind about targeted ads; the provider is told

    // True if an ad of either kind is ready, because each stands in for the other.
    bool IsRewardVideoReady() const;
    static bool bAdBeingWatched();

    // Handlers of the next request, which empties both lists. `OnRewardAdExit` also runs, at once, when no ad can be
    // shown.
    using Handlers = std::vector<std::function<void()>>;
    Handlers OnRewardAdComplete, OnRewardAdExit;
    void ClearEvents(const engine::SceneObject* owner = nullptr);   // the log names the owner
    void ShowRewardVideo() { Show(AdProvider::Kind::Rewarded); }

    // An ad has covered the screen (true), or has given it back.
    inline static engine::Event<bool> OnAdOpened;
    // Raised on machines with little memory before an ad is loaded again, with the reason.
    inline static engine::Event<const std::string&> OnMemoryWanted;

    void OnCreate() override;
    void OnFrame() override;
    void OnApplicationFocus(bool hasFocus) override;
    void OnApplicationPause(bool isPaused) override;
    void OnDestroy() override;

    // --- Called by nobody today

    void ShowInterstitial() { Show(AdProvider::Kind::Interstitial); }
    bool IsInterstitialReady() const { return IsRewardVideoReady(); }

private:
    struct Slot {
        AdProvider::Kind kind;
        std::unique_ptr<Ad> ad{};
        bool isLoading = false;
        engine::Tween retry{};
        engine::RoutineHandle cleanup{};

        bool IsReady() const { return ad && ad->IsReady(); }
    };
    struct AdSession : engine::Mortal {
        engine::TimePoint startedUtc;
        std::optional<engine::TimePoint> gameInputUtc;
        Handlers complete, exit;
        Slot* shown = nullptr;
        bool rewardEarned = false, displayed = false, opened = false;
        engine::Lock::Hold stillness;   // held while the ad is open
    };

    // AdProviderStart.cpp
    engine::Routine WaitForLogin();
    void RefreshConsentInformation();
    void InitAdMediation();
    void EnsureAdRecoveryRoutine();
    engine::Routine Recover();
    void WatchTheNetwork();

    void LoadAds();
    void Load(Slot& slot);
    engine::Routine ReloadAfterCleanup(Slot& slot);
    void WatchForAbandonedAd();
    void Show(AdProvider::Kind wanted);
    Slot* Choose(AdProvider::Kind wanted, const std::string& placement);
    void Bind(Slot& slot);
    void InAMoment(std::function<void()> step);
    void CompleteAdSession(bool earnedReward);
    void RecoverStaleAd();

    std::unique_ptr<AdProvider> provider;
    Slot rewarded{AdProvider::Kind::Rewarded}, interstitial{AdProvider::Kind::Interstitial};
    std::unique_ptr<AdSession> session;
    enum class ProviderState { NotStarted, Starting, Started } providerState = ProviderState::NotStarted;
    engine::RoutineHandle waitingForLogin, recovering;
    bool wasReachable = true;
    bool isPaused = false, hasFocus = true;
};

// Whether an ad can be asked for now: one is ready, and none is running.
bool CanWatchAd();
// Shows an ad. Returns false when none can be asked for now; then neither handler runs, and nobody is paid.
bool WatchAd(std::function<void()> onWatched, std::function<void()> onClosedEarly);

}   // namespace game
