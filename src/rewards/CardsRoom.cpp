// Loot boxes and upgrade cards, for the two simulations that have them.

#include "core/Room.h"
#include "core/Simulation.h"
#include "items/ItemCards.h"
#include "items/ItemMatchers.h"
#include "missions/rules/MissionController.h"
#include "rewards/boxes/LootBoxController.h"
#include "rewards/rules/LootboxOffers.h"
#include "rewards/rules/Lootboxes.h"
#include "rewards/rules/UnseenBoxes.h"
#include "stores/cards/UpgradeCardDetailUI.h"
#include "stores/rules/ActualCardStore.h"
#include "tree/cards/UIToolTip.h"
#include "ui/UIManager.h"
#include "ui/panels/UnaskedPanels.h"

namespace game {

namespace {

void Start(Simulation& simulation) {
    PrizeQueue::OnRoll.Connect(&simulation, Lootboxes::OpenPrize);
    // Done once here and then in each step of the room, so that claims already match their
    // cooldowns before the first step.
    LootboxOffers::SyncClaimsWithCooldowns();
    ActualCardStore::Init();
    MissionController::OnRankReset.Connect(&simulation, ActualCardStore::RefreshCards);
}

// Rare and epic cards have no progress bar of their own. They show the sign of the items that they help.
void SetRelatedSprites() {
    for (const ItemInfo* card : ItemInfoCacher::SelectItemsOfNodeType(NodeType::MANAGER))
        if (std::optional<int> sign = SignOf(*card))
            ui().relatedItemSprites[card->type] = engine::FindInlineSprite(*sign);
}

void AddToScene(engine::SceneObject& world) {
    world.Add<LootBoxController>();
    // The request for details can come from a tooltip of another kind of item; those are passed
    // over here.
    UIToolTip::OnShowMoreDetails.Connect(&world, [](ItemInfo& item) {
        if (item.nodeType == NodeType::MANAGER) UpgradeCardDetailUI::ShowCardUpgradePopup(item, true);
    });
}

void ShowWhatWaits() {
    // The setting holds back just the boxes that would open by themselves. What is owed is granted
    // either way.
    if (opensUnaskedPanels) UnseenBoxes::ShowAgain();
    Lootboxes::GrantOwed();
}

// Constructing this object registers the room under its name, with the functions above as its
// hooks. ShowWhatWaits is left to the first frame, apart from Start, which makes the connections
// and prepares the store. The step ignores its time argument, since the sync takes none.
const RegisterRoom room("cards", {.simulations = {SimulationOrigin::Dinosaurs, SimulationOrigin::Beyond},
                                  .start = Start,
                                  .step = [](double) { LootboxOffers::SyncClaimsWithCooldowns(); },
                                  .end = LootboxOffers::Save,
                                  .addToScene = AddToScene,
                                  .addToHud = [](Hud&) { SetRelatedSprites(); },
                                  .firstFrame = ShowWhatWaits});

}   // namespace

}   // namespace game
