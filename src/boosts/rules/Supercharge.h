#pragma once

#include "core/Cry.h"
#include "engine/base/Event.h"

namespace game {

class ItemInfo;

// With the dinosaurs and in the Beyond, one progress bar at a time gets a charge. A tap starts it: then the bar pays
// its income four or thirty times over, for thirteen minutes. None of this is saved.
class SuperChargeDino {
public:
    static constexpr int minTime = 90, maxTime = 180;   // seconds from one charge to the next
    static constexpr double CHARGE_SECONDS = 60;        // an unused charge is lost after this time
    static constexpr double OFFER_CHANCE = 0.25;        // chance that a tap offers the stronger charge
    static constexpr int NORMAL = 4, STRONG = 30;

    static SuperChargeDino* instance();   // null in the other simulations
    static void Start();
    static void End();
    void Step(double seconds);

    bool IsCharged(const ItemInfo& bar) const { return charged == &bar; }
    bool IsNodeSuperCharged() const { return bool(charged); }
    int SpeedOf(const ItemInfo& bar) const;   // NORMAL or STRONG while the charge pays, else 1
    Cry IncomePerSecond() const;              // of all charges that pay

    void BeginSuperChargeBoost();
    std::vector<ItemInfo*> GetValidNodes() const;
    // Starts the bar's charge. Returns false for a bar without one: the tap is meant for something else.
    bool Tap(ItemInfo& bar);
    void StartSuper(ItemInfo& bar, int speed);
    void ClearChargedNodes();

    inline static engine::Event<ItemInfo&> OnChanged;   // a bar got or lost its charge, or began or stopped paying
    inline static engine::Event<ItemInfo&> OnStarted;
    inline static engine::Event<ItemInfo&> OnOfferDue;   // the player may choose a stronger charge
    inline static engine::Event<ItemInfo&, const Cry&> OnDispensed;

    // --- Called by nobody today

    void DisableAll() { ClearChargedNodes(); }
    void ConsellationPrize(ItemInfo& bar) { StartSuper(bar, STRONG); }   // the stronger charge without an offer

private:
    struct Dispenser {
        engine::Ref<ItemInfo> bar;
        int speed, paymentsLeft;
    };

    static Cry IncomeOf(const Dispenser& charge, double seconds);
    void WaitAnew();
    void DropCharge();
    void DispenseReward(int payments);

    engine::Ref<ItemInfo> charged;
    std::vector<Dispenser> dispensers;
    double curTime = 0, targetTime = 0, sinceDispense = 0;
};

}   // namespace game
