/*
 * Reads the badges of events and derives from the owned amount of a badge's item how much it adds
 * in its event. Read() builds the list, and AppendMissingItemInfos() turns badges without an item
 * definition into achievement items, whose owned amounts Level() later looks up.
 */
#include "items/Badge_Info.h"

#include "engine/base/EnumNames.h"
#include "engine/base/Lasting.h"
#include "engine/base/Text.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/ItemInfo.h"
#include "text/LocalizedUiText.h"

namespace game {

using namespace engine;

// Owned amounts 0 and 1 give level 0, 2 gives 1 and 3 gives 2.
int Badge_Info::Badge::Level() const { return std::max(ItemInfo::FindItem(itemId).OwnedInt() - 1, 0); }
// A silver badge at level 2 gives 10 * 2 = 20 percent. BOOSTS is indexed by tier, so both orders
// must match.
int Badge_Info::Badge::BoostPercent() const { return BOOSTS[size_t(tier)] * Level(); }

std::string Badge_Info::Badge::BoostText() const {
    std::string name = fmt::format("<color=yellow>{}</color>", LocalizedUiText::Get(badgeSimulationName));
    return LocalizedUiText::Format("ach_badge_event_boost", name, BoostPercent());
}

std::string Badge_Info::Badge::Description() const { return Split(ItemInfo::FindItem(itemId).Description(), '*')[0]; }

Badge_Info& Badge_Info::LoadedDatabase() {
    static Lasting<Badge_Info> database = Read(DataFile::Load(ContentFolder() / "events/badges.txt"));
    return database;
}

Badge_Info Badge_Info::Read(const DataFile& file) {
    Badge_Info database;
    for (const DataNode& event : file) {
        const std::string& key = event.Word(1);
        // Without a word of its own for this, an event abc uses bdg_abc.
        std::string statistic = event.Has(2) ? event.Word(2) : "bdg_" + key;
        for (const DataNode& line : event.Children()) {
            std::optional<BadgeTier> tier = MemberNamed<BadgeTier>(line.Key());
            if (!tier) line.Report("a badge is bronze, silver, gold or none");
            // An unknown tier is reported, but the badge stays in the list with NONE. Without a
            // third word the item id also serves as the icon id.
            database.badgeInfos.push_back({line.Word(1), tier.value_or(BadgeTier::NONE), "lte_" + key + "_title", key,
                                           "lte_" + key + "_subject", line.Word(line.Has(2) ? 2 : 1), statistic});
        }
    }
    return database;
}

const Badge_Info::Badge* Badge_Info::FindBadge(std::string_view type) const {
    auto found = std::ranges::find(badgeInfos, type, &Badge::itemId);
    return found == badgeInfos.end() ? nullptr : &*found;
}

std::vector<ItemDefinition> Badge_Info::AppendMissingItemInfos(std::vector<ItemDefinition> items) const {
    for (const Badge& badge : badgeInfos) {
        // Existing definitions win, and since items grows in this loop, a badge listed twice is
        // added once.
        if (Trim(badge.itemId).empty() || std::ranges::count(items, badge.itemId, &ItemDefinition::type)) continue;
        if (Trim(badge.iconID).empty()) {
            LogError("[Badge Info] Badge '{}' has no EventBadges sprite ID, so its ItemInfo was not registered.",
                     badge.itemId);
            continue;
        }
        items.push_back(
            {.type = badge.itemId,
             .category = CategoryType::ACHIEVEMENT,
             .tags = {MetaTag::ACHIEVEMENT_BADGE},
             .spriteReference = ItemSpriteReference::Content(ItemSpriteReference::EVENT_BADGES_GROUP, badge.iconID)});
    }
    return items;
}

std::string Badge_Info::FormatBadgeReward(BadgeReward reward) {
    // An amount of 0.05 becomes 5 before InPercent(); other types give an empty text.
    return reward.type == BadgeType::GLOBAL_BOOST ? InPercent(fmt::format("{:g}", reward.amt * 100)) : "";
}

std::string Badge_Info::GetBadgeBodyText(BadgeReward reward) {
    // Indexed by BadgeType, so the terms must stay in its order.
    constexpr std::array TERMS = {"w_speed_boost_all", "w_speed_boost_main", "w_speed_boost_dino",
                                  "w_speed_boost_beyond"};
    return LocalizedUiText::Get(TERMS[size_t(reward.type)]);
}

}   // namespace game
