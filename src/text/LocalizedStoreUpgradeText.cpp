#include "text/LocalizedStoreUpgradeText.h"

#include "items/BeyondCards.h"
#include "items/CardTables.h"
#include "items/ItemLiterals.h"
#include "items/StoreUpgradeCatalog.h"
#include "items/TrophyTexts.h"
#include "text/LocalizedUiText.h"

namespace game::LocalizedStoreUpgradeText {

using enum EffectMetaType;
using LocalizedUiText::Format;
using LocalizedUiText::Get;

namespace {

std::string FormatMultiplier(double multiplier) { return FormatNumber(multiplier, "#,##0.######"); }

Boost General(std::string_view label, std::string_view benefit, double multiplier) {
    return {Get(label), multiplier, Format(benefit, FormatMultiplier(multiplier))};
}
Boost OfTarget(const std::string& target, double multiplier) {
    return {Format("store_upgrade_target_production", target), multiplier,
            Format("store_upgrade_benefit_target", FormatMultiplier(multiplier), target)};
}

}   // namespace

bool AppliesTo(const ItemInfo& item) {
    return item.category == CategoryType::STORE && item.ContainsMetaTag(MetaTag::STORE_NODE);
}

std::optional<Boost> TryGetBoost(const ItemDefinition& node, const Effect& effect) {
    auto isFor = [&](const char* id, EffectMetaType type) {
        return effect.type == type || (effect.type == STANDARD && effect.id == id);
    };
    double multiplier = effect.production + 1;
    bool hasFixedMultiplier = effect.type == SPEED_EPIC || effect.type == PAYOUT_RARE;
    if (!hasFixedMultiplier && !std::isfinite(multiplier)) return {};
    if (isFor("effect_game_speed"_id, SIMULATION_SPEED)) {
        return General("effect_game_speed"_id, "store_upgrade_benefit_simulation", multiplier);
    }
    if (isFor("effect_idea_mult"_id, IDEA_MULT)) {
        return General("store_upgrade_idea_production", "store_upgrade_benefit_ideas", multiplier);
    }
    if (isFor("effect_entropy_mult"_id, ENTROPY_MULT)) {
        return General("store_upgrade_entropy_production", "store_upgrade_benefit_entropy", multiplier);
    }
    if (effect.type == STANDARD && !Get(effect.id).empty()) return OfTarget(Get(effect.id), multiplier);
    if (effect.type == SPEED_EPIC && node.type == "d_volcano"_id) {
        return General("store_upgrade_dinosaur_speed", "store_upgrade_benefit_dinosaurs",
                       ManagerSpeedMultiplierEpic[1]);
    }
    auto bodies = effect.type == PAYOUT_RARE ? BeyondCards::StoreTrophyTarget(node.type) : std::nullopt;
    if (bodies) return OfTarget(BeyondMetaTagToName(*bodies, "", false), PayoutMultiplierRareBeyond[1]);
    return {};
}

std::string Description(const ItemInfo& store) {
    std::string lines = Format("store_upgrade_unlock", store.DisplayName());
    std::vector<std::string> benefits;
    for (const ItemDefinition* item : StoreUpgradeCatalog::GetUnlocks(store.type)) {
        const ItemInfo* live = ItemInfo::FindItemOrNull(item->type);   // a price set may have changed its effects
        for (const Effect& effect : live ? live->effects : item->effects) {
            auto boost = TryGetBoost(*item, effect);
            if (!boost) continue;
            lines += "\n" + Format("store_upgrade_boost", boost->label, FormatMultiplier(boost->multiplier));
            benefits.push_back(boost->benefit);
        }
    }

    // In an entry with words of its own, this place is filled with the effect of its only boost.
    constexpr std::string_view PLACE = "{boost}";
    std::string own = Get(store.UseDisplayType() + "_desc");
    if (benefits.size() == 1 && own.find(PLACE) != own.npos) {
        for (size_t at; (at = own.find(PLACE)) != own.npos;) own.replace(at, PLACE.size(), benefits[0]);
        return own;
    }
    return store.type == "store_voyager_1"_id ? lines + "\n" + Get("store_upgrade_voyager_extra") : lines;
}

}   // namespace game::LocalizedStoreUpgradeText
