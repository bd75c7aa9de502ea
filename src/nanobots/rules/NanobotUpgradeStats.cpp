/*
 * Turns the upgrade items that a player owns into the numbers and switches that drive the
 * nanobots. A family gathers the items that feed one figure; a getter sums production times owned
 * count over it, combines the sum with a base value and clamps the result where a limit applies.
 * An ability only asks whether a matching item is owned. No sum is stored, so a purchase or a
 * change of the auto-start boost shows at the next call.
 */
#include "nanobots/rules/NanobotUpgradeStats.h"

#include "core/GameScene.h"
#include "economy/TapIncome.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "nanobots/rules/AutomationManager.h"

namespace game {

namespace {

constexpr double BaseTapRatePerSecond = 3, BaseTapPowerScale = 0.125, TapPowerMultiplierPerOwned = 2;
constexpr double BaseBuyTickDurationSeconds = 2, MinimumBuyTickDurationSeconds = 0.01;
constexpr double BaseBuyTravelDurationSeconds = 1.5;
constexpr double BaseNanobotResetSeconds = 900, MinimumNanobotResetSeconds = 60;
constexpr int BaseDurationSeconds = 30, BaseGeneratorBuyCount = 1;
constexpr double AutoStartSpeedMultiplier = 2;

// The character after the family must be an underscore or the end: `a_nanobot_addition_2` belongs
// to `a_nanobot_addition`, but `a_nanobot_additional` does not.
bool IsIdOfFamily(std::string_view id, std::string_view family) {
    return id.starts_with(family) && (id.size() == family.size() || id[family.size()] == '_');
}

// Null for an item that isn't of the family.
const Effect* NanobotEffectOf(const ItemInfo& item, std::string_view family) {
    // An effect that names the family goes before the item's own id, and the search stops at the
    // first match, so an item counts at most once in a family even if two of its effects fit.
    for (const Effect& effect : item.effects)
        if (effect.type == EffectMetaType::NANOBOT && IsIdOfFamily(effect.id, family)) return &effect;
    return IsIdOfFamily(item.type, family) ? item.GetEffect(EffectMetaType::NANOBOT) : nullptr;
}

// A negative count is taken as zero, so it can't turn a bonus into a penalty.
double TotalOf(const ItemEffect& member) { return member.effect->production * std::max(0, member.item->OwnedInt()); }

struct Family {
    explicit Family(std::string_view id)
        : members([id](std::vector<ItemEffect>& found) {
              for (const auto& [key, item] : ItemInfo::items())
                  if (const Effect* effect = NanobotEffectOf(*item, id)) found.push_back({item, effect});
              // Sorted by id, which is also the order of the rows in GetUpgradeDetailsForItem.
              std::ranges::sort(found, {}, [](const ItemEffect& member) { return member.item->type; });
          }) {}

    double Sum() const {
        double sum = 0;
        for (const ItemEffect& member : members) sum += TotalOf(member);
        return sum;
    }
    int Count() const { return int(std::nearbyint(Sum())); }   // halves go to the even number

    // Points at items and effects of the registry and doesn't own them.
    RegistryList<ItemEffect> members;
};

const Family TAP_POWER("a_nanobot_tap_power"), TAP_SPEED("a_nanobot_tap_speed"), BUY_SPEED("a_nanobot_buy_speed"),
    MOVE_SPEED("a_nanobot_move_speed"), SHORTER_COOLDOWN("a_nanobot_cooldown"), DURATION("a_nanobot_duration_length"),
    ADDITION("a_nanobot_addition"), BUY_COUNT("a_nanobot_generator_buy_count");

// An ability belongs to the item with its id or, if there is no such item, to all whose ids begin with it.
struct Ability {
    explicit Ability(std::string_view id)
        : items([id](const ItemInfo& item) {
              // The exact id has to go first because the beginnings overlap:
              // `a_nanobot_auto_start_boost` would also pass for `a_nanobot_auto_start`. As long
              // as an item with the shorter id exists, owning the boost alone doesn't give
              // AUTO_START.
              return IsIdOfFamily(item.type, id) && (item.type == id || !ItemInfo::FindItemOrNull(id));
          }) {}
    bool IsOwned() const { return std::ranges::any_of(items.Matches(), &ItemInfo::OwnsAnyAmountOf); }

    ItemInfoMatcher items;
};

const Ability BUYING("a_nano_buy"_id), AUTO_START("a_nanobot_auto_start"_id),
    AUTO_START_BOOST("a_nanobot_auto_start_boost"_id), EVENT_FLEET("a_nanobot_event"_id),
    MESOZOIC_FLEET("a_nanobot_dino"_id), BEYOND_FLEET("a_nanobot_beyond"_id);

// Rates are multiplied by it and durations divided, so a boosted run taps, buys and travels twice
// as fast.
double Haste() { return NanobotUpgradeStats::ShouldApplyAutoStartBoost() ? AutoStartSpeedMultiplier : 1; }

}   // namespace

double NanobotUpgradeStats::GetTapRatePerSecond() { return (BaseTapRatePerSecond + TAP_SPEED.Sum()) * Haste(); }
// The floor of 0.01 taps a second keeps the division away from zero and limits the interval to 100
// seconds.
double NanobotUpgradeStats::GetTapInterval() { return 1 / std::max(0.01, GetTapRatePerSecond()); }
// Each point of the family doubles the scale: none gives 0.125, three give 0.125 * 2^3 = 1, four
// give 2.
double NanobotUpgradeStats::GetTapPowerScale() {
    return BaseTapPowerScale * std::pow(TapPowerMultiplierPerOwned, TAP_POWER.Sum());
}

double NanobotUpgradeStats::GetNanobotTapPowerScale() {
    return AutomationManager::UsesSharedBoostTimerForCurrentSimulation() ? GetTapPowerScale() : 1;
}

BigNumber NanobotUpgradeStats::GetNanobotTapPower(CurrencyType currency) {
    if (currency != CurrencyType::ZEZ && currency != CurrencyType::IDEA) return 0;
    return TapIncome::ValueOf(currency) * GetNanobotTapPowerScale();
}

double NanobotUpgradeStats::GetBuyTickDurationSeconds() {
    // The floor is applied after the haste. An upgrade sum of 0.5 gives 1.5 seconds, or 0.75 with
    // the boost; a sum of 2 or more ends at 0.01 and not at zero or below.
    return std::max(MinimumBuyTickDurationSeconds, (BaseBuyTickDurationSeconds - BUY_SPEED.Sum()) / Haste());
}

double NanobotUpgradeStats::GetConfiguredBuyTravelDurationSeconds() {
    // Here zero is allowed: from a sum of 1.5 on, the way takes no time.
    return std::max(0.0, BaseBuyTravelDurationSeconds - MOVE_SPEED.Sum()) / Haste();
}

int NanobotUpgradeStats::GetGeneratorBuyCount() { return GetGeneratorBuyCount(BUY_COUNT.Count()); }
int NanobotUpgradeStats::GetGeneratorBuyCount(int additionalGeneratorCount) {
    return BaseGeneratorBuyCount + std::max(0, additionalGeneratorCount);
}

int NanobotUpgradeStats::GetActiveDurationSeconds() { return BaseDurationSeconds + DURATION.Count(); }

double NanobotUpgradeStats::GetNanobotResetTimer_Seconds() {
    // A point of the family takes off a minute: 5 points leave 900 - 300 = 600 seconds, and from
    // 14 points on it stays at 60.
    return std::max(MinimumNanobotResetSeconds, BaseNanobotResetSeconds - 60 * SHORTER_COOLDOWN.Sum());
}

engine::Duration NanobotUpgradeStats::GetNanobotResetTimer_Timespan() {
    return engine::Duration::Seconds(GetNanobotResetTimer_Seconds());
}

int NanobotUpgradeStats::GetExtraPremiumNanobotCount() { return std::max(0, ADDITION.Count()); }

bool NanobotUpgradeStats::HasBuyAbility() { return BUYING.IsOwned(); }
bool NanobotUpgradeStats::HasAutoStartAfterReboot() { return AUTO_START.IsOwned(); }
bool NanobotUpgradeStats::HasAutoStartBoost() { return AUTO_START_BOOST.IsOwned(); }
bool NanobotUpgradeStats::EventNanobotsUnlocked() { return EVENT_FLEET.IsOwned(); }
bool NanobotUpgradeStats::MesozoicNanobotsUnlocked() { return MESOZOIC_FLEET.IsOwned(); }
bool NanobotUpgradeStats::BeyondNanobotsUnlocked() { return BEYOND_FLEET.IsOwned(); }

bool NanobotUpgradeStats::ShouldApplyAutoStartBoost() {
    const AutomationManager* fleet = AutomationManager::I.Get();
    // The fleet may be null, so it is tested before its flag is read.
    return GameScene::IsMainSim() && fleet && fleet->nanobotsTriggeredByAutoStart && HasAutoStartBoost();
}

// The item is looked for by address, so it must be the registry's own object; a copy would find no
// family. The rows cover the whole family, and members that aren't owned come with a total of 0.
std::vector<UpgradeDetails> NanobotUpgradeStats::GetUpgradeDetailsForItem(const ItemInfo& item) {
    std::vector<UpgradeDetails> rows;
    for (const Family* family :
         {&TAP_POWER, &TAP_SPEED, &BUY_SPEED, &MOVE_SPEED, &SHORTER_COOLDOWN, &DURATION, &ADDITION, &BUY_COUNT}) {
        if (std::ranges::count(family->members.Matches(), &item, &ItemEffect::item) == 0) continue;
        for (const ItemEffect& member : family->members)
            rows.push_back({member.item, member.effect->production, TotalOf(member)});
        // An item that is in two families gets the rows of the first one in the list above.
        break;
    }
    return rows;
}

}   // namespace game
