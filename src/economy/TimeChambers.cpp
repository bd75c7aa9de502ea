#include "economy/TimeChambers.h"

#include "core/Room.h"
#include "economy/TimeManager.h"
#include "economy/TimeTokens.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"

namespace game {

namespace {

using enum TimeChamber::Kind;

constexpr TimeChamber CHAMBERS[] = {
    {"a_entropy_boost_by_time_0"_id, Entropy, 1, 0.00111111, 1, 5},
    {"a_entropy_boost_by_time_1"_id, Entropy, 8, 0.0003125, 1, 10},
    {"a_entropy_boost_by_time_2"_id, Entropy, 24, 0.00009, 1.000043323, 50},
    {"a_entropy_boost_by_time_3"_id, Entropy, 72, 0.00008, 1.00001687, 100},
    {"a_entropy_boost_by_time_4"_id, Entropy, 120, 0.00007, 1.000014241, 500},
    {"a_entropy_boost_by_time_5"_id, Entropy, 168, 0.00006, 1.000011361, 1000},
    {"a_entropy_boost_by_time_6"_id, Entropy, 216, 0, 1, 1e5},
    {"a_entropy_boost_by_time_7"_id, Entropy, 264, 0, 1, 1e6},
    {"a_entropy_boost_by_time_8"_id, Entropy, 336, 0, 1, 1e7},
    {"a_entropy_boost_by_time_9"_id, Entropy, 504, 0, 1, 1e8},
    {"a_entropy_boost_by_time_10", Entropy, 0, 0, 1, 1e9},   // the reality engine doesn't sell it yet
    {"a_idea_boost_by_time_0"_id, Idea, 1, 0.00111111, 1, 5},
    {"a_idea_boost_by_time_1"_id, Idea, 8, 0.0003125, 1, 10},
    {"a_idea_boost_by_time_2"_id, Idea, 24, 0.00009, 1.000043323, 50},
    {"a_idea_boost_by_time_3"_id, Idea, 72, 0.00008, 1.00001687, 100},
    {"a_idea_boost_by_time_4"_id, Idea, 120, 0.00007, 1.000014241, 500},
    {"a_idea_boost_by_time_5"_id, Idea, 168, 0.00006, 1.000011361, 1000},
    {"a_idea_boost_by_time_6"_id, Idea, 216, 0, 1, 1e5},
    {"a_idea_boost_by_time_7"_id, Idea, 264, 0, 1, 1e6},
    {"a_idea_boost_by_time_8"_id, Idea, 336, 0, 1, 1e7},
    {"a_idea_boost_by_time_9"_id, Idea, 504, 0, 1, 1e8},
    {"a_idea_boost_by_time_10", Idea, 0, 0, 1, 1e9},   // the reality engine doesn't sell it yet
    {"a_entrobit_boost_by_time_0"_id, Metabit, 168, 0.0000075, 1.000002808, 5},
    {"a_entrobit_boost_by_time_1"_id, Metabit, 336, 0.00000375, 1.000001404, 10},
    {"a_ideabit_boost_by_time_0"_id, Knowledge, 168, 0.0000075, 1.000002808, 5},
    {"a_ideabit_boost_by_time_1"_id, Knowledge, 336, 0.00000375, 1.000001404, 10},
};

// The curves for metabits and knowledge are made for a limit of ten, whatever the present limits are.
constexpr double COMPILER_CURVE_MAX = 10;
bool IsOfCompiler(TimeChamber::Kind kind) { return kind == Metabit || kind == Knowledge; }

// What the upgrade that raises the limits of a kind adds with each of its steps.
double BoostBy(const ItemInCode& upgrade, std::optional<double> strength = {}) {
    const ItemInfo* item = upgrade.OrNull();
    if (!item || item->effects.empty()) return 1;
    return 1 + strength.value_or(item->effects[0].production) * item->owned();
}

}   // namespace

double TimeChamberClock::IntervalSeconds() {
    double seconds = BaseIntervalSeconds;
    for (auto [item, effect] : ItemInfoCacher::GetEffects(EffectMetaType::TIME_CHAMBER_TICK_REDUCTION))
        if (item->OwnsAnyAmountOf()) seconds -= effect->production;
    return std::max(1.0, seconds);
}

double TimeChamberClock::ElapsedSeconds() { return TimeManager::instance().totalCurSim().Seconds(); }

const TimeChamber* TimeChamber::Find(std::string_view id) {
    auto found = std::ranges::find(CHAMBERS, id, &TimeChamber::id);
    return found == std::end(CHAMBERS) ? nullptr : &*found;
}

double TimeChamber::MaxTicks(std::string_view id) {
    const TimeChamber* chamber = Find(id);
    return chamber && chamber->hours > 0 ? chamber->hours * 360 : NEVER;
}

double TimeChamber::ResearchedBoost(Kind kind) {
    const ItemInCode& research = kind == Idea ? "horizon_technology"_item : "horizon_evolutionary_traits"_item;
    return research.OrNull() ? Rooms::Ask(&Room::factor, *research).value_or(1) : 1;
}

double TimeChamber::GetTimeChamberBoost(Kind kind) {
    using Tokens = ChronosUpgradeSystem;
    switch (kind) {
        case Entropy: return Tokens::EntropyPowerMultiplier() * BoostBy("a_entropy_timechamber_max_increase_0"_item);
        case Idea: return Tokens::IdeaPowerMultiplier() * BoostBy("a_idea_timechamber_max_increase_0"_item);
        case Metabit:
            return Tokens::MetabitPowerMultiplier() *
                   BoostBy("a_metabit_timechamber_max_increase_0"_item, COMPILER_BOOST);
        case Knowledge:
            return Tokens::KnowledgePowerMultiplier() *
                   BoostBy("a_knowledge_timechamber_max_increase_0"_item, COMPILER_BOOST);
    }
    return 1;
}

double TimeChamber::Max() const { return maxBase * GetTimeChamberBoost(kind); }

double TimeChamber::FactorAfter(double seconds) const {
    double growth = std::pow(exp, seconds) - 1 + std::max(flat * seconds, 0.0);
    double fullGrowth = (IsOfCompiler(kind) ? COMPILER_CURVE_MAX : maxBase) - 1;
    return 1 + std::min(growth / fullGrowth, 1.0) * (Max() - 1);
}

}   // namespace game
