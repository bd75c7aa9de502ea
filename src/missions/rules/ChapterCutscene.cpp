/*
 * Passes a cutscene request on to the listeners of OnAsked, or silently drops it.
 */
#include "missions/rules/ChapterCutscene.h"

#include "core/Constants.h"
#include "items/ItemLiterals.h"

namespace game {

void ChapterCutscene::Ask() const {
    bool isSkipped = Constants::SkipCutscenes || Constants::AutoClaimMissions;
    if (!isSkipped && "a_ascension"_item->OwnsAnyAmountOf()) OnAsked.Raise(*this);
}

}   // namespace game
