#pragma once

#include "items/ItemMatchers.h"
#include "nanobots/rules/AutomationTick.h"

namespace game {

// The buying half of a run. At the end of each cycle a pass buys what the last one has chosen, with what is in the
// bank by then, and chooses anew: one target for each buyer. Each simulation has its own way to choose.
class BuyPass {
public:
    using Targets = std::vector<engine::Ref<ItemInfo>>;
    virtual ~BuyPass() { Unmark(); }

    void RunAutomation(int buyers);
    void ClearPendingNanobotBuys();   // gives up the chosen targets, and begins a new cycle
    virtual void OnReset() = 0;       // the player has lost what they owned

    const Targets& NextPurchases() const { return targets; }   // in the order of the buyers; some may have none
    ItemInfo* GetFirstNanobotBuyTarget() const;                // Home() if there is none
    virtual ItemInfo* Home() const = 0;                        // where idle buyers wait; may be null

    AutomationTick& Tick() { return tick; }
    void ShowProgress() const;   // tells tiles and rows how far the purchases have come

    inline static engine::Event<> OnNewCycle;   // targets were chosen anew, perhaps the same
    inline static engine::Event<ItemInfo&> OnBought;

    // The most of 100, 50, 20, 10, 5 and 1 that is wanted and can be paid; else 0.
    static int GetNanobotBuyAmount(const ItemInfo& item, int targetPurchaseAmount);

protected:
    virtual void ChooseTargets(int buyers) = 0;
    virtual void AfterGeneratorPurchase(ItemInfo&) {}

    static constexpr int ANY_NUMBER = std::numeric_limits<int>::max();
    bool AreAllBusy() const { return remainingBuyBudget == 0; }

    // Sends idle buyers to those of the items that are wanted and aren't a target yet, in their order.
    template <class Items, class IsWanted>
    void Take(const Items& items, IsWanted isWanted, int most = ANY_NUMBER) {
        for (const auto& item : items) {
            if (AreAllBusy() || most == 0) return;
            if (std::ranges::count(targets, &*item, &engine::Ref<ItemInfo>::Get) > 0 || !isWanted(*item)) continue;
            targets.emplace_back(*item);
            --remainingBuyBudget, --most;
        }
    }

private:
    void CompletePurchaseRoutine(const Targets& chosen);
    void CompletePurchase(ItemInfo& item);
    void StartNextPurchaseRoutine(const Targets& before);
    void Unmark();

    Targets targets;
    std::vector<std::string> marked;   // by id, for the items may be gone by then
    int remainingBuyBudget = 0;
    AutomationTick tick;
};

// The items of one kind that the player doesn't own yet. The registry is searched once; from then on the list shrinks.
class UnownedItems {
public:
    explicit UnownedItems(ItemInfoMatcher::ItemInfoMatchFunc isOfKind) : all(std::move(isOfKind)) {}

    std::vector<ItemInfo*> DearestFirst(Cry::FieldSelector slot);   // by base price; locked ones are left out
    // By the present price in the first of these slots, equal ones by the next; locked ones are left out.
    std::vector<ItemInfo*> CheapestFirst(std::initializer_list<Cry::FieldSelector> slots);
    void Forget() { fromCleaning = -1; }

private:
    std::vector<ItemInfo*> Open();

    ItemInfoMatcher all;
    std::vector<ItemInfo*> unowned;
    int64_t fromCleaning = -1;
};

}   // namespace game
