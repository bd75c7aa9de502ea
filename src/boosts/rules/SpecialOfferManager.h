#pragma once

#include "boosts/rules/Offer.h"
#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "engine/base/Time.h"

namespace game {

struct LootboxInfo;

// A shop that sells bundles. The game has none: nothing in it is sold for money.
class Shop {
public:
    virtual ~Shop() = default;
    virtual bool IsReady() const { return true; }   // the shop has its catalogue

    inline static engine::Lasting<std::shared_ptr<Shop>> current;
};

// Decides which offers are on: one in the store, a flash offer in each of the other simulations, and one in the last
// hours of an event. Its state is kept in timers and statistics of the save, and read anew in each simulation. Without
// a shop it starts nothing and writes nothing.
class SpecialOfferManager {
public:
    static constexpr engine::Duration HOUR = engine::Duration::Seconds(3600);
    static constexpr engine::Duration offerDur = HOUR * 24;   // from the start of a main offer to that of the next
    static constexpr engine::Duration flashOfferDur = HOUR, flashOfferCD = HOUR * 66, eventEndOfferDur = HOUR * 12;
    static constexpr const char *OFFER_TIMER = "ShopOffer", *COOLDOWN_TIMER = "ShopOfferCooldown";

    static SpecialOfferManager& GetInstance();
    static void End();   // is called at the end of a simulation, also when the save is deleted
    void Step();

    // -- Current offers
    bool isInitialized = false;
    bool offerActive = false, flashOfferActive = false, endOfEventOfferActive = false;
    const Offer *currentOffer = nullptr, *curFlashOffer = nullptr;
    static const Offer& endOfEventOffer() { return OfferLists::All().endOfEvent[0]; }
    static const char* CurFlashTimer();
    static const char* CurFlashCooldownTimer();
    inline static engine::Event<> OnCurrentOfferChanged;   // there is another main offer, or none any more

    // -- Whether the player has seen the newest main offer
    static bool newOfferRevealed();
    static void CheckNewOffer();   // marks the offer as seen

    void SwitchSim();
    static void ResetEventFlashTimer();   // a new event opens with its flash offer
    static bool IsSeriesIIUnlocked();

    // -- For tools
    struct TestSwitches {
        bool cooldownTesting, cooldownTestingMed;   // main offers last seconds
        const Offer* testOffer;                     // shown in place of every main offer
        bool storeDebugUIEnabled;
        std::optional<engine::Duration> eventEndOfferDur;
    };
    inline static engine::Lasting<TestSwitches> testing;
    static void SkipHoursMain(int timeToSkip);
    static void ResetBundles();

    // -- What an offer tells of a loot box that it has
    static void OpenInfoWindow(std::string_view item);   // "geode" or "star"
    static void ViewLootboxInfo(const std::string& id, const std::string& titleID);
    // The loot box, and the term of the panel's title.
    inline static engine::Event<const LootboxInfo&, const std::string&> OnInfoWanted;

    // -- The panel that led to an offer, and how it is closed
    static void SetPrevPanel(std::function<void()> close) { *closePrevPanel = std::move(close); }
    static void TryClosePrevPanel() {
        if (auto close = std::exchange(*closePrevPanel, nullptr)) close();
    }

    // --- For tests and tools

    // Replaces a new player's first offer if the service has chosen the other variant since.
    void CheckSwapOutStarter();

    // --- Called by nobody today

    void NoOffersAvailable() { offersAvailable = offerActive = false; }
    // Steps that offers no longer need.
    static void GetNextBundle() {}
    static void UpdateTrophyCase() {}

private:
    void InitSpecialOffers();
    void CheckMainOffer();
    void FindNextOffer();
    void LoadCurrentBundle();
    void StartTimer() const;
    void CheckFlashOffer();

    inline static engine::Lasting<std::function<void()>> closePrevPanel;
    bool offersAvailable = true;
};

}   // namespace game
