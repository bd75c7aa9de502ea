#include "prestige/engine/UIEngineButton.h"

#include "chamber/semblance/rules/SemblanceSuggestion.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"

namespace game {

bool UIEngineButton::IsOpen() { return Calculator::HasPrestigedMainSim() || "a_ascension"_item->OwnsAnyAmountOf(); }

const ItemInfo* UIEngineButton::AffordableSuggestion() {
    for (const ItemInfo* item : {SemblenceSuggestion::entropySug(), SemblenceSuggestion::ideaSug()})
        if (item && Calculator::CanPlayerAffordItem(*item)) return item;
    return nullptr;
}

void UIEngineButton::ShowSuggestion(bool forMetabits) {
    GameController::CenterMapOnItem(forMetabits ? SemblenceSuggestion::entropySug() : SemblenceSuggestion::ideaSug(),
                                    true);
}

}   // namespace game
