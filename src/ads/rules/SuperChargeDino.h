#pragma once

#include "core/Cry.h"
#include "engine/base/Event.h"

namespace game {

class ItemInfo;

// With the dinosaurs and in the Beyond, one progress bar at a time gets a charge. A tap sets it off: then the bar pays
// its income four or thirty times over, for thirteen minutes. Nothing of it is saved.
class SuperChargeDino {
public:
    static constexpr int minTime = 90, maxTime = 180;   // seconds from one charge to the next
    static constexpr double CHARGE_SECONDS = 60;        // then it fades
    static constexpr double OFFER_CHANCE = 0.25;        // that a tap offers the stronger one
    static constexpr int NORMAL = 4, STRONG = 30;

    static SuperChargeDino* instance();   // null in the other simulations
    static void Start();
    static void End();
    void Step(double seconds);

    bool IsCharged(const ItemInfo& bar) const { return charged == &bar; }
    bool IsNodeSuperCharged() const { return bool(charged); }
    int SpeedOf(const ItemInfo& bar) const;   // NORMAL or STRONG while it dispenses, else 1

    void BeginSuperChargeBoost();
    std::vector<ItemInfo*> GetValidNodes() const;
    // False for a bar without a charge: the tap is for something else.
    bool Tap(ItemInfo& bar);
    void StartSuper(ItemInfo& bar, int speed);
    void ClearChargedNodes();

    inline static engine::Event<ItemInfo&> OnChanged;   // it got or lost its charge, began or ended to dispense
    inline static engine::Event<ItemInfo&> OnStarted;
    inline static engine::Event<ItemInfo&> OnOfferDue;   // it stays charged until the player has chosen
    inline static engine::Event<ItemInfo&, const Cry&> OnDispensed;

private:
    struct Dispenser {
        engine::Ref<ItemInfo> bar;
        int speed, paymentsLeft;
    };

    void WaitAnew();
    void DropCharge();
    void DispenseReward(int payments);

    engine::Ref<ItemInfo> charged;
    std::vector<Dispenser> dispensers;
    double curTime = 0, targetTime = 0, sinceDispense = 0;
};

}   // namespace game
