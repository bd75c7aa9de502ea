#include "rewards/rules/MiscRewardManager.h"

#include "items/Achievement.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "save/SaveSystem.h"
#include "stores/rules/Artifacts.h"

namespace game {

using enum MiscRewardManager::RewardType;

std::vector<MiscRewardManager::RewardGroup> MiscRewardManager::Waiting() {
    auto isDue = [](std::string_view id) {
        const ItemInfo* item = ItemInfo::FindItemOrNull(id);
        return item && item->owned() == 0;
    };
    std::vector<RewardGroup> groups;
    if (isDue("ach_you_were_here"_id))
        groups.push_back({"all", {{ACH, "ach_you_were_here"_id}, {ITEM, "store_icon_reboot_reward_1"_id}}});

    std::vector<RewardItem> more = {{ITEM, "store_icon_reboot_reward_2"_id, "tech_singularity"_id},
                                    {COS, "store_cos_earth_gold"_id, "item_feliformes"_id}};
    std::erase_if(more, [&](const RewardItem& item) { return !isDue(item.id); });
    if (!more.empty()) groups.push_back({"more", std::move(more)});

    if (isDue("ach_neutrino"_id))
        groups.push_back({"neutrino", {{ITEM, "a_neutrino_relic"_id}, {ACH, "ach_neutrino"_id}}});
    if (isDue("ach_reboot_beta"_id)) groups.push_back({"beta", {{ACH, "ach_reboot_beta"_id}}});
    return groups;
}

void MiscRewardManager::GrantGroupRewards(const RewardGroup& group) {
    for (const RewardItem& reward : group.items) {
        ItemInfo& item = ItemInfo::FindItem(reward.id);
        if (item.OwnsAnyAmountOf()) continue;
        if (reward.type == ACH) Achievement::findAchievement(reward.id).Complete();
        else item.SetOwned(1);
        if (reward.type != COS) continue;
        Artifacts::AdjustVariants(item);   // the item is worn at once
        Artifacts::OnCosmeticChange.Raise(item);
        OnCosmeticGranted.Raise(item);
    }
    SaveSystem::SaveGame();
}

}   // namespace game
