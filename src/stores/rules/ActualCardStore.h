#pragma once

#include "engine/base/Event.h"
#include "engine/base/Time.h"
#include "rewards/rules/LootboxResult.h"

namespace game {

// The cards that the dinosaurs and the Beyond offer for half an hour: common ones for mutagen or dark matter, and a
// mystery card for an ad. The preferences remember the offers; the half hour and the mystery card are shared by both
// simulations.
class ActualCardStore {
public:
    static constexpr int FreeEpicChance = 3, FreeRareChance = 8;   // in percent
    // What the mystery card becomes, by a number from 0 to 99. An epic card comes before a rare one.
    static bool RollsEpic(int rolled) { return rolled < FreeEpicChance; }
    static bool RollsRare(int rolled) { return rolled < FreeEpicChance + FreeRareChance; }
    static constexpr engine::Duration cardRefreshInterval = engine::Duration::Seconds(1800);

    static void Init();   // called when a simulation has started

    // One offer for each slot; none in a slot for which no card is left.
    static const std::vector<std::optional<CardAward>>& Offers();
    static bool claimedFreeCard();
    inline static engine::Event<> OnChanged;

    // Begins a new half hour if the old one is over. Answers how much of it is left.
    static engine::Duration CheckPeriod();
    // Keeps the offers that still hold, and fills the other slots.
    static void RefreshCards();
    static void ForgetOffers();

    static bool IsOfferable(const ItemInfo& card);
    static CardAward GetAwardForCard(ItemInfo& card, bool isFreeCard);

    // These functions credit the card and answer what there is to show; none if the card is too dear, or was taken
    // already.
    static std::optional<CardAward> Buy(const CardAward& offer);
    static std::optional<CardAward> BuyFreeCard(const CardAward& offer);
    static std::optional<CardAward> ClaimFreeCard(const CardAward& offer);   // after an ad
};

}   // namespace game
