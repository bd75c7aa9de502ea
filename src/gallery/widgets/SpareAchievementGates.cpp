/*
 * Hides its target and, unless the player owns the item, shows it again after a delay.
 */
#include "gallery/widgets/SpareAchievementGates.h"

#include "core/FirstRunVariant.h"
#include "items/ItemLiterals.h"

namespace game {

void DisableThenReEnable::OnEnable() {
    targetEnableObject->SetActive(false);
    if ("stat_prokaryotic"_item->OwnsAnyAmountOf()) return;
    waiting = engine::CallLater(*this, delay, [this] {
        // The target may be gone by then.
        if (targetEnableObject) targetEnableObject->SetActive(true);
    });
}

}   // namespace game
