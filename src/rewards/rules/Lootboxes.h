#pragma once

#include "rewards/rules/PrizeQueue.h"

namespace game {

struct LootboxInfo;

// The one place where boxes are opened. It rolls, credits and asks for a save in a single step, so that the player has
// the contents exactly once, whatever happens to the show afterwards. Rooms grant a box with PrizeQueue::GrantBox, and
// the store with LootboxOffers; both come here.
class Lootboxes {
public:
    // When a box finds no card to give, each copy becomes so much mutagen or dark matter.
    static constexpr int SCIENCE_FOR_A_MISSING_CARD = 50;

    // Finds a box of the running simulation. Any other id is reported, and gives null.
    static const LootboxInfo* GetInfo(std::string_view id);

    static LootboxResult Open(const LootboxInfo& box, int count = 1, std::string_view generatorID = "");

    // Answers PrizeQueue::OnRoll. A box of another simulation waits until that one runs. An unknown geode is a stone,
    // and an unknown star is refused.
    static void OpenPrize(PrizeQueue::Prize& prize);
    // Grants what was won while another simulation ran.
    static void GrantOwed();
};

}   // namespace game
