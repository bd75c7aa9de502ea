/*
 * Builds gates by combining small conditions, which are looked up anew when a gate is asked, so a
 * gate can be made long before its achievement is earned.
 */
#include "ui/kit/AchievementGates.h"

#include "core/FirstRunVariant.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"

namespace game {

Gate Gates::Achieved(std::string key) {
    return [key = std::move(key)] {
        const ItemInfo* item = ItemInfo::FindItemOrNull(key);
        return item && item->OwnsAnyAmountOf();
    };
}

Gate Gates::HideOnAchievement(std::string key, bool hideIfMainSimHasPrestiged) {
    Gate isDone = Achieved(std::move(key));
    // An unknown key never counts as achieved, so here the thing stays visible until the reboot,
    // or for good without that condition.
    return Not(hideIfMainSimHasPrestiged ? Any(isDone, Calculator::HasPrestigedMainSim) : isDone);
}

Gate Gates::UITechUnlockAB(TechUnlock unlock) {
    // With firstRunOnly set and a stored FirstRun of 1, goesByItem is false and the achievement
    // decides, even in the variant.
    bool goesByItem = useFTUERadical_1 && !(unlock.firstRunOnly && PlayerPrefsUtil::GetInt("FirstRun") != 0);
    Gate isMet = goesByItem ? Owned(unlock.itemInfoAB) : Achieved(unlock.itemdef);
    return unlock.ignorePrestige ? isMet : Any(isMet, Calculator::HasPrestigedMainSim);
}

Gate Gates::CheckRewardAch(bool withShark) {
    return [withShark, isThere = Achieved("achievement_reward"_id)] {
        return isThere() && "item_shark"_item->OwnsAnyAmountOf() == withShark && !Calculator::isAscending;
    };
}

}   // namespace game
