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

// Whoever has ads to show. The game's own shows interludes.
class AdProvider {
public:
    enum class Kind { Rewarded, Interstitial };

    struct Account {
        std::string appKey, rewardedUnit, interstitialUnit;   // settings
        std::string userId;                                   // "" if the backend hasn't told it
    };

    virtual ~AdProvider() = default;

    // Its ads come over the network, for a player whom the backend knows.
    virtual bool IsOutside() const { return false; }
    virtual bool IsReachable() const { return true; }

    // Once the player's consent allows it. One of the two events answers, on the main thread.
    virtual void Initialize(const Account&) { OnInitSuccess.Raise(); }
    engine::Event<> OnInitSuccess;
    engine::Event<const std::string&> OnInitFailed;

    // Whether it can choose ads by what it knows of the player, and whether the player lets it.
    virtual bool HasTargetedAds() const { return false; }
    virtual void AllowTargetedAds(bool) {}

    virtual std::unique_ptr<Ad> Create(Kind kind) = 0;   // null if it has none of this kind
    virtual bool IsPlacementCapped(const std::string&) const { return false; }
    // Its ads stand on the game's own screen, so input is no sign that one has gone away.
    virtual bool ShowsInsideTheGame() const { return false; }
};

}   // namespace game
