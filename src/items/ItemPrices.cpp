#include "core/BigDoubleUtil.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "items/BarRules.h"
#include "items/ItemCaches.h"
#include "items/ItemLiterals.h"

namespace game {

using CategoryType::ASCENSION, CategoryType::TROPHY, CategoryType::STORE, CategoryType::BOOST;

namespace {

bool IsSoldInStores(const ItemInfo& item) { return item.category == STORE || item.category == BOOST; }

CostMode CostModeOf(const ItemInfo& item) {
    return RunningTraits().allPricesGrow ? CostMode::Exponential : item.costMode;
}

// The price of one unit where it doesn't grow by a factor.
Cry SteadyPrice(const ItemInfo& item, CostMode costMode) {
    if (costMode == CostMode::Add_By_Riduvi) return Calculator::GetStackableRiduviCost(item);
    if (item.category != ASCENSION) return item.baseCost;
    double more = item.owned() * item.multiplier;
    if (item.baseCost.d > 0) return Cry::MakeD(item.baseCost.d + more);
    if (item.baseCost.g > 0) return Cry::MakeG(item.baseCost.g + more);
    return item.baseCost;
}

// Prices that come from somewhere else than the item's base cost.
std::optional<Cry> SpecialPrice(const ItemInfo& item) {
    if (item.category == ASCENSION && item.scienceStartSlot > 0) return Calculator::GetStackableRiduviCost(item);
    if (item.isCurated && item.type == "a_nano"_id) {
        int last = int(Calculator::nanoPrices.size()) - 1;
        return Cry::MakeD(Calculator::nanoPrices[std::clamp(item.OwnedInt(), 0, last)]);
    }
    return {};
}

// The number by which cards and missions divide a price.
double Discount(const ItemInfo& item) {
    float epic = IsSoldInStores(item) ? 1 : item.CalculateEpicDiscount();
    return item.CalculateHistoricDiscount() * (item.CalculateRareDiscount() * epic);
}

// The factor of the base cost, however many are owned.
double PriceFactor(const ItemInfo& item) {
    double enhancement = IsSoldInStores(item) ? 1 : Calculator::CalculateEnhancementMult(0);
    return enhancement / Discount(item);
}

// Whether each unit costs more than the last. Other items are had once, or always cost the same.
bool GrowsDearer(const ItemInfo& item) {
    return item.IsGenerator() || (item.category == TROPHY && item.nodeType == NodeType::PROGRESS_BAR) ||
           (item.category == ASCENSION && item.StackSize() > 0);
}

Cry PriceOfNext(const ItemInfo& item) {
    if (auto special = SpecialPrice(item)) return *special;
    CostMode costMode = CostModeOf(item);
    if (costMode != CostMode::Exponential) return SteadyPrice(item, costMode);
    if (item.baseCost.IsZero()) return {};
    BigNumber growth = GrowsDearer(item) ? Pow(BigNumber(item.multiplier), Max(item.BigOwned(), 0)) : 1;
    return item.baseCost * (growth * PriceFactor(item));
}

// How many the bank pays for with this currency, which the item must cost.
int CountPaidIn(Cry::FieldSelector currency, const ItemInfo& item) {
    BigNumber base = item.baseCost.GetField(currency), inBank = Calculator::bank().GetField(currency);
    if (item.multiplier == 0) return inBank >= base ? 1 : 0;

    BigNumber growth = item.multiplier;
    BigNumber price = base * Pow(growth, item.BigOwned()) * PriceFactor(item);
    double count = item.multiplier == 1 ? BigDoubleUtil::Downcast(inBank / price)
                                        : Log(inBank * (growth - 1) / price + 1) / Log(growth);
    if (!std::isfinite(count)) return 0;
    // Exactly enough for two is enough for two, whatever the logarithms round to.
    constexpr double ROUNDING = 1e-10;
    return count > 0 ? int(std::min(count + ROUNDING, double(std::numeric_limits<int>::max()))) : 0;
}

}   // namespace

Cry ItemInfo::cost() const {
    Cry price = PriceOfNext(*this);
    return GameScene::IsMainSim() ? Cry::FloorABCDE(price, category == ASCENSION) : price;
}

Cry ItemInfo::costOrder(int buy) const {
    if (auto special = SpecialPrice(*this)) return *special;
    CostMode costMode = CostModeOf(*this);
    if (costMode != CostMode::Exponential) return SteadyPrice(*this, costMode);

    Caches::Order& last = caches->order;
    int ownedNow = OwnedInt();
    double factor = PriceFactor(*this);
    bool isSame = last.owned == ownedNow && last.buy == buy && last.factor == factor && last.multiplier == multiplier &&
                  last.baseCost == baseCost;
    if (!isSame) {
        Cry price = Cry::SumGeometricSeries(baseCost * factor, multiplier, std::max(ownedNow, 0), buy);
        last = {ownedNow, buy, factor, multiplier, baseCost, price};
    }
    return last.price;
}

Cry ItemInfo::CostOrderBackground(int buy, int ownedOverride) const {
    int from = ownedOverride == -1 ? OwnedInt() : ownedOverride;
    Cry price = costMode == CostMode::Exponential ? Cry::SumGeometricSeries(baseCost, multiplier, from, buy)
                                                  : SteadyPrice(*this, costMode);
    return price / Discount(*this);
}

float ItemInfo::CalculateRareDiscount() const { return BarRules::Running().rareDiscount(*this); }
float ItemInfo::CalculateEpicDiscount() const { return BarRules::Running().epicDiscount(*this); }

double ItemInfo::CalculateHistoricDiscount() const {
    if (!GameScene::IsBeyond() || nodeType != NodeType::PROGRESS_BAR) return 1;
    const ItemInfo* mission = Cards().historicInfo;
    return mission ? mission->owned() + 1 : 1;
}

int ItemInfo::MaxPlayerCanBuy() const {
    using enum Cry::FieldSelector;
    // An item that costs two currencies needs enough of both. A price in Varadodiz, metabits or circuits alone buys
    // one.
    std::optional<int> most;
    for (Cry::FieldSelector currency : {A, B, E, F, G}) {
        if (!(baseCost.GetField(currency) > 0)) continue;
        int count = CountPaidIn(currency, *this);
        most = std::min(most.value_or(count), count);
    }
    return most.value_or(1);
}

int ItemInfo::GetPurchaseCap() const {
    bool hasCap = (category == STORE || category == ASCENSION) && !ContainsMetaTag(MetaTag::RE_MODULE);
    return !hasCap ? -1 : StackSize() > 0 ? int(StackSize()) : 1;
}

bool ItemInfo::CanOwnMultiple() const { return IsGenerator() || category == ASCENSION; }

int ItemInfo::MaxCanEverOwn() const { return CanOwnMultiple() ? GetPurchaseCap() : 1; }

int ItemInfo::CalcHowManyMoreCouldEverBeBought() const {
    int most = MaxCanEverOwn();
    return most == -1 ? -1 : std::max(0, most - OwnedInt());
}

}   // namespace game
