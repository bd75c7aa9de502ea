#pragma once

#include "engine/base/Time.h"

namespace game {

struct LootboxInfo;

// How the player comes by a box of the store. Every four hours each simulation offers two boxes for nothing or for an
// ad. All other boxes are bought, or were won elsewhere and wait here.
class LootboxOffers {
public:
    static constexpr engine::Duration FreeLootboxDuration = engine::Duration::Seconds(14400);

    // --- The period of the running simulation

    enum class Turn { First, Second, None };
    static Turn NextFreeBox();
    static bool IsNextAGift();   // the dinosaurs' first box of a period costs nothing, not even an ad
    static engine::Duration TimeLeft();

    static void Save();
    // Ends the period when its time is up. While the timer runs, the first box counts as taken, whatever the
    // preferences say.
    static void SyncClaimsWithCooldowns();

    // --- The store's rows

    static bool IsOffered(const LootboxInfo& box);   // whether the player's rank has such boxes
    static int GetLeaderboardPrizeCount(const LootboxInfo& box);
    static int CountWaiting(const LootboxInfo& box);   // the boxes of this kind that the tab's badge counts

    // --- Taking a box

    struct Way {
        enum Payment { Nothing, Varadodiz, Ad, Prize } payment;
        Turn turn = Turn::None;   // which of the period's two boxes is taken
    };
    enum class Refusal { None, Busy, Taken, TooDear };

    static Refusal Check(const LootboxInfo& box, Way way);
    // Takes the price or marks the box as taken, and grants it. An ad is checked for before it runs; whoever has
    // watched it isn't refused because some show has begun since.
    static Refusal Take(const LootboxInfo& box, Way way);
};

}   // namespace game
