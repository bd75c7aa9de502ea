/*
 * Shows a synthetic item on a lens tile. A tap on the tile while it is already selected opens the
 * event status if event data is loaded, and the update notice otherwise. The first such tap also
 * gives a gift and saves the game.
 */
#include "gallery/garden/TreeStoryBtn.h"

#include "economy/Calculator.h"
#include "events/hub/EventEntry.h"
#include "items/ItemLiterals.h"
#include "save/SaveSystem.h"
#include "ui/kit/Look.h"

namespace game {

// The tree selects a stand-in: the engine itself belongs to another view.
void TreeStoryBtn::OnCreate() {
    ItemInfo& standIn = ItemInfo::MakeSynthetic("event tile", &*"a_ascension"_item);
    standIn.category = CategoryType::GAME_STATE;
    Show(standIn, 0.6f, Look::GLASS, {0.08f, 12});
}

void TreeStoryBtn::OnTap(bool wasSelected) {
    if (wasSelected) OnPressedJoin();
}

void TreeStoryBtn::OnPressedJoin() {
    constexpr double GIFT = 500;
    // Owning this achievement marks the gift as given, so later taps skip the whole block.
    if (!"achievement_explore_fix"_item->OwnsAnyAmountOf()) {
        "achievement_explore_fix"_item->SetOwned(1);
        if (!"achievement_first_life"_item->OwnsAnyAmountOf()) "achievement_first_life"_item->SetOwned(1);
        Calculator::GivePayment(Cry::MakeC(GIFT));
        SaveSystem::SaveGame();
    }
    LteServer::loadedData() ? EventEntry::DisplayLteStatus() : EventEntry::DisplayYouNeedToUpdate();
}

}   // namespace game
