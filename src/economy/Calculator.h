#pragma once

#include "core/Cry.h"
#include "engine/base/Event.h"
#include "items/ItemTypes.h"
#include "save/SavedValue.h"

namespace game {

class ItemInfo;
enum class Garden;
enum class PurchaseOrder : int;

// What is bought, and how.
struct Purchase {
    ItemInfo* item = nullptr;
    int count = 1;
    bool increment = true;   // off for what is used up at once: it is paid for and not counted
    bool sound = true;
    bool inBackground = false;   // by automation: nobody waits for a show
    bool isCardLevel = false;    // a card rose by a level

    // Known once the item is bought:
    Cry price;
    double ownedBefore = 0;
    bool isFirstEver = false;   // no earlier run had one either
};

// The kind of time for which progress bars run.
enum class BarTime {
    Frame,     // time that passes now: payouts go to the bank, and a boost counts
    Ad,        // time that an ad took: no boost counts, and bars that the player starts by hand run once
    Absence,   // time that the player was away: the caller pays
};

// The rules of the economy: what the player has, earns and pays. The bank and the totals belong to the loaded save and
// outlive every scene; what one scene does with them, frame by frame, is EconomyLoop.
class Calculator {
public:
    // --- The bank (Calculator.cpp)

    static const Cry& bank();
    // All slots but C and D stay at 0 or more. What the main simulation gains adds to its totals.
    static void SetBank(Cry value);
    inline static engine::Event<const Cry&> OnBankChange;   // the amount that the bank is about to hold
    static void GivePayment(const Cry& amount) { SetBank(bank() + amount); }
    // Pays now; whoever shows the bank waits until the gift has flown there.
    static void GivePaymentAfterDelay(const Cry& amount);
    static Cry ShownBank();
    static void RestoreBank(const Cry& saved);   // takes the bank from a save; nothing counts as earned

    // Totals of the main simulation over all runs, kept in the save.
    inline static BigNumber prestige, prestigeCurGame;
    inline static BigNumber statTotal, statTotalIdeas;   // entropy and ideas that were ever earned

    // Another save takes the place of this one: all of the above starts over, but for the Varadodiz in the bank.
    static void InvalidateGameplayCaches();
    inline static engine::Event<> InvalidateGameplayEvent;

    // --- Income (Income.cpp)

    // What generators bring in so many seconds. It is worked out when something changed, and anew for `forceRefresh`.
    static Cry CalculateAddedIncome(double time, bool forceRefresh = false);
    // What came in during the last second, from generators and taps.
    static Cry IncomePerSecond();
    static BigNumber GardenIncomePerSecond(Garden garden);   // what its generators earn, in entropy or ideas
    // To be called when something changed that incomes depend on. Whoever keeps an income compares the version.
    static void SetRateCache();
    static int64_t IncomeVersion();
    // How much everything produces: speed effects and boosts. Worked out in every fixed step.
    static void CalculateBoost();

    // --- Progress bars (ProgressBars.cpp)

    // Lets the progress bars of the running simulation run for so long. Answers what they brought.
    static Cry AdvanceProgressBarSystem(double time, BarTime kind);
    // What progress bars would bring in so many seconds from now. Nothing moves.
    static Cry CalculateAddedProgIncome(double time, bool applyCurrentBoost);
    // What progress bars bring in a second, reckoned from whole cycles within a window that suits the simulation.
    static Cry ProgIncomePerSecond();
    // Notes the levels that the bar has reached since the last call: their awards wait to be collected.
    static void CalScience(ItemInfo& bar);
    // A bar has come to the end of a cycle, or of several.
    inline static engine::Event<ItemInfo&> OnBarComplete;

    // --- Buying (Purchases.cpp)

    // The order that all buttons share (economy/PurchaseOrder.h).
    static PurchaseOrder purchaseOrder();
    static void SetPurchaseOrder(PurchaseOrder order);   // a number that is none is ignored

    static Cry PriceOf(const ItemInfo& item, int count);   // what the player pays for so many now
    static bool CanPlayerAffordItem(const ItemInfo& item, int buy = 1);
    static bool CanPlayerAffordPrice(const Cry& cost);
    static bool BuyPrice(const Cry& cost);   // false, and nothing is paid, when the bank doesn't cover it
    static bool BuyItem(Purchase purchase);
    static bool BuyItem(ItemInfo& item, int buy = 1) { return BuyItem({.item = &item, .count = buy}); }

    // With the next reboot come metabits and knowledge, which may pay what the bank doesn't pay yet.
    static bool CanPlayerAffordPriceAfterReboot(const Cry& cost);
    static bool CanPlayerAffordOnlyAfterReboot(const Cry& cost);

    // True between two runs of the main simulation. Logits then pay for what costs entropy.
    inline static SavedValue<bool> isAscending{"isAscending"};
    // The same, for what is there in all simulations: the others go on in the meantime.
    static bool IsBetweenWorlds();

    // Raised in the middle of every purchase, for rules. Displays only note that they are out of date.
    inline static engine::Event<ItemInfo&> OnItemBought;
    // Raised at the end of a purchase, when all is decided and paid: for whoever shows, sounds or records it.
    inline static engine::Event<const Purchase&> OnPurchase;
    inline static engine::Event<const Purchase&> OnRefusal;   // a purchase by hand failed because it was too dear
    // A purchase failed for want of this currency: 1 for slot A to 8 for H, 0 if it wasn't for the price.
    inline static engine::Event<int> OnCantAfford;
    // The number that is bought at once has changed, or something else that all prices and incomes depend on.
    inline static engine::Event<> OnUpdate;
    static void CallOnUpdate();

    // The highest number of an item that was ever owned is kept in a statistic of its own; null for most items.
    static ItemInfo* GetFactoryStat(std::string_view id);
    static ItemInfo& GetItemFromFactoryStatID(std::string_view factoryStatID);

    // Raises a card by a level, for the copies and the science that this takes (Cards.cpp).
    static bool UpgradeCard(ItemInfo& card);

    // --- What other simulations and events give (Badges.cpp)

    // The number of badges that were won. A badge counts each time.
    static int TotalBadgeCount();
    static double GetBadgeAscensionBonus();                    // what badges add in the main simulation
    static double CalculateBadgeBonus();                       // incomes are multiplied with this
    static double CalculateEnhancementEffect(int lvlOffset);   // the factor for incomes of events
    static double CalculateEnhancementMult(int lvlOffset);     // the factor for prices of events
    static double DinoMultiplier();                            // the factor for the ranks reached with the dinosaurs
    static double BeyondMultiplier();                          // the factor for the ranks reached in the Beyond

    // --- Prestige: what was ever earned gives levels, each much further than the last (PrestigeLevels.cpp)

    static BigNumber rank(BigNumber total, bool floor);   // the level that this total gives; -1 before the first
    static BigNumber costNextPrestige(BigNumber level);   // the total at which a level begins
    static BigNumber HowMuchPrestige() { return rank(statTotal, true); }
    static BigNumber HowMuchPrestigeIdeaBit() { return rank(statTotalIdeas, true); }
    static BigNumber HowMuchTillNext();
    static BigNumber SizeOfCurrentMetaBlock();
    static BigNumber CalPrestigeBonus(BigNumber amount);   // the factor that this prestige gives
    static BigNumber CalPrestigeBonus() { return CalPrestigeBonus(prestige); }
    static std::string MakeWorldRankScoreFromMetabitLevel(double level);

    static int GetMainSimPrestigeCount();   // how often the main simulation was rebooted
    static bool HasPrestigedMainSim();
    static bool HasReachedSingularityTwice();
    static bool HasUnlockedIdeasThisPrestige();
    static bool HasUnlockedIdeasBefore() { return statTotalIdeas > 0; }

    // --- Upgrades that somebody asks for by name (Upgrades.cpp)

    static double RiduviStackBonus(int stack);   // the bonus of an upgrade that is sold for Varadodiz again and again
    static double KickstartAmount();             // entropy and ideas with which a new run begins

    // The price of what grows dearer by a fixed step of Varadodiz.
    static Cry GetStackableRiduviCost(const ItemInfo& item);

    // The nanobots have a list of prices, in metabits by how many are owned. It ends where there are no more.
    static constexpr std::array<double, 13> nanoPrices = {5,     100,     2000,    40000,   800000,   1.6e7, 3.2e8,
                                                          6.4e9, 1.28e11, 2.56e12, 5.12e13, 1.024e15, 0};
    static int GetCuratedMax(const ItemInfo& item);   // how many nanobots there can be; 0 for any other item
    static bool CheckIfCuratedMax(const ItemInfo& item);

    // How many copies a card needs for its next level, by its present one.
    static constexpr std::array<int, 23> cardsNeeded = {1,    2,    5,    10,   20,   50,   100,  200,
                                                        400,  800,  1000, 2000, 5000, 5000, 5000, 5000,
                                                        5000, 5000, 5000, 5000, 5000, 5000, 5000};
    // What the next level costs besides copies: mutagen, or dark matter in the Beyond.
    static constexpr std::array<int, 21> science = {10,     50,     100,    200,    300,    400,    1000,
                                                    2000,   4000,   8000,   20000,  40000,  80000,  160000,
                                                    250000, 500000, 500000, 500000, 500000, 500000, 500000};
    static constexpr std::array<int, 21> darkMatter = {10,    50,    100,   200,   300,   400,   1000,
                                                       2000,  4000,  8000,  10000, 10000, 10000, 10000,
                                                       10000, 10000, 10000, 10000, 10000, 10000, 10000};
    static Cry CardUpgradePrice(const ItemInfo& card);

    // --- For tests and tools

    static bool IsItemForSale(const ItemInfo& item);
    static BigNumber HowMuchTillNextIdeaBit();
    static bool HasReachedSingularity();
    static constexpr int CAPACITOR_STEP = 5;
    static BigNumber CapacitorBonus(Garden garden);   // grows with every so many generators of the garden
    static double CanisterCompressionBonus();         // by how much less the canisters of a reboot hold
};

}   // namespace game
