#include "boosts/rules/ADController.h"

#include "boosts/Interlude.h"
#include "boosts/offers/AdOffer.h"
#include "boosts/rules/ConsentCoordinator.h"
#include "core/LowMemoryDevice.h"
#include "economy/TimeManager.h"
#include "online/rules/telemetry/PolicyOption.h"
#include "support/Stage.h"
#include "support/looks/Speaking.h"
#include "support/worlds/Achieving.h"
#include "ui/UIManager.h"
#include "ui/panels/UIBasePanel.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;
using namespace game;
using Kind = AdProvider::Kind;

namespace {

// Loads when it is told to, and says nothing by itself.
struct AdDouble final : Ad {
    bool isReady = false;
    int loads = 0;
    void Load() override { ++loads; }
    bool IsReady() const override { return isReady; }
    void Show(const std::string&) override { isReady = false; }
};

struct ProviderDouble : AdProvider {
    std::map<Kind, Ref<AdDouble>> ads;
    bool isCapped = false;
    std::unique_ptr<Ad> Create(Kind kind) override {
        auto ad = std::make_unique<AdDouble>();
        ads[kind] = *ad;
        return ad;
    }
    bool IsPlacementCapped(const std::string&) const override { return isCapped; }
};

// Needs a login and a network, and starts only when it is told to.
struct OutsideProvider final : ProviderDouble {
    bool isReachable = true, mayTarget = true;
    int starts = 0;
    bool IsOutside() const override { return true; }
    bool IsReachable() const override { return isReachable; }
    void Initialize(const Account&) override { ++starts; }
    void AllowTargetedAds(bool allowed) override { mayTarget = allowed; }
};

class Ads : public Stage, public Achieving {
protected:
    Ads() {
        auto made = std::make_unique<ProviderDouble>();
        provider = made.get();
        ADController::instance().SetProvider(std::move(made));
    }
    AdDouble& Ready(Kind kind = Kind::Rewarded) {
        AdDouble& ad = *provider->ads[kind];
        ad.isReady = true;
        ad.OnLoaded.Raise();
        return ad;
    }
    void Request() {
        ADController& ads = ADController::instance();
        ads.OnRewardAdComplete.push_back([this] { End("complete"); });
        ads.OnRewardAdExit.push_back([this] { End("exit"); });
        ads.ShowRewardVideo();
    }
    void End(const char* how) {
        outcome += how;
        wasHalted = clocks().TimeScale() == 0 || TimeManager::instance().IsAdIncomeActive();
    }

    ProviderDouble* provider;
    std::string outcome;
    bool wasHalted = false;
    LogWatch log;
};

class AdOffers : public Ads {
protected:
    AdOffers() { ADController::instance().SetProvider(std::make_unique<InterludeProvider>()); }
    void Offer() {
        auto paying = [this](const char* what) { return [this, what] { outcome += what; }; };
        ShowAdOffer({.collect = {"Take", paying("collected")},
                     .buy = {"Pay", paying("bought")},
                     .price = 2,
                     .watch = {"Watch", paying("watched")},
                     .onClosedEarly = paying("closed")});
        Pass(0.6);
    }

    UIManager& root = BuildUI(scene);
};

}   // namespace

TEST_F(Ads, EndWithExactlyOneHandlerAndARunningGame) {
    struct Case {
        const char* what;
        Kind kind;
        std::function<void(Ad&)> events;
        const char* outcome;
        int counted;
    };
    auto rewardedLate = [this](Ad& ad) { ad.OnClosed.Raise(), Pass(0.1), ad.OnRewarded.Raise(), ad.OnClosed.Raise(); };
    for (const auto& [what, kind, events, expected, counted] :
         std::vector<Case>{{"rewarded just after it closed", Kind::Rewarded, rewardedLate, "complete", 1},
                           {"closed early", Kind::Rewarded, [](Ad& ad) { ad.OnClosed.Raise(); }, "exit", 0},
                           {"failed", Kind::Rewarded, [](Ad& ad) { ad.OnDisplayFailed.Raise("broken"); }, "exit", 0},
                           {"a stand-in", Kind::Interstitial, [](Ad& ad) { ad.OnClosed.Raise(); }, "complete", 0}}) {
        SCOPED_TRACE(what);
        outcome.clear();
        Own("stat_supporter_ads", 0);
        AdDouble& ad = Ready(kind);
        Request();
        ad.OnDisplayed.Raise("network");
        Pass(1);
        EXPECT_EQ(clocks().TimeScale(), 0);
        events(ad);
        Pass(1);
        EXPECT_EQ(outcome, expected);
        EXPECT_FALSE(wasHalted);
        EXPECT_EQ(Owned("stat_supporter_ads"), counted);
        EXPECT_EQ(provider->ads[kind]->loads, 1) << "a new one is on its way";
    }
}

TEST_F(Ads, ThatCannotBeShownExitAtOnceButWatchAdPaysNothing) {
    auto watch = [this] { return WatchAd([this] { End("watched"); }, [this] { End("closed"); }); };
    Request();
    EXPECT_FALSE(watch());
    Ready();
    provider->isCapped = true;
    Request();
    EXPECT_FALSE(watch());
    provider->isCapped = false;
    EXPECT_TRUE(watch());
    Ready(Kind::Interstitial);
    Request();
    EXPECT_FALSE(watch());
    EXPECT_EQ(outcome, "exitexitexit");
    EXPECT_TRUE(ADController::bAdBeingWatched());
}

TEST_F(Ads, ThatFailToLoadAreAskedForAgain) {
    AdDouble& ad = *provider->ads[Kind::Rewarded];
    ad.OnLoadFailed.Raise("no fill");
    Pass(29);
    EXPECT_EQ(ad.loads, 1);
    Pass(2);
    EXPECT_EQ(ad.loads, 2);
}

TEST_F(Ads, ThatNeverDisplayAreGivenUpAfterInput) {
    Ready();
    Request();
    Pass(29);
    Hit(Key::Space);
    Pass(2.5);
    EXPECT_EQ(outcome, "");
    Hit(Key::Space);
    Pass(1.8);
    EXPECT_EQ(outcome, "");
    Pass(0.4);
    EXPECT_EQ(outcome, "exit");
}

TEST_F(Ads, FromOutsideWaitForTheLoginAndTheNetworkAndTryAgain) {
    auto made = std::make_unique<OutsideProvider>();
    OutsideProvider& outside = *made;
    ADController::instance().SetProvider(std::move(made));
    Pass(14);
    EXPECT_EQ(outside.starts, 0);
    Pass(2);
    EXPECT_EQ(outside.starts, 1) << "nobody logged in within 15 s";

    outside.isReachable = false;
    outside.OnInitFailed.Raise("no network");
    Pass(40);
    EXPECT_EQ(outside.starts, 1);
    outside.isReachable = true;
    Frame();
    EXPECT_EQ(outside.starts, 2);
    outside.OnInitFailed.Raise("busy");
    Pass(16);
    EXPECT_EQ(outside.starts, 3);
    EXPECT_TRUE(outside.ads.empty());
    outside.OnInitSuccess.Raise();
    EXPECT_EQ(outside.ads.size(), 2u);

    PolicyOption::SetTargetAdvertisements(false);
    EXPECT_FALSE(outside.mayTarget);
    PolicyOption::SetTargetAdvertisements(true);
}

TEST_F(Ads, AreNotRequestedBeforeThePlayerConsents) {
    struct Undecided final : ConsentService {
        bool consents = false;
        bool CanRequestAds() const override { return consents; }
    };
    auto service = std::make_shared<Undecided>();
    ConsentCoordinator::Shared().service = service;
    ADController::instance().SetProvider(std::make_unique<InterludeProvider>());
    Pass(20);
    EXPECT_FALSE(CanWatchAd());
    service->consents = true;
    Pass(16);
    EXPECT_TRUE(CanWatchAd());
}

TEST_F(Ads, MakeRoomBeforeTheyReloadOnASmallMachine) {
    LowMemoryDevice::forceLowMemoryForTesting = true;
    ScopedConnection sweeping = ADController::OnMemoryWanted.Connect([this](const std::string& reason) {
        EXPECT_FALSE(provider->ads[Kind::Rewarded]);
        outcome += reason;
    });
    AdDouble& ad = Ready();
    Request();
    ad.OnClosed.Raise();
    Pass(1);
    EXPECT_EQ(outcome, "exitbeforeRewardedAdReload");
    EXPECT_EQ(provider->ads[Kind::Rewarded]->loads, 1);
}

TEST_F(AdOffers, AnInterludePaysAtItsEndWhateverKeysArePressed) {
    Offer();
    EXPECT_TRUE(Press("watch"));
    Pass(5);
    Hit(Key::Space);
    Pass(9);
    EXPECT_EQ(outcome, "");
    Pass(2);
    EXPECT_EQ(outcome, "watched");
    EXPECT_EQ(clocks().TimeScale(), 1);

    Offer();
    EXPECT_TRUE(Press("watch"));
    Pass(3);
    UIBasePanel::ActivePanel()->ClosePanel();
    Pass(20);
    EXPECT_EQ(outcome, "watchedclosed");
}

TEST_F(AdOffers, SayWhatAnInterludeIsUntilThePlayerHasChosenOne) {
    Speaking english{"en"};
    ItemInfo::RegisterMe({.type = "stat_ads_watched"});
    for (const char* footer : {"An interlude is 15 seconds about life.", ""}) {
        UIDecisionPanel& panel = *ShowAdOffer({.name = "gift", .watch = {"Watch", [] {}}});
        EXPECT_EQ(panel.footerText->object().IsActive() ? panel.footerText->Text() : "", footer);
        Pass(0.6);
        EXPECT_TRUE(Press("watch"));
        Pass(16);
    }
}

TEST_F(AdOffers, PayWithoutAnAdIfTheySaySo) {
    ADController::instance().SetProvider(nullptr);
    ShowAdOffer({.watch = {"Watch", [this] { outcome += "watched"; }},
                 .onClosedEarly = [this] { outcome += "paid"; },
                 .paysWithoutAd = true});
    Pass(0.6);
    EXPECT_TRUE(Press("watch"));
    Press("watch");
    EXPECT_EQ(outcome, "paid");
}

TEST_F(AdOffers, PayOnceAndOnlyForWhatWasGiven) {
    ADController::instance().SetProvider(nullptr);
    Calculator::SetBank(Cry::MakeC(3.0));
    Offer();
    Press("watch");
    Pass(0.5);
    EXPECT_TRUE(Press("buy"));
    Press("collect");
    Pass(1);
    Offer();
    Press("buy");
    EXPECT_EQ(outcome, "bought");
    EXPECT_EQ(Calculator::bank().c, 1);
}
