#pragma once

#include "core/Cry.h"
#include "engine/base/Event.h"

namespace game {

class ItemInfo;

// The centre of the economy: the bank of the running simulation, and what prices and incomes are multiplied with.
class Calculator {
public:
    // Raised with the item after every purchase, also when something is unlocked that costs nothing.
    inline static engine::Event<ItemInfo&> OnItemBought;
    // What is bought at once has changed, or something else that all prices and incomes depend on.
    inline static engine::Event<> OnUpdate;
    static void CallOnUpdate();

    static const Cry& bank();
    static void SetBank(Cry value);   // nothing in it can be less than none
    static void GivePayment(const Cry& amount) { SetBank(bank() + amount); }
    static void RestoreBank(const Cry& saved);   // from a save: nothing was earned by it

    // Over all runs of the main simulation, and kept in the save.
    inline static BigNumber prestige, prestigeCurGame;
    inline static BigNumber statTotal, statTotalIdeas;   // entropy and ideas that were ever earned

    // Another save takes the place of this one: whoever worked something out from it starts over.
    inline static engine::Event<> InvalidateGameplayEvent;
    static void InvalidateGameplayCaches() { InvalidateGameplayEvent.Raise(); }
    static Cry IncomePerSecond();
    // What so many seconds would bring: from generators, and from progress bars. Nothing is paid.
    static Cry CalculateAddedIncome(double time, bool forceRefresh = false);
    static Cry CalculateAddedProgIncome(double time, bool applyCurrentBoost);
    // Lets the progress bars run for so long, and answers what they brought.
    static Cry AdvanceProgressBarSystem(double time, bool givePayoutToBank, bool advanceTimeDontPayout, bool applyCurrentBoost,
                                        bool limitManualCycles);

    // How many the player buys at once: -1 for as many as the bank pays, -2 for so many that the next ten are full.
    static int purchaseOrder();
    static void SetPurchaseOrder(int amount);

    static double CalculateBadgeBonus();                        // incomes are multiplied with it
    static double CalculateEnhancementEffect(int lvlOffset);    // incomes of events
    static double CalculateEnhancementMult(int lvlOffset);      // prices of events

    // The price of what grows dearer by a fixed step of Varadodiz.
    static Cry GetStackableRiduviCost(const ItemInfo& item);
    // The curated prices of the nanobots, in metabits, by how many are owned.
    static constexpr std::array<double, 13> nanoPrices = {5,      100,    2000,    40000,   800000,   1.6e7, 3.2e8,
                                                          6.4e9,  1.28e11, 2.56e12, 5.12e13, 1.024e15, 0};
    // How many copies a card needs for its next level, by its level.
    static constexpr std::array<int, 23> cardsNeeded = {1,    2,    5,    10,   20,   50,   100,  200,  400,  800,  1000, 2000,
                                                        5000, 5000, 5000, 5000, 5000, 5000, 5000, 5000, 5000, 5000, 5000};

    // The item whose most owned count this statistic remembers; the error item for none.
    static ItemInfo& GetItemFromFactoryStatID(std::string_view factoryStatID);

    static bool HasPrestigedMainSim();   // the main simulation was rebooted at least once
};

}   // namespace game
