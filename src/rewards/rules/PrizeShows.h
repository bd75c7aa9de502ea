#pragma once

#include "engine/base/Event.h"

namespace engine {
struct Sprite;
}

namespace game {

class ItemInfo;

// Prizes that are opened before the player's eyes: loot boxes and cards. A prize is never refused because another one
// is being shown. It is credited at once, and its show waits in line.
class PrizeShows {
public:
    struct Prize {
        enum class Kind { Box, Card };
        Kind kind = Kind::Box;
        std::string id;
        int count = 1;
    };

    // Whoever can roll a box listens to OnRoll and credits what is in it. While nobody does, the box stays owed in the
    // save.
    static void GrantBox(std::string id, int count = 1);
    inline static engine::Event<const Prize&> OnRoll;
    static int TakeOwedBoxes(std::string_view id);
    static void GrantCard(ItemInfo& card, int copies = 1);

    // Shows wait only while somebody listens to OnWaiting, who takes them with Next and ends each with Finish.
    inline static engine::Event<> OnWaiting;
    static const Prize* Next();   // null when none waits
    static void Finish();
    static bool IsWaiting() { return Next() != nullptr; }

    static const engine::Sprite* BoxIcon(std::string_view id);
};

}   // namespace game
