#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"

namespace game {

namespace {

double ProductionOf(std::string_view target) {
    double product = 1;
    for (auto [item, effect] : ItemInfoCacher::GetEffectsOn(target))
        if (item->OwnsAnyAmountOf()) product *= effect->production;
    return product;
}

}   // namespace

int Calculator::TotalBadgeCount() {
    static const ItemInfoMatcher badges(
        [](const ItemInfo& item) { return item.ContainsMetaTag(MetaTag::ACHIEVEMENT_BADGE); });
    int count = 0;
    for (const ItemInfo* badge : badges) count += std::max(0, badge->OwnedInt() - 1);
    return count;
}

double Calculator::GetBadgeAscensionBonus() {
    return ProductionOf("effect_badge_speed"_id) * Constants::PRESTIGE_SPEED * TotalBadgeCount();
}

double Calculator::CalculateBadgeBonus() {
    if (GameScene::IsMainSim()) return 1 + GetBadgeAscensionBonus();
    if (!GameScene::IsEventScene() || Constants::DisableBadgeBoost) return 1;
    return 1 + "stat_event_rerun_boost"_item->owned() / 100;
}

double Calculator::DinoMultiplier() {
    if (GameScene::IsEventScene()) return 1;
    return 1 +
           ProductionOf("effect_dino_speed"_id) * (float(ItemInfo::GetTotalDinoRanks()) * Constants::PRESTIGE_SPEED);
}

double Calculator::BeyondMultiplier() {
    if (GameScene::IsEventScene()) return 1;
    return 1 + ProductionOf("effect_beyond_speed"_id) * float("stat_beyond_rank"_item->owned() * 0.01);
}

}   // namespace game
