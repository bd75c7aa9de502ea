#pragma once

#include "engine/base/Event.h"

namespace game {

class ItemInfo;

// The breach divides the main simulation in two. First the experiment reaches 100 %, the player validates it, and the
// simulation crashes: its repair is part one. Then taps break a rock open, and that is part two: the future.
class FutureBreach {
public:
    // -- The experiment

    // How far the experiment is, in percent. It stops at 99 until every chapter before the breach is complete.
    static int GetFutureBreachProgress();

    static bool IsExperimentFinished() { return GetFutureBreachProgress() > 99; }

    // The last nodes before the breach worry the semblance: each purchase of one brings the next of four remarks.
    static std::span<const std::string_view> WorryingNodes();
    static void CountPurchase(const ItemInfo& item);
    inline static engine::Event<int> OnRemark;   // remarks count from 1

    // -- Part one

    // Reality reboots, and the chamber is broken until part one is complete. The caller then leaves the scene.
    static void Crash();
    static void CompleteFutureBreachPt1();
    static bool IsPostFutureBreach();
    static bool IsFutureBreachPt1Finished() { return IsPostFutureBreach(); }

    // -- Part two

    static constexpr int DefaultClickGoal = 100;
    static bool DoesRockStand();
    static int RockTaps(int goal = DefaultClickGoal);
    static bool TapRock(int goal = DefaultClickGoal);   // false if no taps are left; the last one is saved at once
    // The save keeps a percentage, so that it still holds if the goal changes.
    static int GetRestoredClickCount(double progress, int total);

    static void CompleteFutureBreachPt2();
    static bool IsFutureBreachPt2Finished();
    static void KeepFutureOpen();   // to be called after a load or a reboot, when the items are new

    // The tree doesn't announce shards and what stands right behind them, nor any road before the rock is open.
    static bool IsPreviewHidden(const ItemInfo& item);
    static std::span<const std::string_view> FirstTraits();   // the first trait of each of the five roads
};

}   // namespace game
