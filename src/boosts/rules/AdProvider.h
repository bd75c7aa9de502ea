#pragma once

#include "engine/base/Event.h"

namespace game {

// One ad of a provider: it is loaded, shown once, and then replaced.
class Ad : public engine::Mortal {
public:
    virtual void Load() = 0;
    virtual bool IsReady() const = 0;
    virtual void Show(const std::string& placement) = 0;

    // Raised on the main thread, also from inside the calls above. The texts are the error, or the ad's network.
    engine::Event<> OnLoaded, OnRewarded, OnClosed;
    engine::Event<const std::string&> OnLoadFailed, OnDisplayed, OnDisplayFailed;
};

// A source of ads. The game's own source shows interludes.
class AdProvider {
public:
    enum class Kind { Rewarded, Interstitial };

    struct Account {
        std::string appKey, rewardedUnit, interstitialUnit;   // settings
        std::string userId;                                   // "" if the backend hasn't told the id
    };

    virtual ~AdProvider() = default;

    // Whether its ads come over the network, for a player whom the backend knows.
    virtual bool IsOutside() const { return false; }
    virtual bool IsReachable() const { return true; }

    // Is called once the player's consent allows it. The provider answers by one of the two events, on the main thread.
    virtual void Initialize(const Account&) { OnInitSuccess.Raise(); }
    engine::Event<> OnInitSuccess;
    engine::Event<const std::string&> OnInitFailed;

    // Whether the provider can choose ads by what it knows of the player, and whether the player allows it.
    virtual bool HasTargetedAds() const { return false; }
    virtual void AllowTargetedAds(bool) {}

    virtual std::unique_ptr<Ad> Create(Kind kind) = 0;   // null if the provider has no ad of this kind
    virtual bool IsPlacementCapped(const std::string&) const { return false; }
    // Whether the provider's ads are shown within the game's own screen. Then input doesn't mean that an ad has gone.
    virtual bool ShowsInsideTheGame() const { return false; }
};

}   // namespace game
