#pragma once

#include "beyond/rules/DispatchReward.h"
#include "engine/base/Event.h"
#include "rewards/rules/LootboxResult.h"

namespace game {

class ItemInfo;
struct Currency;

// The timed missions of the Beyond. Each is an item that keeps its own state, the seconds that it has left and its
// slot, so missions go on while the player is away. Functions that change something also save it.
class DispatchManager {
public:
    static constexpr int MOST_HISTORIC_RUNS = 9;
    static constexpr double SKIP_SECONDS = 14400;
    static constexpr int SKIP_PRICE = 10, PREMIUM_SLOT_PRICE = 75;   // in Varadodiz

    enum class State { Finished = -1, Idle, Running };
    enum class Tab { Constellation, DarkMatter, Cards, Energy, Other, Lootboxes };

    // Puts saved missions into their slots, and lets them run with the clock from then on.
    static void Start(const engine::Mortal& simulation);

    // --- Missions

    static const std::vector<ItemInfo*>& All();
    static State StateOf(const ItemInfo& mission);
    static bool IsHistoric(const ItemInfo& mission);
    static bool IsSpent(const ItemInfo& mission);   // a historic mission has come back as often as it can
    static bool IsDwarfStarMission(std::string_view key);
    static bool IsWhiteDwarfMission(std::string_view key);
    static double DurationOf(const ItemInfo& mission);   // in seconds, of the present run or the next one
    static float ShareDone(const ItemInfo& mission);

    static std::vector<ItemInfo*> Selectable(Tab tab);
    static Tab FirstTab();   // the tab on which the panel of missions opens

    // --- Slots. Those that are open come first.

    struct Slot {
        int requiredRank = 0;
        bool isPremium = false;
        bool IsOpen() const;
    };
    static constexpr int SLOTS = 5;
    static std::array<Slot, SLOTS> Slots();
    static ItemInfo* MissionIn(int slot);
    static int GetMissionIndex(const ItemInfo& mission);   // -1 for a mission without a slot
    static int GetFreeSlotIndex();                         // -1 while all slots are taken
    static int CountFreeSlots();
    static bool IsAnyFinished();
    static bool TryPurchasePremiumSlot();

    // --- Actions of the player. Each answers false, or none, if the action isn't possible now.

    static bool StartMission(ItemInfo& mission, int slot);
    static bool CancelMission(ItemInfo& mission);
    static bool TryBuyPremium(ItemInfo& mission);   // takes four hours off, for Varadodiz
    static void Skip(ItemInfo& mission, double seconds = SKIP_SECONDS);
    static Cry GetStardustPrice(const ItemInfo& mission);   // the price of ten seconds less for a historic mission
    static bool TrySpeedUp(ItemInfo& mission);

    // What a mission has brought, but for stars: those are granted as boxes, which have a show of their own.
    struct Collected {
        Cry currencies;
        std::vector<CardAward> awards{};
    };
    static std::optional<Collected> GiveDispatchReward(ItemInfo& mission);
    // 0 for rewards that are no currency
    static BigNumber GetScaledAmt(const ItemInfo& mission, const DispatchReward& reward);
    static const Currency* CurrencyOf(DispatchReward::RewardType type);   // null for a reward that is no currency
    static const char* BoxOf(DispatchReward::RewardType type);   // the box of a star; null for any other reward

    inline static engine::Event<ItemInfo&> OnStarted, OnFinished, OnCollected;

    // --- Time

    static void SkipAheadNodes(double seconds);   // all running missions advance by these seconds of work
};

// Hours in which missions run twice as fast; while more than sixteen are left, four times.
class DispatchBoost {
public:
    static constexpr const char* TIMER = "DispatchBoost";
    static constexpr double PORTION = 14400, FOURFOLD_ABOVE = 57600, FULL = 86400, MOST = FULL + PORTION;   // seconds

    static double SecondsLeft();   // 0 once the boost is over
    static int GetSpeedFactor();
    static int GeminiBonus();   // what the constellation, once finished, adds to the factor of a running boost
    // The factors of a running boost, and of one of which more than FOURFOLD_ABOVE is left.
    static int UsualFactor() { return 2 + GeminiBonus(); }
    static int HighestFactor() { return 4 + GeminiBonus(); }
    static double WorkOfAbsence(double seconds);   // the work that missions have done in an absence that has just ended

    static bool IsFull() { return SecondsLeft() >= FULL; }
    static void AddResearchBoost();
};

}   // namespace game
