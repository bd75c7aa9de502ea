#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lock.h"
#include "rewards/rules/LootboxResult.h"

#include <deque>

namespace game {

// How a box was won, where its contents or its show depend on that.
struct BoxOccasion {
    std::string generatorID{};   // the progress bar that rose by a rank: the box holds its cards
    bool isRankingUp = false;    // a rank-up has darkened the screen before the show, and lights it afterwards
    bool isFromBefore = false;   // an earlier visit has left it: its show comes by itself
};

// Prizes that are opened before the player's eyes: loot boxes and cards. A prize is never refused because another one
// is being shown. It is credited at once, and its show waits in line.
class PrizeQueue {
public:
    using Occasion = BoxOccasion;
    struct Prize {
        enum class Kind { Box, Card };
        Kind kind = Kind::Box;
        std::string id;
        int count = 1;
        Occasion occasion{};
        LootboxResult won{};
        bool isInShow = false;   // the running show has taken this box along
    };

    // Answers whether the box was opened. A listener of OnRoll opens the box: it credits the contents and writes them
    // into the prize, or sets the count to 0. While nobody listens, the save keeps the box as owed.
    static bool GrantBox(std::string id, int count = 1, Occasion occasion = {});
    inline static engine::Event<Prize&> OnRoll;
    static void OweBoxes(std::string_view id, int count);
    static int TakeOwedBoxes(std::string_view id);
    static void GrantCard(ItemInfo& card, int copies = 1);

    // A listener of OnWaiting shows the prizes: it asks for each with Next, and ends it with Finish. Without a listener
    // no show waits.
    inline static engine::Event<> OnWaiting;
    static const Prize* Next();   // null when no prize waits
    static void Finish();
    static bool IsWaiting() { return Next() != nullptr; }
    static const std::deque<Prize>& AllWaiting();   // also the one that is being shown
    static void ShowAgain(Prize prize);             // the prize was credited before
    // After a reset: no show tells of cards that the player has won and lost again meanwhile.
    static void ForgetLostCards();
    // For a show that has room for more: the first box of this kind that waits behind it. It ends with that show.
    static std::optional<Prize> TakeWaitingBox(std::string_view id);

    // No show begins while a hold lives: a sequence grants its prize first, and lets it be shown when its time has
    // come.
    using Hold = std::shared_ptr<const void>;
    [[nodiscard]] static Hold HoldBack();
    static bool IsHeldBack();
    // Held by a rank-up while its prizes are opened: they are a part of its show, and don't wait for its end.
    inline static engine::Lock belongToShow;
};

}   // namespace game
