/*
 * Chooses between two faces of an item, and IsShard makes that choice for the title, the
 * description and the icon alike. Nothing is cached, so the answers change with the item's first
 * purchase. The item is held by reference and must outlive this object.
 */
#include "research/rules/FutureNodePresentation.h"

#include "economy/Calculator.h"
#include "items/ItemDefs.h"
#include "items/ItemInfo.h"
#include "missions/rules/PrimaryMissionController.h"
#include "research/rules/PredictionMatrixResearchDefinitions.h"
#include "text/LocalizedUiText.h"

namespace game {

bool FutureNodePresentation::Supports(const ItemInfo& item) {
    return ItemDefs::SpecialBorderItemIDs().contains(item.type);
}

bool FutureNodePresentation::IsShard() const {
    return !item.OwnsAnyAmountOf() && item.TimesBought() <= 0 && Supports(item);
}

bool FutureNodePresentation::IsReadyToUnlock() const {
    // Without a mission controller no shard counts as ready. The price is checked last, once the
    // item is unlocked and its chapter requirement met.
    const PrimaryMissionController* missions = primaryMissions();
    return IsShard() && !item.locked() && missions && missions->IsFutureGateChapterRequirementMet(item.type) &&
           Calculator::CanPlayerAffordItem(item);
}

const std::string& FutureNodePresentation::Title() const {
    return IsShard() ? LocalizedUiText::Get("w_future_shard") : item.DisplayName();
}

std::string FutureNodePresentation::Description() const {
    return IsShard() ? LocalizedUiText::Format("w_future_shard_desc", item.DisplayName()) : item.Description();
}

const engine::Sprite* FutureNodePresentation::Icon() const {
    return IsShard() ? PredictionMatrixResearchDefinitions::MatrixIcon() : item.icon();
}

}   // namespace game
