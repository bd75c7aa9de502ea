#include "nanobots/rules/AssistantSearch.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/TapIncome.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "items/ItemLiterals.h"
#include "nanobots/rules/AssistantGroup.h"
#include "nanobots/rules/AutomationManager.h"

namespace game {

using enum CategoryType;
using enum Cry::FieldSelector;

namespace {

bool IsBoughtOnce(const ItemInfo& item) { return item.IsSoldInTree() && !item.IsGenerator(); }

bool IsOutOfReach(const ItemInfo& item) {
    if (item.IsErrorItem() || item.type == "item_raw_text" || item.type == "a_nano"_id || item.locked()) return true;
    if (!AssistantGroup::InService().scoresItems)
        return item.origin != GameScene::Simulation() || item.HasSimScoreRequirement();
    return (GameScene::IsMainSim() && item.origin != SimulationOrigin::MainSimulation) ||
           !item.MetSimScoreRequirement();
}

// A generator that earns in two currencies has two chances.
size_t TimesListed(const ItemInfo& item) {
    bool isOwned = item.OwnsAnyAmountOf();
    if (IsBoughtOnce(item)) return !isOwned;
    if (item.category == GLITCH) return !isOwned && AssistantGroup::IsVirtualPlayerOn();
    if (!item.IsGenerator()) return 0;
    if (RunningTraits().hasCards) return item.nodeType == NodeType::PROGRESS_BAR;
    Cry rate = item.incomeRate();
    return isOwned ? size_t(rate.a > 0) + size_t(rate.b > 0) : 1;
}

Cry AtNormalSpeed(const Cry& income) { return income / *Constants::DEBUG_TIME_SCALE; }

Cry ScaledIncomePerSecond() {
    Cry income = AtNormalSpeed(Calculator::IncomePerSecond());
    income.a = Max(income.a, 0.1);
    income.b = Max(income.b, 0.1);
    return income;
}

// Whether generators bring in the price within a minute. Taps don't count.
bool IsWithinAMinute(const ItemInfo& item) {
    Cry price = item.cost(), ofAMinute = AtNormalSpeed(EconomyLoop::instance().GeneratorsOfLastSecond()) * 60.0;
    return price.a > 0 ? price.a < ofAMinute.a : price.b > 0 && price.b < ofAMinute.b;
}

// What one purchase is worth, and in which currency that counts. With Invalid, the price decides the currency.
struct Worth {
    Cry value;
    Cry::FieldSelector slot;
};

// None for research whose worth nobody can tell.
std::optional<Worth> WorthOfResearch(const ItemInfo& item, BigNumber entropyTap, BigNumber ideaTap) {
    constexpr double TAPS = 30;
    if (item.effects.empty() || item.effects[0].id == "effect_idea_tap"_id) return {};
    const auto& [id, production, type] = item.effects[0];
    if (id == "effect_zez_offer"_id) return Worth{Cry::MakeA(production * TAPS), A};
    if (id == "effect_zez_tap_precent"_id)
        return Worth{Cry::MakeA(Calculator::CalculateAddedIncome(1).a * production * TAPS), A};
    if (id == "effect_zez_tap"_id) return Worth{Cry::MakeA(entropyTap * (production + 1) * TAPS), A};
    if (id == "effect_idea_offer"_id) return Worth{Cry::MakeB(production * TAPS), B};
    if (id == "effect_idea_tap_precent"_id) return Worth{Cry::MakeB(ideaTap * (production + 1) * TAPS), B};

    const ItemInfo* target = ItemInfo::FindItemOrNull(id);
    if (!target) return Worth{{}, Invalid};
    BigNumber count = target->OwnsAnyAmountOf() ? target->BigOwned() : 1;
    return Worth{AtNormalSpeed(target->incomeIncreaseFromPurchase(1)) * count * (production + 1), Invalid};
}

}   // namespace

void AssistantSearch::ShopAvailability() {
    shop.clear();
    for (const auto& [id, item] : ItemInfo::items())
        if (!IsOutOfReach(*item)) shop.insert(shop.end(), TimesListed(*item), item);
}

AssistantSearch::ItemData& AssistantSearch::GetData(const ItemInfo& item) {
    if (ItemInfo::DidCleaningCountChange(fromCleaning)) myItemData.clear();
    return myItemData[&item];
}

ItemInfo* AssistantSearch::FindRandom(std::span<const ItemInfo* const> held) {
    if (shop.empty()) return nullptr;
    return AssistantGroup::InService().scoresItems ? FindByScore() : FindByChance(held);
}

// The virtual player likes what is new, would rather save for it a minute, and only then buys more of the old.
ItemInfo* AssistantSearch::FindByChance(std::span<const ItemInfo* const> held) const {
    bool isVirtualPlayer = AssistantGroup::IsVirtualPlayerOn();
    std::vector<ItemInfo*> affordable, saver, affordableLowPriorty;
    for (ItemInfo* item : shop) {
        bool isOwned = item->OwnsAnyAmountOf();
        if (Calculator::CanPlayerAffordItem(*item)) {
            (isVirtualPlayer && isOwned ? affordableLowPriorty : affordable).push_back(item);
        } else if (isVirtualPlayer && !isOwned && std::ranges::count(held, item) == 0 && IsWithinAMinute(*item)) {
            saver.push_back(item);
        }
    }
    for (const auto* choice : {&affordable, &saver, &affordableLowPriorty})
        if (!choice->empty()) return engine::random().Pick(*choice);
    return nullptr;
}

// The search learns what a tap is worth by tapping.
ItemInfo* AssistantSearch::FindByScore() {
    std::string header =
        "SHOPPING LIST\n---------------------\nINCOME PRE/SEC: " + Calculator::IncomePerSecond().ToString();
    TapPower taps{.entropy = TapIncome::Pay(CurrencyType::ZEZ, 1, true).amount.a};
    header += fmt::format("\nZEZ TAP  POW: {}\n", taps.entropy.ToString());
    if (AutomationManager::UsesSharedBoostTimerForCurrentSimulation() && Calculator::HasUnlockedIdeasThisPrestige()) {
        taps.ideas = TapIncome::Pay(CurrencyType::IDEA, 1, true).amount.b;
        header += fmt::format("IDEA TAP POW: {}\n---------------------\n", taps.ideas.ToString());
    }
    for (const ItemInfo* item : shop) Score(*item, taps);
    std::ranges::stable_sort(shop, std::greater(), [this](ItemInfo* item) { return GetData(*item).goodPurchaseIndex; });
    engine::LogInfo("{}{}", header, Listing());
    return shop.front();
}

void AssistantSearch::Score(const ItemInfo& item, const TapPower& taps) {
    constexpr double OF_THE_UNKNOWN = 0.004, NEW_GENERATOR = 500, NEW_RESEARCH = 10;
    if (!item.IsSoldInTree()) return;
    std::optional<Worth> worth =
        item.IsGenerator() ? Worth{AtNormalSpeed(item.incomeIncreaseFromPurchase(1)), item.category == UPGRADE ? A : B}
                           : WorthOfResearch(item, taps.entropy, taps.ideas);

    ItemData& data = GetData(item);
    data = {worth ? worth->value / item.cost() : Cry(), item.cost() / ScaledIncomePerSecond(), OF_THE_UNKNOWN};
    if (worth) {
        Cry::FieldSelector slot = worth->slot != Invalid ? worth->slot : data.secondsToSaveUp.a > 0 ? A : B;
        data.goodPurchaseIndex = (data.valueUnit / data.secondsToSaveUp).GetField(slot);
    }
    if (item.OwnsAnyAmountOf()) return;
    data.goodPurchaseIndex = Calculator::CanPlayerAffordItem(item)
                                 ? 1
                                 : data.goodPurchaseIndex * (item.IsGenerator() ? NEW_GENERATOR : NEW_RESEARCH);
}

std::string AssistantSearch::Listing() {
    std::string lines;
    int place = 0;
    for (const ItemInfo* item : shop) {
        const ItemData& data = GetData(*item);
        Cry::FieldSelector slot = data.valueUnit.a > 0 ? A : B;
        lines += fmt::format(
            "{:02}  {:20.20}  {:.8f} val {:10.10} sec {:.10f} gpi  \n", ++place,
            fmt::format("{}_{}", item->type, item->owned() + 1), data.valueUnit.GetField(slot).ToDouble(),
            fmt::format("{:06.0f}", data.secondsToSaveUp.GetField(slot).ToDouble()), data.goodPurchaseIndex.ToDouble());
    }
    return lines;
}

}   // namespace game
